import aquarius from '@tabler/icons/outline/zodiac-aquarius.svg?raw'
import aries from '@tabler/icons/outline/zodiac-aries.svg?raw'
import cancer from '@tabler/icons/outline/zodiac-cancer.svg?raw'
import capricorn from '@tabler/icons/outline/zodiac-capricorn.svg?raw'
import gemini from '@tabler/icons/outline/zodiac-gemini.svg?raw'
import leo from '@tabler/icons/outline/zodiac-leo.svg?raw'
import libra from '@tabler/icons/outline/zodiac-libra.svg?raw'
import pisces from '@tabler/icons/outline/zodiac-pisces.svg?raw'
import sagittarius from '@tabler/icons/outline/zodiac-sagittarius.svg?raw'
import scorpio from '@tabler/icons/outline/zodiac-scorpio.svg?raw'
import taurus from '@tabler/icons/outline/zodiac-taurus.svg?raw'
import virgo from '@tabler/icons/outline/zodiac-virgo.svg?raw'
import type { ZodiacSymbol } from '#data/models/horoscopes.ts'

/** The signs' own marks, see `Icon`. */
export const signIcons: Readonly<Record<ZodiacSymbol, string>> = {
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
