import aquarius from '#assets/pictures/zodiac/aquarius.svg'
import aries from '#assets/pictures/zodiac/aries.svg'
import cancer from '#assets/pictures/zodiac/cancer.svg'
import capricorn from '#assets/pictures/zodiac/capricorn.svg'
import gemini from '#assets/pictures/zodiac/gemini.svg'
import leo from '#assets/pictures/zodiac/leo.svg'
import libra from '#assets/pictures/zodiac/libra.svg'
import none from '#assets/pictures/zodiac/none.svg'
import pisces from '#assets/pictures/zodiac/pisces.svg'
import sagittarius from '#assets/pictures/zodiac/sagittarius.svg'
import scorpio from '#assets/pictures/zodiac/scorpio.svg'
import taurus from '#assets/pictures/zodiac/taurus.svg'
import virgo from '#assets/pictures/zodiac/virgo.svg'
import type { ZodiacSymbol } from '#data/models/horoscopes.ts'

/** The signs' constellations, as wide as the screen; `none` for whoever has no sign yet. */
export const signPictures: Readonly<Record<ZodiacSymbol | 'none', string>> = {
  aries,
  taurus,
  gemini,
  cancer,
  leo,
  virgo,
  libra,
  scorpio,
  sagittarius,
  capricorn,
  aquarius,
  pisces,
  none,
}
