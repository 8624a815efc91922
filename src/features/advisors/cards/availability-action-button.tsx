import type { AvailabilityStatus } from '#data/models/advisor-status.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { HapticTapArea } from '#ui/touch/haptic-tap-area.tsx'
import style from './availability-action-button.module.css'
import { conversationFor } from './conversations.ts'
import { LaterBadge } from './later-badge.tsx'

interface Props {
  availability: AvailabilityStatus | null | undefined
  /** An SVG file's text, see `Icon`. */
  icon: string
  /** For screen readers. */
  name: string
  label?: string
  onTap(): void
}

/** Starts or arranges a chat or a call, and shows by its look whether that is possible now. */
export const AvailabilityActionButton = ({ availability, icon, name, label, onTap }: Props) => {
  const look = lookOf(availability)
  return (
    <HapticTapArea
      className={style.button}
      data-look={look}
      data-labelled={!!label}
      aria-label={name}
      aria-disabled={conversationFor(availability) === null}
      onClick={onTap}
    >
      <Icon svg={icon} size={label ? 18 : 22} />
      {label}
      {look === 'later' && <LaterBadge />}
    </HapticTapArea>
  )
}

function lookOf(availability: AvailabilityStatus | null | undefined) {
  if (conversationFor(availability) === 'arrange') return 'later'
  return !availability || availability.action === 'mail' || availability.status === 'offline' ? 'off' : 'now'
}
