import bin from '@material-symbols/svg-400/rounded/delete.svg?raw'
import camera from '@material-symbols/svg-400/rounded/photo_camera.svg?raw'
import { useRef } from 'react'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { usePage } from '#core/navigation/index.ts'
import { appConfig } from '#data/configuration.ts'
import { Button } from '#ui/controls/button.tsx'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { showErrorDialog } from '#ui/dialogs/index.ts'
import { CardField } from '#ui/fields/card-field.tsx'
import { CountrySelectField } from '#ui/fields/country-select-field.tsx'
import { Form } from '#ui/fields/form.tsx'
import { digitsOf } from '#ui/fields/text-format.ts'
import type { FieldHandle } from '#ui/fields/use-text.ts'
import { TrustBadges } from '#ui/layout/trust-badges.tsx'
import type { CardController } from './card-controller.ts'
import style from './card-form.module.css'
import { AcceptedCountriesNote } from './card-notes.tsx'
import { CardPage, useCardPage } from './card-page-view.tsx'
import CardWebScreen from './card-web-screen.tsx'
import { printedExpiration } from './expiration.ts'

/** Where the card processor's form is enabled, new cards go there, and stored ones can only be looked at and deleted. */
export default function CardScreen() {
  const cardId = usePage('addUpdateCard').extra
  const { isEnabled } = services.get(appConfig).checkoutConfig
  if (isEnabled && cardId === undefined) return <CardWebScreen />
  return <CardFormPage cardId={cardId} isLocked={isEnabled} />
}

function CardFormPage({ cardId, isLocked }: { cardId?: number; isLocked: boolean }) {
  const controller = useCardPage({ cardId, marksZipCode: true })
  const { step, isSaving } = useScreenState(controller)
  const isUpdate = cardId !== undefined
  return (
    <CardPage
      title={isUpdate ? 'Update Card' : 'Add Credit or Debit Card'}
      controller={controller}
      isSaving={isSaving}
      actions={isUpdate && <IconButton icon={bin} label="Delete" onClick={() => controller.add({ type: 'deleted' })} />}
    >
      {step === 'ready' && <CardForm controller={controller} isLocked={isLocked} />}
    </CardPage>
  )
}

function CardForm({ controller, isLocked }: { controller: CardController; isLocked: boolean }) {
  const page = usePage()
  const { card, countries, countryCode, canScan, zipCodeError } = useScreenState(controller)
  const holder = useRef<FieldHandle>(null)
  const number = useRef<FieldHandle>(null)
  const expiration = useRef<FieldHandle>(null)
  useReactions(controller, ({ scanned, scannerError }) => {
    scanned?.take(({ cardNumber, cardHolderName, expiryDate }) => {
      number.current?.setText(cardNumber)
      holder.current?.setText(cardHolderName)
      expiration.current?.setText(expiryDate)
    })
    scannerError?.take(() => void showErrorDialog(page, 'The card couldn’t be read. Please type its number.'))
  })
  const canScanNumber = canScan && !card && !isLocked
  return (
    <Form
      onSubmit={({ holder = '', number = '', expiration = '', code = '', zip = '' }) =>
        controller.add({
          type: 'submitted',
          card: {
            nameOnAccount: holder,
            fullNumber: digitsOf(number),
            expiration: digitsOf(expiration),
            cvvCode: code,
            postalCode: zip,
          },
        })
      }
    >
      <CardField
        ref={holder}
        kind="text"
        name="holder"
        enterKey="next"
        initialText={card?.nameOnAccount ?? ''}
        disabled={isLocked}
      />
      <CardField
        ref={number}
        kind="cardNumber"
        name="number"
        initialText={card?.last4Digits ?? ''}
        isUpdateMode={!!card}
        end={
          canScanNumber && (
            <IconButton icon={camera} label="Scan the card" onClick={() => controller.add({ type: 'scanTapped' })} />
          )
        }
      />
      <div className={style.pair}>
        <CardField
          ref={expiration}
          kind="expiration"
          name="expiration"
          initialText={printedExpiration(card?.expiration ?? '')}
          disabled={isLocked}
        />
        {!isLocked && <CardField kind="cvv" name="code" />}
      </div>
      <div className={style.pair}>
        <CountrySelectField
          countries={countries}
          selectedCode={countryCode}
          onChange={isLocked ? undefined : (code) => controller.add({ type: 'countryChosen', code })}
        />
        <CardField
          kind="zip"
          name="zip"
          initialText={card?.address?.postalCode ?? ''}
          errorText={zipCodeError && 'Enter a valid ZIP code'}
          onChange={() => controller.add({ type: 'zipTyped' })}
          disabled={isLocked}
        />
      </div>
      <AcceptedCountriesNote />
      <TrustBadges />
      {!isLocked && <Button type="submit">{card ? 'Update' : 'Add Card'}</Button>}
    </Form>
  )
}
