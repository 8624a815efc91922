import call from '@material-symbols/svg-400/rounded/call.svg?raw'
import chat from '@material-symbols/svg-400/rounded/chat.svg?raw'
import info from '@material-symbols/svg-400/rounded/info.svg?raw'
import emptyTray from '#assets/pictures/empty-tray.svg'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { showFailure } from '#ui/dialogs/index.ts'
import { AwaitedResultsView, EmptyResultsView } from '#ui/layout/empty-results-view.tsx'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { List } from '#ui/lists/list.tsx'
import { TipsButton } from '../rating/tips-button.tsx'
import { registerHistoryScreens } from '../register-screens.ts'
import { type FeedbackCenterItem, feedbackCenterController } from './feedback-center-controller.ts'
import style from './feedback-center-screen.module.css'

services.load(registerHistoryScreens)

/** The conversations that still wait for a rating. */
export default function FeedbackCenterScreen() {
  const navigation = useNavigation()
  const page = usePage()
  const controller = useController(feedbackCenterController)
  const { items, isLoading, hasFailed, isOpening } = useScreenState(controller)
  const load = () => controller.add({ type: 'load' })

  useReturn(load)
  useReactions(controller, ({ errorMessage, navigateToFeedback }) => {
    errorMessage?.take((error) => void showFailure(page, error))
    navigateToFeedback?.take((extra) => {
      // Who has gone on to another page meanwhile stays there.
      if (navigation.top === page) void navigation.pushNamedRoute('feedbackAndReview', { extra })
    })
  })

  return (
    <TopBarPage title="Feedback Center" actions={<TipsButton />}>
      {items === null ? (
        <AwaitedResultsView hasFailed={hasFailed} isRetrying={isLoading} onRetry={load} />
      ) : items.length === 0 ? (
        <AllRated />
      ) : (
        <LoadingOverlay isLoading={isOpening}>
          <List label="Conversations to rate" rows={items} rowKey={keyOf} header={<Explanation />}>
            {(item) => <SessionRow item={item} onRate={() => controller.add({ type: 'openFeedback', item })} />}
          </List>
        </LoadingOverlay>
      )}
    </TopBarPage>
  )
}

function AllRated() {
  const navigation = useNavigation()
  return (
    <EmptyResultsView image={emptyTray} title="You're All Good" message="You don’t have any feedback to submit.">
      <Button className={style.explore} onClick={() => navigation.navigateToRoute('topics')}>
        EXPLORE ADVISORS
      </Button>
    </EmptyResultsView>
  )
}

const Explanation = () => (
  <p className={style.explanation}>
    <Icon svg={info} size={20} />
    You can leave feedback to the advisors connected with in the last 7 days.
  </p>
)

function SessionRow({ item, onRate }: { item: FeedbackCenterItem; onRate(): void }) {
  const navigation = useNavigation()
  const { sessionId, advisorId, listingId, advisorName, conversationType, date } = item
  const isChat = conversationType === 'chat'
  const openChat = () => {
    const transcript = { sessionId, advisorId, listingId, advisorName }
    void navigation.pushNamedRoute('chatConversation', { extra: { transcript } })
  }
  return (
    <article className={style.row}>
      <span className={style.kind} role="img" aria-label={isChat ? 'Chat' : 'Call'}>
        <Icon svg={isChat ? chat : call} size={20} />
      </span>
      <h2 className={style.name}>{advisorName || '-'}</h2>
      <p className={style.date}>
        {date}
        {isChat && (
          <>
            {' • '}
            <Button kind="text" className={style.chat} onClick={openChat}>
              Chat Details
            </Button>
          </>
        )}
      </p>
      <Button kind="text" className={style.rate} onClick={onRate}>
        Feedback
      </Button>
    </article>
  )
}

const keyOf = ({ conversationType, sessionId }: FeedbackCenterItem) => `${conversationType} ${sessionId}`
