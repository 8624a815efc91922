import clarity from '#assets/pictures/tiers/clarity.svg?no-inline'
import transcend from '#assets/pictures/tiers/transcend.svg?no-inline'
import { useNavigation } from '#core/navigation/index.ts'
import type { SessionFeeEligibility, UserSegment } from '#data/models/loyalty.ts'
import { PromoStrip } from '#ui/layout/promo-strip.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import { useSettled } from './with-banners.tsx'

interface Strip {
  message: string
  canConnect?: boolean
  image?: string
  color?: string
}

/** What the customer hears about the session's fee, or nothing. */
export function waivedFeeStrip(eligibility: SessionFeeEligibility | null): Strip | null {
  if (!eligibility) return null
  const { thresholdMinutes, dailyThresholdMet, qualificationDetails } = eligibility
  const { tierName = null, manualEntry = null, hiddenToUser = null } = qualificationDetails ?? {}
  if (hiddenToUser) return null
  if (tierName === 'transcend') {
    return { message: 'Connect & enjoy waived session fees!', image: transcend, color: 'var(--tier-transcend-tint)' }
  }
  if (thresholdMinutes !== null && tierName !== 'clarity') {
    return { message: `Session Fee waived on ${thresholdMinutes}+ minutes!`, canConnect: true }
  }
  if (manualEntry) return { message: "You've earned waived session fees for a limited time.", canConnect: true }
  if (tierName !== 'clarity') return null
  const message = dailyThresholdMet
    ? 'Session fees waived for the rest of the day!'
    : 'Connect to enjoy waived session fees all day!'
  return { message, image: clarity, color: 'var(--tier-clarity-tint)' }
}

interface Props {
  eligibility: SessionFeeEligibility | null
  /** Offers the way to the advisors, and hears of a tap on it. Leave it out where the customer is among them already. */
  onConnect?(segment: UserSegment | null): void
}

export function WaivedFeeBanner({ eligibility, onConnect }: Props) {
  const navigation = useNavigation()
  const whenOnline = useWhenOnline()
  const strip = useSettled(waivedFeeStrip(eligibility))
  if (!strip) return null

  const { canConnect, ...look } = strip
  const connect = () => {
    onConnect?.(eligibility?.userSegment ?? null)
    void navigation.pushNamedRoute('topics')
  }
  return (
    <PromoStrip
      {...look}
      actionText={canConnect && onConnect ? 'Connect' : undefined}
      onTap={() => whenOnline(connect)}
    />
  )
}
