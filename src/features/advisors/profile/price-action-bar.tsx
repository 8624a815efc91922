import call from '@material-symbols/svg-400/rounded/call.svg?raw'
import chat from '@material-symbols/svg-400/rounded/chat_bubble.svg?raw'
import { AdvisorStatus } from '#data/models/advisor-status.ts'
import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import type { Listing } from '#data/models/listing.ts'
import { Button } from '#ui/controls/button.tsx'
import { priceText } from '../cards/card-texts.ts'
import { conversationFor } from '../cards/conversations.ts'
import { LaterBadge } from '../cards/later-badge.tsx'
import { Price } from '../cards/price.tsx'
import { StatusDot } from '../cards/status-dot.tsx'
import style from './price-action-bar.module.css'

interface Props {
  listing: Listing
  /** What makes a reading with this advisor cheaper, or nothing. */
  offerTitle: string
  onConverse(kind: ConversationType): void
}

/** What a reading costs, whether the advisor is there, and the ways to talk. */
export function PriceActionBar({ listing, offerTitle, onConverse }: Props) {
  const { pricePerMinute, status } = listing
  const button = (kind: ConversationType) => (
    <ConversationActionButton listing={listing} kind={kind} onTap={() => onConverse(kind)} />
  )
  return (
    <section className={style.bar} aria-label="Price and availability">
      <p className={style.money}>
        <Price offer={offerTitle} price={priceText(pricePerMinute)} />
      </p>
      {status && (
        <p className={style.status}>
          <StatusDot status={status} size={18} />
          {AdvisorStatus.of(status).text}
        </p>
      )}
      <div className={style.actions}>
        {button('call')}
        {button('chat')}
      </div>
    </section>
  )
}

const looks = { call: { icon: call, label: 'Call' }, chat: { icon: chat, label: 'Chat' } }

interface ActionProps {
  listing: Listing
  kind: ConversationType
  onTap(): void
}

function ConversationActionButton({ listing, kind, onTap }: ActionProps) {
  const next = conversationFor(listing.availability?.[kind])
  const { icon, label } = looks[kind]
  if (next !== 'arrange')
    return (
      <Button icon={icon} disabled={!next} onClick={onTap}>
        {label}
      </Button>
    )
  return (
    <div className={style.arrange}>
      <Button kind="outlined" icon={icon} onClick={onTap}>
        Arrange {label}
      </Button>
      <LaterBadge />
    </div>
  )
}
