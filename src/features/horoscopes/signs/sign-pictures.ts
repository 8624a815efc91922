import type { ZodiacSymbol } from '#data/models/horoscopes.ts'

const files = import.meta.glob<string>('/src/assets/pictures/zodiac/*.svg', { eager: true, import: 'default' })

/** The signs' constellations, as wide as the screen; `none` for whoever has no sign yet. */
export const signPicture = (sign: ZodiacSymbol | 'none') => files[`/src/assets/pictures/zodiac/${sign}.svg`]
