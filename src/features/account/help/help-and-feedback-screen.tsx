import call from '@material-symbols/svg-400/rounded/call.svg?raw'
import agreement from '@material-symbols/svg-400/rounded/contract.svg?raw'
import feedback from '@material-symbols/svg-400/rounded/feedback.svg?raw'
import help from '@material-symbols/svg-400/rounded/help.svg?raw'
import mail from '@material-symbols/svg-400/rounded/mail.svg?raw'
import privacy from '@material-symbols/svg-400/rounded/privacy_tip.svg?raw'
import rate from '@material-symbols/svg-400/rounded/star.svg?raw'
import guarantee from '@material-symbols/svg-400/rounded/verified_user.svg?raw'
import { services } from '#core/locator/service-locator.ts'
import { appLogger } from '#core/logger/app-logger.ts'
import { useController, useNavigation, usePage } from '#core/navigation/index.ts'
import { phone } from '#core/platform/index.ts'
import { openStoreRatingPage } from '#core/platform/open-store-page.ts'
import { appConfig } from '#data/configuration.ts'
import { AccountMenuRow } from '#ui/controls/account-menu-row.tsx'
import { showMessageDialog } from '#ui/dialogs/index.ts'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { MenuList, MenuTitle } from '../menu/menu-list.tsx'
import { callCustomerService } from './call-customer-service.tsx'
import { helpAndFeedbackController } from './help-and-feedback-controller.ts'
import { askForRating } from './rate-app-dialog.tsx'
import { registerHelp } from './register.ts'

services.load(registerHelp)

export default function HelpAndFeedbackScreen() {
  const navigation = useNavigation()
  const page = usePage('helpAndFeedback')
  const controller = useController(helpAndFeedbackController)
  const { links } = services.get(appConfig)
  const writeMail = () => controller.add({ type: 'composeFeedbackMail' })
  const open = (title: string, url: string) => () =>
    void navigation.pushNamedRoute('webViewParent', { extra: { title, url } })

  async function rateApp() {
    const stars = await askForRating(page)
    if (!stars) return
    controller.add({ type: 'ratingSubmitted', stars })
    const isHappy = stars === 5
    const store = phone.name === 'ios' ? 'App Store' : 'Play Store'
    const answer = await showMessageDialog(page, {
      title: 'Thank You!',
      message: isHappy
        ? `If you are enjoying Vixo, please rate us on the ${store}.`
        : 'Please let us know how we can improve your experience.',
      confirmText: isHappy ? 'Rate the app' : 'Send Feedback',
      secondText: 'Not now',
    })
    if (answer !== 'confirm') return
    if (!isHappy) return writeMail()
    openStoreRatingPage(links.store).catch((error) => {
      services.get(appLogger).error(`Catch error at _showUsSubmitRateDialog: ${error}`)
    })
  }

  function offerCall() {
    controller.add({ type: 'contactByPhone' })
    void callCustomerService(page, 'Call Customer Service', links.contactCSViaPhone)
  }

  return (
    <TopBarPage title="Help & Feedback">
      <MenuList>
        <MenuTitle>Feedback</MenuTitle>
        <AccountMenuRow title="Send Feedback" icon={feedback} onTap={open('Send Feedback', links.support)} />
        <AccountMenuRow title="Rate Us" icon={rate} onTap={() => void rateApp()} />

        <MenuTitle>Help</MenuTitle>
        <AccountMenuRow title="Help" icon={help} onTap={open('Help', links.help)} />
        <AccountMenuRow title="Contact Us via Email" subtitle={links.contactCSViaEmail} icon={mail} onTap={writeMail} />

        <MenuTitle>Call Customer Service</MenuTitle>
        <AccountMenuRow
          title="Operation Hours (Pacific Time)"
          subtitle="Mon−Fri 6:00 AM−4:00 PM"
          icon={call}
          onTap={offerCall}
        />

        <MenuTitle>About</MenuTitle>
        <AccountMenuRow
          title="Satisfaction Guarantee"
          icon={guarantee}
          onTap={open('Satisfaction Guarantee', links.satisfactionGuarantee)}
        />
        <AccountMenuRow title="User Agreement" icon={agreement} onTap={open('User Agreement', links.userAgreement)} />
        <AccountMenuRow title="Privacy Policy" icon={privacy} onTap={open('Privacy Policy', links.privacyPolicy)} />
      </MenuList>
    </TopBarPage>
  )
}
