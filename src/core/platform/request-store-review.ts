import { localPlugin } from './local-plugin.ts'
import { phone } from './this-phone.ts'

interface ReviewPlugin {
  requestReview(): Promise<unknown>
}

/**
 * Has the phone's store ask for a review of the app. The store decides whether it does, and tells nobody. In a browser
 * the request is posted below `address`.
 */
export async function requestStoreReview(address: string) {
  const plugin: ReviewPlugin =
    phone.name === 'unknown'
      ? localPlugin(`${address}store-review`)
      : (await import('@capawesome/capacitor-app-review')).AppReview
  await plugin.requestReview()
}
