import clarity from '@material-symbols/svg-400/rounded/diamond-fill.svg?raw'
import discover from '@material-symbols/svg-400/rounded/explore-fill.svg?raw'
import transcend from '@material-symbols/svg-400/rounded/flare-fill.svg?raw'
import awaken from '@material-symbols/svg-400/rounded/wb_twilight-fill.svg?raw'
import type { LoyaltyTierKey } from '#data/models/loyalty.ts'

interface TierLook {
  /** Its name for customers. */
  readonly label: string | null
  /** An SVG file's text, see `Icon`. */
  readonly icon: string | null
  /** A colour of the theme. */
  readonly color: string
  /** What can be read on it. */
  readonly onColor: string
  /** The colour for a ground. */
  readonly tint: string
}

const dark = 'var(--on-surface)'
const look = (key: LoyaltyTierKey, label: string, icon: string, onColor = dark): [LoyaltyTierKey, TierLook] => [
  key,
  { label, icon, color: `var(--tier-${key})`, onColor, tint: `var(--tier-${key}-tint)` },
]
const looks = new Map([
  look('discover', 'Discover', discover),
  look('awaken', 'Awaken', awaken),
  look('clarity', 'Clarity', clarity),
  look('transcend', 'Transcend', transcend, 'var(--surface)'),
])
const unknown: TierLook = {
  label: null,
  icon: null,
  color: 'var(--grey-300)',
  onColor: dark,
  tint: 'var(--surface-grey)',
}

/** How a tier of the loyalty programme looks. One that the app doesn't know has neither name nor icon. */
export const tierLook = (key: LoyaltyTierKey | null | undefined): TierLook => looks.get(key ?? '') ?? unknown
