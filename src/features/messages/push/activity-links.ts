import { services } from '#core/locator/service-locator.ts'
import type { PageStack } from '#core/navigation/index.ts'
import { serviceSettings } from '#data/configuration.ts'
import { followContentLink } from '#features/links/index.ts'
import { type DialogOwner, showErrorDialog, showFailure } from '#ui/dialogs/index.ts'
import { registerMessageServices } from '../register.ts'
import { pushPrompt } from './push-prompt.ts'

/** Whether the link is the one by which loyalty activities offer push messages. */
function asksForPush(link: string) {
  const offer = new URL('/Pqiz/pushnotifications', services.get(serviceSettings).attributionLinksURL)
  if (!URL.canParse(link)) return false
  const { host, pathname } = new URL(link)
  return host === offer.host && pathname === offer.pathname
}

/** Follows a link in the description of a loyalty activity. It leads to places that the app knows and nowhere else. */
export async function openActivityLink(link: string, page: DialogOwner, navigation: PageStack) {
  services.load(registerMessageServices)
  if (asksForPush(link)) {
    try {
      return await services.get(pushPrompt).enableNotifications()
    } catch (error) {
      return void showFailure(page, error)
    }
  }
  if (/installapp/i.test(link)) return void showErrorDialog(page, 'You are already signed into the Vixo App!')
  await followContentLink(link, navigation, { opensUnknown: false })
}
