import type { Analytics } from '#core/analytics/index.ts'
import { ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { Phone } from '#core/platform/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'

type HelpAndFeedbackEvent =
  { type: 'composeFeedbackMail' } | { type: 'contactByPhone' } | { type: 'ratingSubmitted'; stars: number }

interface Services {
  readonly analytics: Analytics
  readonly user: Pick<StoredUser, 'getStoredUser'>
  readonly phone: Pick<Phone, 'name' | 'appInfo' | 'device'>
  /** Where feedback on the app goes. */
  readonly address: string
  readonly open: (link: string) => void
}

/** Reports how customers find help, and begins their mail with what those who help want to know. */
export class HelpAndFeedbackController extends ScreenController<HelpAndFeedbackEvent, null> {
  constructor(services: Services) {
    super(null)
    const { analytics } = services
    this.handle({
      ratingSubmitted: ({ stars }) => analytics.trackEvent('Rating Submitted', { stars: stars.toFixed(1) }),
      contactByPhone: () => analytics.trackEvent('Customer Support Contacted', { contact_method: 'phone' }),
      composeFeedbackMail: async () => {
        services.open(await feedbackMail(services))
        analytics.trackEvent('Customer Support Contacted', { contact_method: 'email' })
      },
    })
  }
}

const line = '==========================='
const introduction = `Please tell us your feedback:


${line}
The information below helps us associate your feedback with your device specs
${line}

`

async function feedbackMail({ user, phone, address }: Services) {
  const [customer, app, device] = await Promise.all([user.getStoredUser(), phone.appInfo(), deviceLine(phone)])
  const system = phone.name[0]!.toUpperCase() + phone.name.slice(1)
  const subject = `${system} App Feedback | ${app.name}`
  const body = [
    `${introduction} Username: ${customer?.username ?? null}`,
    `App Version: ${app.version} (${app.buildNumber})`,
    `Device: ${device}`,
  ].join('\n')
  // Each by itself: what a customer is called may hold the characters that part them.
  return `mailto:${address}?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body)}`
}

async function deviceLine({ name: platform, device }: Services['phone']) {
  const { manufacturer, model, osVersion, sdkLevel, name } = await device()
  if (platform === 'android') return `Android ${osVersion} (SDK ${sdkLevel}), ${manufacturer} ${model}`
  return platform === 'ios' ? `iOS ${osVersion}, ${name} ${model}` : ''
}

export const helpAndFeedbackController = new Token<HelpAndFeedbackController>('HelpAndFeedbackController')
