import paid from '@material-symbols/svg-400/rounded/paid.svg?raw'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { formatDateTime } from '#core/values/format-date-time.ts'
import { MajorType, type Transaction } from '#data/models/transactions.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { dollars } from '#ui/money/dollars.ts'
import { TechnicalRatingBadge } from '../details/technical-rating-badge.tsx'
import { transactionDetails } from '../details/transaction-details.ts'
import style from './transaction-row.module.css'

/** In px. */
export const rowHeight = 72

interface Props {
  transaction: Transaction
  onOpen(transaction: Transaction): void
}

/** A conversation, or a payment, which has no details. */
export function TransactionRow({ transaction, onOpen }: Props) {
  const { amount, date, serviceId } = transaction
  const content = (
    <>
      <span className={style.mark}>
        <Mark transaction={transaction} />
      </span>
      <span className={style.title}>{titleOf(transaction)}</span>
      <span className={style.date}>{formatDateTime(date.toLocal(), 'MMM dd,hh:mm aa')}</span>
      <span className={style.amount} data-credit={amount > 0}>
        {dollars(amount)}
      </span>
    </>
  )
  if (serviceId === 0) return <div className={style.row}>{content}</div>
  return (
    <button type="button" className={style.row} onClick={() => onOpen(transaction)}>
      {content}
    </button>
  )
}

function Mark({ transaction }: Pick<Props, 'transaction'>) {
  const details = services.get(transactionDetails)
  const rating = useScreenState(details, () => details.technicalRating(transaction))
  if (rating !== null) return <TechnicalRatingBadge rating={rating} />
  const { majorType, serviceId } = transaction
  return majorType === 'call' && serviceId === 0 && <Icon svg={paid} />
}

const titleOf = ({ advisorName, majorType, description }: Transaction) =>
  advisorName ? `${MajorType.of(majorType).label} With ${advisorName}` : description
