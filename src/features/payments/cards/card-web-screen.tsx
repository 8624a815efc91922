import { useMemo } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { appConfig } from '#data/configuration.ts'
import { TrustBadges } from '#ui/layout/trust-badges.tsx'
import style from './card-form.module.css'
import { CardFrame } from './card-frame/card-frame.tsx'
import { cardPage } from './card-frame/card-page.ts'
import { AcceptedCountriesNote } from './card-notes.tsx'
import { CardPage, useCardPage } from './card-page-view.tsx'

/** Adds a card whose number is typed into the card processor's own fields. */
export default function CardWebScreen() {
  const controller = useCardPage()
  const { step, countries, isSaving, zipCodeError } = useScreenState(controller)
  const page = useMemo(() => cardPage(services.get(appConfig).checkoutConfig, countries), [countries])
  return (
    <CardPage title="Add Credit or Debit Card" controller={controller}>
      {step === 'ready' && (
        <div className={style.parts}>
          <CardFrame
            page={page}
            isSaving={isSaving}
            isZipRefused={!!zipCodeError}
            onTokenized={(token) => controller.add({ type: 'tokenized', token })}
          />
          <AcceptedCountriesNote />
          <TrustBadges />
        </div>
      )}
    </CardPage>
  )
}
