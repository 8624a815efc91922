import { services } from '#core/locator/service-locator.ts'
import { useNavigation, usePage } from '#core/navigation/index.ts'
import { appConfig } from '#data/configuration.ts'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { callCustomerService } from '../help/call-customer-service.tsx'
import style from './support-line.module.css'

/** Leads to the people who can help. */
export function SupportLine() {
  const navigation = useNavigation()
  const page = usePage()
  const { support, contactCSViaPhone: number } = services.get(appConfig).links
  const title = 'Customer Support Team'

  return (
    <p className={style.line}>
      If you have any questions, please get in touch with our{' '}
      <InlineButton onClick={() => void navigation.pushNamedRoute('webViewParent', { extra: { title, url: support } })}>
        {title}
      </InlineButton>{' '}
      or call us at{' '}
      <InlineButton onClick={() => void callCustomerService(page, 'Customer Service', number)}>{number}</InlineButton>
    </p>
  )
}
