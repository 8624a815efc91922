import { Button } from '#ui/controls/button.tsx'
import type { ConfirmConversationState } from './confirm-conversation-controller.ts'
import style from './minutes-panel.module.css'

interface Props extends Pick<ConfirmConversationState, 'isChat' | 'isPostPay' | 'feesEnvelop' | 'refreshing'> {
  onChange(): void
  onRetry(): void
}

/** How long the customer can talk, and the way to more. */
export function MinutesPanel({ isChat, isPostPay, feesEnvelop, refreshing, onChange, onRetry }: Props) {
  const minutes = feesEnvelop?.talkTime.current ?? 0
  const kind = isChat ? 'chat' : 'call'
  const hasFailed = refreshing === 'failed'
  const heading = hasFailed
    ? 'Your minutes couldn’t be checked.'
    : isPostPay
      ? 'Pay after chat with:'
      : minutes < 1
        ? `You’re almost ready for your reading!\nSimply add minutes to start your ${kind}`
        : `You can ${kind} for:`
  return (
    <section className={style.panel} aria-label="Minutes" data-old={!!refreshing}>
      <p className={style.heading} role={hasFailed ? 'alert' : undefined}>
        {heading}
      </p>
      <p className={style.minutes}>{isPostPay ? 'Tavel Pay' : `${minutes} Min`}</p>
      <Button kind="text" onClick={hasFailed ? onRetry : onChange}>
        {hasFailed ? 'Try Again' : isPostPay ? 'Edit' : 'Add Minutes'}
      </Button>
    </section>
  )
}
