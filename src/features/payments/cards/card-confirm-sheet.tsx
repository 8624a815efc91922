import { useState } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import { Button } from '#ui/controls/button.tsx'
import { DialogActions, DialogText } from '#ui/dialogs/dialog-parts.tsx'
import { type Close, type DialogOwner, openSheet } from '#ui/dialogs/index.ts'
import { AppTextField } from '#ui/fields/app-text-field.tsx'
import { Form } from '#ui/fields/form.tsx'
import { PaymentMethodLabel } from '../methods/payment-method-label.tsx'
import { type CardConfirmController, cardConfirmController } from './card-confirm-controller.ts'
import style from './card-confirm-sheet.module.css'
import { showCardFailure } from './card-refusals.ts'

/** Asks for the security code of the card that is about to pay. */
export async function askForSecurityCode(owner: DialogOwner, card: PaymentMethod) {
  const controller = services.get(cardConfirmController, card.id)
  try {
    return await openSheet<string>(
      owner,
      (close) => <CardConfirmSheet owner={owner} card={card} controller={controller} close={close} />,
      { label: 'Confirm Your Card' },
    )
  } finally {
    controller.close()
  }
}

const validateName = (text: string) => (/^[a-zA-Z ]+$/.test(text) ? null : 'Invalid name')
const validateCode = (text: string) => (text.length >= 3 && /\d/.test(text) ? null : 'Please enter valid cvv')

interface Props {
  owner: DialogOwner
  card: PaymentMethod
  controller: CardConfirmController
  close: Close<string>
}

function CardConfirmSheet({ owner, card, controller, close }: Props) {
  const { isLoading } = useScreenState(controller)
  const [hasName, setHasName] = useState(false)
  const [hasCode, setHasCode] = useState(false)
  useReactions(controller, ({ success, error }) => {
    success?.take(close)
    error?.take((reason) => void showCardFailure(owner, reason))
  })
  return (
    <div className={style.sheet}>
      <DialogText>Please enter your payment data to confirm</DialogText>
      <PaymentMethodLabel method={card} />
      <Form
        className={style.form}
        onSubmit={({ name = '', code = '' }) => controller.add({ type: 'confirmed', name, cvvCode: code })}
      >
        <AppTextField
          kind="text"
          label="Cardholder Name"
          name="name"
          enterKey="next"
          validate={validateName}
          input={{ autoComplete: 'cc-name' }}
          onChange={(text) => setHasName(!validateName(text))}
        />
        <AppTextField
          kind="cvv"
          name="code"
          enterKey="done"
          validate={validateCode}
          onChange={(text) => setHasCode(!validateCode(text))}
        />
        <DialogActions>
          <Button kind="text" onClick={() => close()}>
            Cancel
          </Button>
          <Button type="submit" disabled={!hasName || !hasCode} isBusy={isLoading}>
            CONFIRM
          </Button>
        </DialogActions>
      </Form>
    </div>
  )
}
