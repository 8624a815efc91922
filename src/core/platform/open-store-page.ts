import { openOutside } from './open-outside.ts'
import { phone } from './this-phone.ts'

/** Opens the page on which customers rate the app: a web page, also of Android's store. */
export async function openStoreRatingPage(link: string) {
  const { packageName } = await phone.appInfo()
  openOutside(phone.name === 'android' ? `https://play.google.com/store/apps/details?id=${packageName}` : link)
}

/** Opens the app's page in the phone's store. Android's is found by the app's name, the others by `link`. */
export async function openStorePage(link: string) {
  const { packageName } = await phone.appInfo()
  openOutside(phone.name === 'android' ? `market://details?id=${packageName}` : link)
}
