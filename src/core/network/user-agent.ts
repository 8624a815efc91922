import type { Phone } from '#core/platform/index.ts'

const systems = { android: ' Android', ios: ' iOS', unknown: '' }

/** How the app names itself to the marketplace: `VixoConsumerApp/4.2.0+512 Android/14`. */
export async function buildUserAgent(phone: Pick<Phone, 'name' | 'appInfo' | 'device'>): Promise<string> {
  const { version, buildNumber } = await phone.appInfo()
  const app = `VixoConsumerApp/${version}${buildNumber && `+${buildNumber}`}`
  if (phone.name === 'unknown') return app
  const { osVersion } = await phone.device()
  return `${app}${systems[phone.name]}${osVersion && `/${osVersion}`}`
}
