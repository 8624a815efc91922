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
  /** The same for a ground. */
  readonly tint: string
}

const looks = new Map<LoyaltyTierKey, TierLook>([
  ['discover', { label: 'Discover', icon: discover, color: 'var(--tier-discover)', tint: 'var(--tier-discover-tint)' }],
  ['awaken', { label: 'Awaken', icon: awaken, color: 'var(--tier-awaken)', tint: 'var(--tier-awaken-tint)' }],
  ['clarity', { label: 'Clarity', icon: clarity, color: 'var(--tier-clarity)', tint: 'var(--tier-clarity-tint)' }],
  [
    'transcend',
    { label: 'Transcend', icon: transcend, color: 'var(--tier-transcend)', tint: 'var(--tier-transcend-tint)' },
  ],
])
const unknown: TierLook = { label: null, icon: null, color: 'var(--grey-300)', tint: 'var(--surface-grey)' }

/** How a tier of the loyalty programme looks. One that the app doesn't know has neither name nor icon. */
export const tierLook = (key: LoyaltyTierKey | null | undefined): TierLook => looks.get(key ?? '') ?? unknown
