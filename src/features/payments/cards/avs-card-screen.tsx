import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, usePage } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { CardField } from '#ui/fields/card-field.tsx'
import { CountrySelectField } from '#ui/fields/country-select-field.tsx'
import { Form } from '#ui/fields/form.tsx'
import { LabeledFormField } from '#ui/fields/labeled-form-field.tsx'
import { StateDropdown } from '#ui/fields/state-dropdown.tsx'
import { digitsOf } from '#ui/fields/text-format.ts'
import { FailedResultsView } from '#ui/layout/empty-results-view.tsx'
import { FormPage } from '#ui/layout/form-page.tsx'
import { registerPayments } from '../register.ts'
import { type AvsCardController, avsCardController, statesOf } from './avs-card-controller.ts'
import style from './card-form.module.css'
import { AcceptedCountriesNote } from './card-notes.tsx'
import { showCardFailure } from './card-refusals.ts'
import { printedExpiration } from './expiration.ts'

services.load(registerPayments)

const invalidCard =
  'Sorry, the Card Number you provided is invalid. Please check that the Card Type and Card Number are entered correctly.'

export default function AvsCardScreen() {
  const page = usePage('avsCard')
  const controller = useController(avsCardController, page.extra?.keyCardId ?? 0)
  const { step } = useScreenState(controller)
  useReactions(controller, ({ updated, error }) => {
    updated?.take((code) => page.pop(code))
    error?.take((reason) => void showCardFailure(page, reason, invalidCard))
  })
  return (
    <FormPage title="Update Card Details" isLoading={step === 'loading'}>
      {step === 'failed' && <FailedResultsView onRetry={() => controller.add({ type: 'load' })} />}
      {step === 'ready' && <AddressForm controller={controller} />}
    </FormPage>
  )
}

const notEmpty = (message: string) => (text: string) => (text.trim() ? null : message)

function AddressForm({ controller }: { controller: AvsCardController }) {
  const state = useScreenState(controller)
  const { card, countries, countryCode, stateCode, isSaving } = state
  const { stateLabel } = countries.find(({ code }) => code === countryCode) ?? {}
  const states = statesOf(state)
  const address = card?.address
  return (
    <Form
      onSubmit={({
        name = '',
        expiration = '',
        cvvCode = '',
        street = '',
        apartment = '',
        city = '',
        postalCode = '',
      }) =>
        controller.add({
          type: 'submitted',
          expiration: digitsOf(expiration),
          ...{ name, cvvCode, street, apartment, city, postalCode },
        })
      }
    >
      <h2 className={style.caption}>Card Information</h2>
      <LabeledFormField
        label="Cardholder Name"
        name="name"
        initialText={card?.nameOnAccount ?? ''}
        validate={notEmpty('Please enter a valid cardholder name')}
        input={{ autoComplete: 'cc-name' }}
      />
      <CardField kind="cardNumber" initialText={card?.last4Digits ?? ''} isUpdateMode />
      <div className={style.pair}>
        <CardField kind="expiration" name="expiration" initialText={printedExpiration(card?.expiration ?? '')} />
        <CardField kind="cvv" name="cvvCode" />
      </div>
      <h2 className={style.caption}>Billing Address</h2>
      <LabeledFormField
        label="Street Address"
        name="street"
        initialText={address?.addressLine1 ?? ''}
        validate={notEmpty('Street address is invalid')}
        input={{ autoComplete: 'billing address-line1' }}
      />
      <LabeledFormField
        label="Apartment, Unit, etc. (Optional)"
        name="apartment"
        initialText={address?.addressLine2 ?? ''}
        input={{ autoComplete: 'billing address-line2' }}
      />
      <LabeledFormField
        label="City"
        name="city"
        initialText={address?.city ?? ''}
        validate={notEmpty('City is invalid')}
        input={{ autoComplete: 'billing address-level2' }}
      />
      <div className={style.pair}>
        <CountrySelectField
          countries={countries}
          selectedCode={countryCode}
          onChange={(code) => controller.add({ type: 'countryChosen', code })}
        />
        <CardField kind="zip" name="postalCode" initialText={address?.postalCode ?? ''} />
      </div>
      {states.length > 0 && (
        <StateDropdown
          key={countryCode}
          label={stateLabel ?? 'State'}
          states={states}
          selectedCode={stateCode}
          onChange={({ code }) => controller.add({ type: 'stateChosen', code: code ?? null })}
        />
      )}
      <AcceptedCountriesNote />
      <Button type="submit" isBusy={isSaving}>
        Update Card Details
      </Button>
    </Form>
  )
}
