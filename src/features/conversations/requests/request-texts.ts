import { dollars } from '#ui/money/dollars.ts'

export const rateText = (rate: number | null) => (rate ? `${dollars(truncated(rate))}/min` : '-')

/** An advisor's price is never shown higher than it is. */
const truncated = (rate: number) => Math.floor(rate * 100 + 1e-6) / 100

/** In days, hours and minutes, such as "1d 2h 3m". Whose turn it is can still come in the last minute. */
export function expiresInText(ms: number) {
  const minutes = Math.max(Math.floor(ms / 60_000), 1)
  const days = Math.floor(minutes / (24 * 60))
  const rest = `${Math.floor(minutes / 60) % 24}h ${minutes % 60}m`
  return days > 0 ? `${days}d ${rest}` : rest
}

/** The zone's name and how far it is from UTC, such as "EST (-5:00)". */
export function timeZoneText(now: Date) {
  const name = new Intl.DateTimeFormat('en-US', { timeZoneName: 'short' })
    .formatToParts(now)
    .find(({ type }) => type === 'timeZoneName')!.value
  const offset = -now.getTimezoneOffset()
  const minutes = String(Math.abs(offset) % 60).padStart(2, '0')
  return `Your Time Zone is: ${name} (${offset < 0 ? '-' : ''}${Math.floor(Math.abs(offset) / 60)}:${minutes})`
}
