import picture from '#assets/pictures/no-arranged-conversations.svg'
import { useReactions, useRepeatedLook, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { showFailure } from '#ui/dialogs/index.ts'
import { AwaitedResultsView, EmptyResultsView } from '#ui/layout/empty-results-view.tsx'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { ScrollingBody } from '#ui/layout/scrolling-body.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { List } from '#ui/lists/list.tsx'
import { registerConversations } from '../register.ts'
import { arrangedConversationsController } from './arranged-conversations-controller.ts'
import style from './arranged-conversations-screen.module.css'
import type { ArrangedConversation } from './conversation-request-repository.ts'
import { timeZoneText } from './request-texts.ts'
import { WaitlistEntryCard } from './waitlist-entry-card.tsx'

services.load(registerConversations)

const keyOf = ({ id }: ArrangedConversation) => id

export default function ArrangedConversationsScreen() {
  const navigation = useNavigation()
  const page = usePage()
  const controller = useController(arrangedConversationsController)
  const { conversations, isLoading, hasFailed, isActing } = useScreenState(controller)
  const load = () => controller.add({ type: 'load' })
  // The advisor may be ready by now, and is so for two minutes only.
  useReturn(load)
  useRepeatedLook(12_000, () => conversations?.length && !isLoading && load())
  useReactions(controller, ({ listingFound, failure }) => {
    listingFound?.take((keyListing) => void navigation.pushNamedRoute('advisorDetail', { extra: { keyListing } }))
    failure?.take((error) => void showFailure(page, error))
  })
  return (
    <TopBarPage title="Arranged Conversations">
      {conversations?.length ? (
        <LoadingOverlay isLoading={isActing}>
          <div className={style.page}>
            <List
              label="Arranged Conversations"
              rows={conversations}
              rowKey={keyOf}
              footer={<p className={style.timeZone}>{timeZoneText(new Date())}</p>}
            >
              {(conversation) => <WaitlistEntryCard conversation={conversation} controller={controller} />}
            </List>
            {hasFailed && (
              <div className={style.failure}>
                <RetryLine message="Your places in line may have changed." isRetrying={isLoading} onRetry={load} />
              </div>
            )}
          </div>
        </LoadingOverlay>
      ) : conversations && !hasFailed ? (
        <ScrollingBody bottom={<Button onClick={() => navigation.navigateToRoute('topics')}>Find an advisor</Button>}>
          <div className={style.empty}>
            <EmptyResultsView
              image={picture}
              title="No Arranged Conversations"
              message={'You have no arranged \n conversations with advisors.'}
            />
          </div>
        </ScrollingBody>
      ) : (
        <AwaitedResultsView hasFailed={hasFailed} isRetrying={isLoading} onRetry={load} />
      )}
    </TopBarPage>
  )
}
