import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import type { AdvisorQueryResponse } from '#data/models/conversation-requests.ts'

const endings: Record<string, string> = { one: 'st', two: 'nd', few: 'rd', other: 'th' }
const ordinals = new Intl.PluralRules('en', { type: 'ordinal' })

/** Places in line count from 1. */
export function placeInLine(place: number) {
  const counted = Math.max(place, 1)
  return `${counted}${endings[ordinals.select(counted)]}`
}

/** Such as "15m" for "PT15M". */
export const waitTimeText = (wait?: string | null) => (wait ?? 'PT0s').replace(/[PT]/g, '').toLowerCase()

export const readingBeginsSoon = (place: number) =>
  `You're ${placeInLine(place)} place in line! Your reading will begin soon.`

function isAvailableFor(availability: AdvisorQueryResponse['availability'], kind: ConversationType) {
  if (!availability) return false
  if (kind === 'chat') return availability.chatAvailability !== 'Unavailable'
  const selected = availability.callAvailability?.find(({ isSelected }) => isSelected)
  return !!selected && selected.type !== 'Offline'
}

/** What the wait in an advisor's line means. The long form stands above its explanation. */
export function waitLabel(advisor: AdvisorQueryResponse | null, kind: ConversationType, isLong = false) {
  const { awaiting, estimatedWaitTime } = advisor?.conversateWaitList ?? {}
  if (!isAvailableFor(advisor?.availability ?? null, kind)) return 'When Advisor Returns'
  if ((awaiting ?? 0) <= 1 && waitTimeText(estimatedWaitTime) === '0s') return 'Connecting Shortly...'
  return isLong ? 'Approximate Wait Time' : 'Approx. Wait'
}

export const waitExplanation = (awaiting: number) =>
  awaiting > 0
    ? 'The wait time is estimated based on when the Advisor returns and is available to do your reading.'
    : readingBeginsSoon(1)
