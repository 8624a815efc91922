import { openOutside } from './open-outside.ts'
import { phone } from './this-phone.ts'

/** Opens the app's page in the phone's store. Android's is found by the app's name, the others by `link`. */
export async function openStorePage(link: string) {
  const { packageName } = await phone.appInfo()
  openOutside(phone.name === 'android' ? `market://details?id=${packageName}` : link)
}
