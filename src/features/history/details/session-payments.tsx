import { services } from '#core/locator/service-locator.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { formatDateTime } from '#core/values/format-date-time.ts'
import { appConfig } from '#data/configuration.ts'
import { CreditCardType, creditCardTypeNamed } from '#data/models/cards.ts'
import type { TavelPayDetail } from '#data/models/transactions.ts'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { CardPicture } from '#ui/fields/card-picture.tsx'
import { dollars } from '#ui/money/dollars.ts'
import style from './session-payments.module.css'

/** What was charged while the customer talked. */
export function SessionPayments({ payments }: { payments: readonly TavelPayDetail[] }) {
  const navigation = useNavigation()
  const learnMore = () => {
    const url = services.get(appConfig).links.tavelPayInfo
    void navigation.pushNamedRoute('webViewParent', { extra: { title: 'Tavel Pay', url } })
  }
  return (
    <>
      {payments.map((payment) => (
        <PaymentRow key={`${payment.payDate} ${payment.payAmount}`} payment={payment} />
      ))}
      <p className={style.note}>
        You Used Tavel Pay™ • <InlineButton onClick={learnMore}>Learn More</InlineButton>
      </p>
    </>
  )
}

function PaymentRow({ payment }: { payment: TavelPayDetail }) {
  const { cardType, cardNumberLast4Digits, payPalEmail, minutesPaid, payDate, payAmount } = payment
  const brand = creditCardTypeNamed(cardType)
  const brandName = CreditCardType.of(brand).label || cardType
  return (
    <div className={style.payment}>
      <CardPicture brand={cardType ? brand : 'payPal'} width={24} isDefault />
      <div>
        <p>{cardType ? `${brandName} •••• ${cardNumberLast4Digits ?? ''}` : 'PayPal'}</p>
        {!cardType && payPalEmail && <p className={style.more}>{payPalEmail}</p>}
        <p className={style.more}>{`${minutesPaid} min @ ${formatDateTime(payDate.toLocal(), 'h:mm a')}`}</p>
      </div>
      <span>{dollars(payAmount)}</span>
    </div>
  )
}
