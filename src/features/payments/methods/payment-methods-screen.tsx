import chevron from '@material-symbols/svg-400/rounded/chevron_right.svg?raw'
import checked from '@material-symbols/svg-400/rounded/radio_button_checked.svg?raw'
import unchecked from '@material-symbols/svg-400/rounded/radio_button_unchecked.svg?raw'
import { useState } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import type { PaymentMethodArgs } from '#data/funds-pages.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { showFailure } from '#ui/dialogs/index.ts'
import { AwaitedResultsView } from '#ui/layout/empty-results-view.tsx'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { openNewCard } from '../cards/open-new-card.ts'
import { showLostOffer } from '../lost-offer.ts'
import { connectPayPal } from '../pay-pal/connect-pay-pal.ts'
import { registerPayments } from '../register.ts'
import { PaymentMethodLabel } from './payment-method-label.tsx'
import { hasPayPal, paymentMethodsController } from './payment-methods-controller.ts'
import style from './payment-methods-screen.module.css'
import { PaymentOptionTile } from './payment-option-tile.tsx'

services.load(registerPayments)

const titles = { select: 'Change Payment Method', add: 'Add Payment Method', update: 'Payment Methods' }

export default function PaymentMethodsScreen() {
  const navigation = useNavigation()
  const page = usePage('paymentMethod')
  // A link leads to the customer's own list.
  const args: PaymentMethodArgs = page.extra ?? { mode: 'update', source: '' }
  const { mode, source, offer } = args
  const controller = useController(paymentMethodsController, args)
  const state = useScreenState(controller)
  const { methods, isLoading, hasFailed, isBusy, isWalletOffered } = state
  const [isConnecting, setConnecting] = useState(false)
  useReturn(() => controller.add({ type: 'load' }))

  useReactions(controller, ({ chosen, failure }) => {
    chosen?.take((method) => void goOnWith(method))
    failure?.take((error) => void showFailure(page, error))
  })

  async function goOnWith(method: PaymentMethod) {
    // Whoever has added a method on the way to paying pays now.
    if (mode === 'add' && !offer) await navigation.pushNamedRoute('addFunds', { extra: { source, method } })
    page.pop(method)
  }

  async function addCard() {
    controller.add({ type: 'cardTapped' })
    if (await openNewCard(navigation)) controller.add({ type: 'methodAdded' })
  }

  async function addPayPal() {
    controller.add({ type: 'payPalTapped' })
    setConnecting(true)
    const added = await connectPayPal(navigation, page)
    setConnecting(false)
    if (!added) return
    if (added.lostOffer && offer) return page.pop('offerNotQualified')
    if (added.lostOffer) await showLostOffer(navigation, added.lostOffer)
    controller.add({ type: 'methodAdded' })
  }

  const open = (method: PaymentMethod) => {
    if (mode === 'select') return controller.add({ type: 'methodChosen', method })
    controller.add({ type: 'methodOpened', method })
    if (method.chargeAccountType === 'cc') void navigation.pushNamedRoute('addUpdateCard', { extra: method.id })
    if (method.chargeAccountType === 'paypal') void navigation.pushNamedRoute('editPayPalAccount', { extra: method })
  }

  const shown = methods?.filter(({ chargeAccountType }) => chargeAccountType !== 'other') ?? []
  const retry = { isRetrying: isLoading, onRetry: () => controller.add({ type: 'load' }) }
  return (
    <TopBarPage title={titles[mode]}>
      {methods ? (
        <LoadingOverlay isLoading={isBusy || isConnecting}>
          <div className={style.body}>
            {hasFailed && <RetryLine message="Your payment methods couldn’t be loaded again." {...retry} />}
            {shown.length > 0 && (
              <section className={style.section}>
                <h2>Payment Methods</h2>
                {shown.map((method) => (
                  <MethodTile
                    key={method.id}
                    method={method}
                    isSelected={mode === 'update' ? undefined : method.id === state.selectedId}
                    onTap={() => open(method)}
                  />
                ))}
              </section>
            )}
            <section className={style.section}>
              <h2>Add Payment Method</h2>
              <PaymentOptionTile option="cc" onTap={() => void addCard()} />
              {isWalletOffered && (
                <PaymentOptionTile option="applePay" onTap={() => controller.add({ type: 'walletTapped' })} />
              )}
              <PaymentOptionTile option="paypal" disabled={hasPayPal(state)} onTap={() => void addPayPal()} />
            </section>
          </div>
        </LoadingOverlay>
      ) : (
        <AwaitedResultsView hasFailed={hasFailed} {...retry} />
      )}
    </TopBarPage>
  )
}

interface TileProps {
  method: PaymentMethod
  /** Left out where none is to be chosen. */
  isSelected?: boolean
  onTap(): void
}

function MethodTile({ method, isSelected, onTap }: TileProps) {
  return (
    <button type="button" className={style.tile} aria-pressed={isSelected} onClick={onTap}>
      <PaymentMethodLabel method={method} />
      {method.isPrimary && <span className={style.default}>Default</span>}
      <span className={style.mark}>
        <Icon svg={isSelected === undefined ? chevron : isSelected ? checked : unchecked} />
      </span>
    </button>
  )
}
