import health from '@material-symbols/svg-400/rounded/ecg_heart-fill.svg?raw'
import love from '@material-symbols/svg-400/rounded/favorite-fill.svg?raw'
import friendship from '@material-symbols/svg-400/rounded/group-fill.svg?raw'
import career from '@material-symbols/svg-400/rounded/work-fill.svg?raw'
import { HoroscopeCategory } from '#data/models/horoscopes.ts'

/** The areas of life, see `Icon`. */
export const categoryIcons: Readonly<Record<HoroscopeCategory, string>> = { love, career, health, friendship }

const named = (text: string) => HoroscopeCategory.members.find((category) => category === text.toLowerCase())

/** The area that the feed means. One that the app doesn't know looks like love. */
export const horoscopeCategoryOf = (text: string): HoroscopeCategory => named(text) ?? 'love'
