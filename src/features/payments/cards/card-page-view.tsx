import type { ReactNode } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { type Page, useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import { FailedResultsView } from '#ui/layout/empty-results-view.tsx'
import { FormPage } from '#ui/layout/form-page.tsx'
import { showLostOffer } from '../lost-offer.ts'
import { registerPayments } from '../register.ts'
import { type CardController, cardController } from './card-controller.ts'
import { showCardFailure } from './card-refusals.ts'

services.load(registerPayments)

interface Options {
  cardId?: number
  /** The form marks a refused ZIP code itself, and says why. */
  marksZipCode?: boolean
}

/** The controller of a page that takes a card. The page closes with true once the card is stored, changed or deleted. */
export function useCardPage({ cardId, marksZipCode }: Options = {}): CardController {
  const navigation = useNavigation()
  const page: Page = usePage()
  const controller = useController(cardController, cardId)
  useReactions(controller, ({ successfulCardOperation, cardError, zipCodeError }) => {
    successfulCardOperation?.take(async (lostOffer) => {
      if (lostOffer) await showLostOffer(navigation, lostOffer)
      page.pop(true)
    })
    cardError?.take((error) => {
      if (!marksZipCode || !zipCodeError) void showCardFailure(page, error)
    })
  })
  return controller
}

interface Props {
  title: string
  controller: CardController
  actions?: ReactNode
  /** Covers the form. */
  isSaving?: boolean
  /** The form, once there is something to show in it. */
  children: ReactNode
}

export function CardPage({ title, controller, actions, isSaving, children }: Props) {
  const { step } = useScreenState(controller)
  useReturn(() => step === 'failed' && controller.add({ type: 'load' }))
  return (
    <FormPage title={title} actions={actions} isLoading={step === 'loading' || isSaving}>
      {step === 'failed' ? <FailedResultsView onRetry={() => controller.add({ type: 'load' })} /> : children}
    </FormPage>
  )
}
