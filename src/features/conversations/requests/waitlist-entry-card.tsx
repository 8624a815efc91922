import call from '@material-symbols/svg-400/rounded/call-fill.svg?raw'
import chat from '@material-symbols/svg-400/rounded/chat_bubble-fill.svg?raw'
import leave from '@material-symbols/svg-400/rounded/logout.svg?raw'
import type { ReactNode } from 'react'
import { useNavigation, usePage } from '#core/navigation/index.ts'
import { AdvisorAvatar } from '#features/advisors/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { openFullScreenDialog, showMessageDialog } from '#ui/dialogs/index.ts'
import { useWhenOnline } from '#ui/notices/index.ts'
import { readingBeginsSoon } from '../arrange/line-texts.ts'
import { PlaceInLineCard } from '../arrange/place-in-line.tsx'
import type { ArrangedConversationsController } from './arranged-conversations-controller.ts'
import type { ArrangedConversation } from './conversation-request-repository.ts'
import { ExpiryEditor } from './expiry-editor.tsx'
import { expiresInText, rateText } from './request-texts.ts'
import style from './waitlist-entry-card.module.css'

interface Props {
  conversation: ArrangedConversation
  controller: ArrangedConversationsController
}

/** A place in an advisor's line. */
export function WaitlistEntryCard({ conversation, controller }: Props) {
  const navigation = useNavigation()
  const page = usePage()
  const whenOnline = useWhenOnline()
  const { id, listingId, advisorName, isCall, queuePosition, isReady } = conversation

  const edit = async () => {
    await openFullScreenDialog(page, (close) => <ExpiryEditor requestId={id} onClose={close} />, {
      label: 'Expiration Time',
    })
    // The answer to a change may have got lost.
    controller.add({ type: 'load' })
  }
  const askToLeave = async () => {
    const answer = await showMessageDialog(page, {
      title: 'Leave Waitlist',
      message: 'Leaving the waitlist, removes you from your place in line with this Advisor.',
      confirmText: 'Leave',
      secondText: 'Cancel',
    })
    if (answer === 'confirm') controller.add({ type: 'leave', id })
  }

  return (
    <article className={style.card} aria-label={advisorName}>
      <div className={style.top}>
        <span className={style.advisor}>
          <AdvisorAvatar pictureUrl={conversation.advisorImageUrl} diameter={72} />
          <span className={style.kind} role="img" aria-label={isCall ? 'Call' : 'Chat'}>
            <Icon svg={isCall ? call : chat} size={14} />
          </span>
        </span>
        {isReady ? (
          <p className={style.ready}>Your advisor is ready! They are reserved for the next 2 minutes.</p>
        ) : (
          <PlaceInLineCard
            place={String(queuePosition)}
            label="Connecting Shortly..."
            explanation={{ title: 'Connecting Shortly', message: readingBeginsSoon(queuePosition) }}
          />
        )}
      </div>
      <dl className={style.facts}>
        <Fact name="Advisor">
          <InlineButton onClick={() => controller.add({ type: 'openListing', listingId })}>
            <span className={style.name}>{advisorName}</span>
          </InlineButton>
        </Fact>
        <Fact name="Rate">{rateText(conversation.rate)}</Fact>
        <Fact name="Expires in">
          {expiresInText(conversation.expiresIn)}
          {!isReady && <InlineButton onClick={() => void edit()}>Edit</InlineButton>}
        </Fact>
      </dl>
      {isReady ? (
        <Button
          isWide
          onClick={() =>
            whenOnline(
              () => void navigation.pushNamedRoute('confirmConversation', { extra: { arrangedId: String(id) } }),
            )
          }
        >
          Take Chat Now
        </Button>
      ) : (
        <Button kind="text" icon={leave} onClick={() => void askToLeave()}>
          Leave Waitlist
        </Button>
      )}
    </article>
  )
}

const Fact = ({ name, children }: { name: string; children: ReactNode }) => (
  <div>
    <dt>{name}</dt>
    <dd>{children}</dd>
  </div>
)
