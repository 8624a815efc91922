import { Fragment } from 'react'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { appConfig } from '#data/configuration.ts'
import { localized } from '#ui/web/addresses.ts'

/** Links to what a new customer agrees to. They open inside the app, so that nothing typed is lost. */
export function LegalTexts() {
  const navigation = useNavigation()
  const { fullDisclaimer, userAgreement, privacyPolicy } = services.get(appConfig).localizedLinks
  const texts = [
    ['Full Disclaimer', fullDisclaimer, ', '],
    ['User Agreement', userAgreement, ' and '],
    ['Privacy Policy', privacyPolicy, ''],
  ] as const
  return texts.map(([title, address, next]) => {
    const url = localized(address)
    return (
      <Fragment key={title}>
        <a
          href={url}
          onClick={(event) => {
            event.preventDefault()
            void navigation.pushNamedRoute('webViewParent', { extra: { title, url } })
          }}
        >
          {title}
        </a>
        {next}
      </Fragment>
    )
  })
}
