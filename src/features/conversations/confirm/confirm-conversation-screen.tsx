import { useEffect, useId } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, usePage, useReturn } from '#core/navigation/index.ts'
import { TapThrottle } from '#core/timing/index.ts'
import type { ConfirmConversationArgs } from '#data/conversation-args.ts'
import { Button } from '#ui/controls/button.tsx'
import { openSheet } from '#ui/dialogs/index.ts'
import { AwaitedResultsView } from '#ui/layout/empty-results-view.tsx'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { useNetworkNotices, useWhenOnline } from '#ui/notices/index.ts'
import { registerConversations } from '../register.ts'
import { BeginConversationSheet } from './begin-conversation-sheet.tsx'
import { confirmConversationController } from './confirm-conversation-controller.ts'
import { ConversationTerms } from './conversation-terms.tsx'
import { useOutcome } from './use-outcome.tsx'

services.load(registerConversations)

export default function ConfirmConversationScreen() {
  const { extra, query } = usePage('confirmConversation')
  const arrangedId = query.get('param')
  const args = extra ?? (arrangedId ? { arrangedId } : null)
  return args ? <ConfirmConversation args={args} /> : <NothingToConfirm />
}

/** A reload has lost whom the conversation was to be with. */
function NothingToConfirm() {
  const page = usePage()
  useEffect(() => page.pop(), [page])
  return null
}

function ConfirmConversation({ args }: { args: ConfirmConversationArgs }) {
  const page = usePage()
  const controller = useController(confirmConversationController, args)
  const state = useScreenState(controller)
  const { listing, isChat, feesEnvelop, paymentMethod, isPostPay, refreshing } = state
  const form = useId()
  const kind = isChat ? 'Chat' : 'Call'

  useOutcome(controller)
  // Below, it would cover the button that begins.
  useNetworkNotices({ isOnTop: true })
  const catchUp = () => controller.add({ type: controller.state.listing ? 'refresh' : 'load' })
  useReturn(() => {
    const { listing, hasFailedToOpen } = controller.state
    if (listing || hasFailedToOpen) catchUp()
  })

  const whenOnline = useWhenOnline()
  const taps = page.keep(TapThrottle, () => new TapThrottle())
  const begin = async () => {
    const answer = openSheet<true>(
      page,
      (close) => <BeginConversationSheet kind={kind} onBegin={() => close(true)} onCancel={() => close()} />,
      { label: `Begin ${kind}` },
    )
    if (await answer) controller.add({ type: 'confirm' })
  }

  const canBegin = !!paymentMethod && (isPostPay || (feesEnvelop?.talkTime.current ?? 0) > 0)
  const isKnown = listing && feesEnvelop && paymentMethod !== undefined
  const hasFailed = state.hasFailedToOpen || refreshing === 'failed'
  return (
    <TopBarPage title={`Start ${kind}`}>
      {isKnown ? (
        <LoadingOverlay isLoading={state.isPlacingCall}>
          <ScrollingBody
            bottom={
              <Button
                type="submit"
                form={form}
                isWide
                disabled={!canBegin}
                onClick={() => controller.add({ type: 'confirmTapped' })}
              >
                {kind} Now
              </Button>
            }
          >
            <ConversationTerms
              controller={controller}
              formId={form}
              onSubmit={() => taps.run(() => whenOnline(begin))}
            />
          </ScrollingBody>
        </LoadingOverlay>
      ) : (
        <AwaitedResultsView hasFailed={hasFailed} onRetry={catchUp} />
      )}
    </TopBarPage>
  )
}
