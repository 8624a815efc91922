import aquarius from '#assets/pictures/zodiac/small/aquarius.svg'
import aries from '#assets/pictures/zodiac/small/aries.svg'
import cancer from '#assets/pictures/zodiac/small/cancer.svg'
import capricorn from '#assets/pictures/zodiac/small/capricorn.svg'
import gemini from '#assets/pictures/zodiac/small/gemini.svg'
import leo from '#assets/pictures/zodiac/small/leo.svg'
import libra from '#assets/pictures/zodiac/small/libra.svg'
import pisces from '#assets/pictures/zodiac/small/pisces.svg'
import sagittarius from '#assets/pictures/zodiac/small/sagittarius.svg'
import scorpio from '#assets/pictures/zodiac/small/scorpio.svg'
import taurus from '#assets/pictures/zodiac/small/taurus.svg'
import virgo from '#assets/pictures/zodiac/small/virgo.svg'
import type { ZodiacSymbol } from '#data/models/horoscopes.ts'

/** The signs, drawn for about 40 points. */
export const smallZodiacPictures: Readonly<Record<ZodiacSymbol, string>> = {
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
}
