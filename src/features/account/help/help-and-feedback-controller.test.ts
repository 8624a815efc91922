import { expect, test, vi } from 'vitest'
import { TestPhone } from '#core/platform/test-phone.ts'
import { UserAccount } from '#data/models/account.ts'
import { HelpAndFeedbackController } from './help-and-feedback-controller.ts'

test.each([
  [new UserAccount({ id: 7, username: 'A & B #1' }), 'A & B #1'],
  [null, 'null'],
])('the mail holds what those who help want to know, whatever the customer is called: %s', async (customer, name) => {
  const open = vi.fn<(link: string) => void>()
  const trackEvent = vi.fn()
  const controller = new HelpAndFeedbackController({
    analytics: { trackEvent },
    user: { getStoredUser: async () => customer },
    phone: new TestPhone(),
    address: 'support@vixo.example',
    open,
  })
  await controller.handled({ type: 'composeFeedbackMail' })
  const link = new URL(open.mock.calls[0]![0])
  expect(link.pathname).toBe('support@vixo.example')
  expect(link.searchParams.get('subject')).toBe('Android App Feedback | Vixo')
  const body = link.searchParams.get('body')!
  expect(body).toMatch(/^Please tell us your feedback:\n\n\n=+\nThe information/)
  expect(body).toContain(`=\n\n Username: ${name}\nApp Version: 4.2.0 (512)\nDevice: Android 14 (SDK 34), Acme One`)
  expect(link.href).not.toContain('+')
  expect(trackEvent.mock.calls).toEqual([['Customer Support Contacted', { contact_method: 'email' }]])
})
