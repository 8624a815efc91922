import { services } from '#core/locator/service-locator.ts'
import { useNavigation, usePage } from '#core/navigation/index.ts'
import { openOutside } from '#core/platform/index.ts'
import { appConfig } from '#data/configuration.ts'
import { Button } from '#ui/controls/button.tsx'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { DialogTitle } from '#ui/dialogs/dialog-parts.tsx'
import { openSheet } from '#ui/dialogs/index.ts'
import style from './support-line.module.css'

/** Leads to the people who can help. */
export function SupportLine() {
  const navigation = useNavigation()
  const page = usePage()
  const { support, contactCSViaPhone: number } = services.get(appConfig).links
  const title = 'Customer Support Team'

  const offerCall = async () => {
    const mayCall = await openSheet<boolean>(page, (close) => <CallSheet number={number} close={close} />, {
      radius: 16,
    })
    if (mayCall) openOutside(`tel:${number.replace(/[^+\d]/g, '')}`)
  }
  return (
    <p className={style.line}>
      If you have any questions, please get in touch with our{' '}
      <InlineButton onClick={() => void navigation.pushNamedRoute('webViewParent', { extra: { title, url: support } })}>
        {title}
      </InlineButton>{' '}
      or call us at <InlineButton onClick={() => void offerCall()}>{number}</InlineButton>
    </p>
  )
}

const CallSheet = ({ number, close }: { number: string; close(mayCall?: boolean): void }) => (
  <div className={style.sheet}>
    <DialogTitle>Customer Service</DialogTitle>
    <Button onClick={() => close(true)}>Call {number}</Button>
    <Button kind="text" onClick={() => close()}>
      Cancel
    </Button>
  </div>
)
