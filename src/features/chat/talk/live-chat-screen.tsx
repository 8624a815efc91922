import { useEffect } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { useBackHandler, useController, usePage } from '#core/navigation/index.ts'
import { AdvisorAvatar } from '#features/advisors/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { showMessageDialog } from '#ui/dialogs/index.ts'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { TypingDots } from '#ui/motion/typing-dots.tsx'
import { hideCurrentSnackBar, useNetworkNotices } from '#ui/notices/index.ts'
import { PageProgress } from '#ui/web/page-progress.tsx'
import type { LiveChat } from '../live-chat.ts'
import { ChatMessageList } from './chat-message-list.tsx'
import { type ChatSessionController, chatSessionController } from './chat-session-controller.ts'
import style from './live-chat-screen.module.css'
import { MessageComposer } from './message-composer.tsx'
import { minutesAndSeconds } from './minutes-and-seconds.ts'
import { useChatScreenNavigation } from './use-chat-screen-navigation.tsx'

/** The talk itself: time, lines, and a field to write in. */
export function LiveChatScreen({ live }: { live: LiveChat }) {
  const page = usePage()
  const controller = useController(chatSessionController, live)
  const { listing } = live.parts.payload
  const name = listing.advisor?.name ?? ''
  const pictureUrl = listing.pictureInChat
  useNetworkNotices({ isOnTop: true })
  useChatScreenNavigation(controller, live)
  useEffect(() => hideCurrentSnackBar, [])

  const hasEnded = useScreenState(controller, (state) => state.hasEnded)
  const askToEnd = async () => {
    if (hasEnded) return
    const choice = await showMessageDialog(page, {
      title: 'End Chat Confirmation',
      message: 'Are you sure you want to end your chat?',
      secondText: 'Cancel',
      confirmText: 'End Chat',
    })
    if (choice === 'confirm') controller.add({ type: 'endSession', reason: 'consumerEnded' })
  }
  useBackHandler(() => {
    void askToEnd()
    return false
  })

  return (
    <TopBarPage
      title={name}
      onBack={null}
      isCentered
      start={<ElapsedTime controller={controller} />}
      actions={
        <Button kind="text" isBusy={hasEnded} onClick={() => void askToEnd()}>
          End Chat
        </Button>
      }
    >
      <div className={style.talk}>
        <Progress controller={controller} />
        <Lines controller={controller} pictureUrl={pictureUrl} name={name} />
        <MessageComposer controller={controller} advisorName={name} />
        <SpokenLines controller={controller} name={name} />
      </div>
    </TopBarPage>
  )
}

interface PartProps {
  controller: ChatSessionController
}

/** The only part that a passing second draws anew. */
function ElapsedTime({ controller }: PartProps) {
  const seconds = useScreenState(controller, ({ elapsedSeconds }) => elapsedSeconds)
  return (
    <span className={style.time} role="timer" aria-label="Time in this chat">
      {minutesAndSeconds(seconds)}
    </span>
  )
}

function Progress({ controller }: PartProps) {
  const isLoading = useScreenState(controller, (state) => state.isLoading)
  return isLoading && <PageProgress />
}

function Lines({ controller, pictureUrl, name }: PartProps & { pictureUrl: string | null; name: string }) {
  const lines = useScreenState(controller, (state) => state.lines)
  const isTyping = useScreenState(controller, ({ isAdvisorTyping }) => isAdvisorTyping)
  return (
    <ChatMessageList
      lines={lines}
      pictureUrl={pictureUrl}
      hasDays
      footer={
        <div className={style.typing} data-typing={isTyping} aria-hidden={!isTyping}>
          <AdvisorAvatar pictureUrl={pictureUrl} diameter={32} />
          <TypingDots label={`${name} is typing`} />
        </div>
      }
    />
  )
}

/**
 * Screen readers read the advisor's newest lines aloud as they come, and those of the customer that didn't get through:
 * their owners stand in the field, and pay by the minute.
 * The list itself can't say what is new, because scrolling brings lines into it as well. Those of earlier chats have no
 * time token.
 */
function SpokenLines({ controller, name }: PartProps & { name: string }) {
  const lines = useScreenState(controller, (state) => state.lines)
  return (
    <div className={style.spoken} role="log" aria-label={`New from ${name}`}>
      {lines
        .slice(-5)
        .map(({ id, isMe, body, timeToken, state }) =>
          isMe ? state === 'fail' && <p key={id}>Not Sent: {body}</p> : timeToken !== null && <p key={id}>{body}</p>,
        )}
    </div>
  )
}
