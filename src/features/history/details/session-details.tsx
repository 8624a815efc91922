import calendar from '@material-symbols/svg-400/rounded/calendar_today.svg?raw'
import paid from '@material-symbols/svg-400/rounded/paid.svg?raw'
import schedule from '@material-symbols/svg-400/rounded/schedule.svg?raw'
import { formatDateTime } from '#core/values/format-date-time.ts'
import { DateTime } from '#core/values/index.ts'
import { Fee } from '#data/models/funds.ts'
import type { CreditResponseCredits, Transaction } from '#data/models/transactions.ts'
import { LabelChip } from '#ui/controls/chips.tsx'
import { dollars } from '#ui/money/dollars.ts'
import { FeeInfoButton, FeeRow } from '#ui/money/fees.tsx'
import { DetailRow } from './detail-row.tsx'
import style from './session-details.module.css'
import { SessionPayments } from './session-payments.tsx'
import type { TransactionDetailsState } from './transaction-details-controller.ts'

interface Props {
  transaction: Transaction
  details: NonNullable<TransactionDetailsState['details']>
  credit: CreditResponseCredits | null
}

/** When a conversation was, how long it took, what it cost and how that was paid. */
export function SessionDetails({ transaction, details, credit }: Props) {
  const { totalTime, offerTime, rate, fees, sessionCost, balanceUsed } = details
  const start = transaction.date.toLocal()
  const payments = 'tavelPayDetails' in details ? details.tavelPayDetails : null
  return (
    <section className={style.details}>
      <div className={style.times}>
        <DetailRow icon={calendar} label="Date">
          {formatDateTime(start, 'EEEE,MMM dd,yyyy')}
        </DetailRow>
        <DetailRow label="Time">{timeText(start, totalTime)}</DetailRow>
        <DetailRow label="Total Time">{totalTime} min</DetailRow>
        <DetailRow label="Offer Time">{offerTime} min</DetailRow>
      </div>
      <DetailRow icon={schedule} label="Charged Time">
        {Math.max(totalTime - offerTime, 0)} min
      </DetailRow>
      <DetailRow icon={paid} label="Advisor Rate">
        {dollars(rate)}/min
      </DetailRow>
      <hr className={style.divider} />
      {fees?.charges.map((fee) => (
        <FeeRow key={fee.name} fee={fee} />
      ))}
      {credit?.originalAmount != null && <CreditRow credit={credit} amount={credit.originalAmount} />}
      <DetailRow icon={paid} label="SESSION COST" isSum>
        {dollars(sessionCost)}
      </DetailRow>
      {(balanceUsed !== null || !!payments?.length) && <h2 className={style.title}>Payment Details:</h2>}
      {balanceUsed !== null && (
        <DetailRow icon={paid} label="Balance Used">
          {dollars(balanceUsed)}
        </DetailRow>
      )}
      {!!payments?.length && <SessionPayments payments={payments} />}
    </section>
  )
}

/** A fee that the customer didn't have to pay. */
function CreditRow({ credit: { displayText }, amount }: { credit: CreditResponseCredits; amount: number }) {
  const fee = new Fee({ name: 'Session Fee', amount, description: displayText })
  return (
    <div className={style.credit}>
      <DetailRow
        icon={paid}
        label={
          <span className={style.fee}>
            {fee.name}
            <FeeInfoButton fee={fee} />
          </span>
        }
      >
        <s>{dollars(amount)}</s>
      </DetailRow>
      {displayText && <LabelChip>{displayText}</LabelChip>}
    </div>
  )
}

/** Such as "2:07 - 2:12  PM": only the end says which half of the day it is. */
export function timeText(start: DateTime, minutes: number) {
  const end = new DateTime(start.fields + minutes * 60_000)
  return `${formatDateTime(start, 'h:mm')} - ${formatDateTime(end, 'h:mm')}  ${formatDateTime(end, 'a')}`
}
