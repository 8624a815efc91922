import { services } from '#core/locator/service-locator.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { appConfig } from '#data/configuration.ts'
import { Button } from '#ui/controls/button.tsx'
import { localized } from '#ui/web/addresses.ts'
import style from './feedback-links.module.css'

/** Opens a page of the marketplace inside the app, so that nothing typed is lost. */
export function useFeedbackPolicy() {
  const navigation = useNavigation()
  const url = services.get(appConfig).links.feedbackPolicy
  return () => void navigation.pushNamedRoute('webViewParent', { extra: { title: 'Feedback Policy', url } })
}

/** What customers agree to when they say something, below each form that asks them to. */
export function FeedbackLinks({ isDivided }: { isDivided?: boolean }) {
  const navigation = useNavigation()
  const openPolicy = useFeedbackPolicy()
  const openAgreement = () => {
    const url = localized(services.get(appConfig).localizedLinks.userAgreement)
    void navigation.pushNamedRoute('webViewParent', { extra: { title: 'User Agreement', url } })
  }
  return (
    <div className={style.links} data-divided={isDivided}>
      <Button kind="text" onClick={openPolicy}>
        Feedback Policy
      </Button>
      <Button kind="text" onClick={openAgreement}>
        User Agreement
      </Button>
    </div>
  )
}
