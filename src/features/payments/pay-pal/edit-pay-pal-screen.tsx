import bin from '@material-symbols/svg-400/rounded/delete.svg?raw'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, usePage } from '#core/navigation/index.ts'
import { SwitchRow } from '#ui/controls/choice-rows.tsx'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { FormPage } from '#ui/layout/form-page.tsx'
import { PaymentMethodLabel } from '../methods/payment-method-label.tsx'
import { registerPayments } from '../register.ts'
import { editPayPalController } from './edit-pay-pal-controller.ts'

services.load(registerPayments)

export default function EditPayPalScreen() {
  const page = usePage('editPayPalAccount')
  const account = page.extra
  const controller = useController(editPayPalController, account.id)
  const { isLoading, isSwitchOn } = useScreenState(controller)
  useReactions(controller, ({ navigateBack }) => navigateBack?.take(() => page.pop()))
  return (
    <FormPage
      title="PayPal account"
      isLoading={isLoading}
      actions={<IconButton icon={bin} label="Delete" onClick={() => controller.add({ type: 'accountDeleted' })} />}
    >
      <PaymentMethodLabel method={account} />
      {!account.isPrimary && (
        <SwitchRow checked={isSwitchOn} onChange={() => controller.add({ type: 'madeDefault' })}>
          Make this payment method default
        </SwitchRow>
      )}
    </FormPage>
  )
}
