import { useState } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { useController, useNavigation, usePage } from '#core/navigation/index.ts'
import type { PaymentMethod, PaymentType } from '#data/models/payment-methods.ts'
import { addPayPalAccount, openNewCard, PaymentOptionTile, walletForOnce } from '#features/payments/index.ts'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import style from './set-up.module.css'
import { setupPaymentDetailsController } from './setup-payment-details-controller.ts'

interface Props {
  isChat: boolean
  /** The customer has something to pay with now: the phone's wallet, or what the marketplace has stored. */
  onReady(wallet?: PaymentMethod): void
}

/** Asks a customer who has nothing to pay with. */
export function PaymentMethodStepView({ isChat, onReady }: Props) {
  const navigation = useNavigation()
  const page = usePage()
  const whenOnline = useWhenOnline()
  const controller = useController(setupPaymentDetailsController, isChat)
  const { isWalletOffered } = useScreenState(controller)
  const [isConnecting, setConnecting] = useState(false)

  const choose = (paymentType: PaymentType, add: () => Promise<boolean>) => () =>
    whenOnline(async () => {
      controller.add({ type: 'paymentTypeSelected', paymentType })
      if (await add()) onReady()
    })
  const addPayPal = async () => {
    setConnecting(true)
    try {
      return await addPayPalAccount(navigation, page)
    } finally {
      setConnecting(false)
    }
  }
  const payWithWallet = () => {
    controller.add({ type: 'paymentTypeSelected', paymentType: 'applePay' })
    onReady(walletForOnce)
  }
  return (
    <LoadingOverlay isLoading={isConnecting}>
      <div>
        <h3 className={style.title}>Select Your Payment Method</h3>
        <p className={style.text}>You won’t be charged until your conversation begins.</p>
        <div className={style.options}>
          <PaymentOptionTile option="cc" onTap={choose('cc', () => openNewCard(navigation))} />
          {isWalletOffered && <PaymentOptionTile option="applePay" onTap={payWithWallet} />}
          <PaymentOptionTile option="paypal" onTap={choose('paypal', addPayPal)} />
        </div>
      </div>
    </LoadingOverlay>
  )
}
