import { beforeEach, expect, test, vi } from 'vitest'
import { accountAttentionController } from '#data/customer/account-attention-controller.ts'
import type { PhoneInputValue } from '#data/customer/phone-entry.ts'
import { phones } from '#data/customer/phones.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { PhoneNumber } from '#data/models/phones.ts'
import { DialogStack, wholeApp } from '#ui/dialogs/dialog-stack.ts'
import { registerSmsSettings } from './register.ts'
import { smsNotificationSettingsController } from './sms-notification-settings-controller.ts'

let market: ReturnType<typeof customerMarketplace>
const attention = { add: vi.fn() }

beforeEach(() => {
  market = customerMarketplace()
  attention.add.mockClear()
  market.services.lazySingleton(accountAttentionController, () => attention as never)
  market.services.load(registerSmsSettings)
})

async function open(phone?: Partial<PhoneNumber>) {
  await market.signIn()
  if (phone) await market.services.get(phones).savePrimaryPhone(new PhoneNumber(phone))
  const controller = market.services.get(smsNotificationSettingsController)
  await controller.handled({ type: 'load' })
  return controller
}
const value: PhoneInputValue = { number: '2025550111', countryCode: 'US', dialCode: '1', isValid: true }
const saved = () => market.services.get(phones).fetchPrimaryPhone()
const back = { type: 'finish', isBack: true } as const
const done = { type: 'finish', isBack: false } as const

test('"Done" switches them on for the number that is shown, "back" does not', async () => {
  const controller = await open()
  expect(controller.state.enabled).toBe(false)
  await controller.handled({ type: 'toggled', enabled: true })
  await controller.handled({ type: 'phoneChanged', value })
  await controller.handled(back)
  expect(controller.state.navigateBack?.take()).toBe(true)
  expect(await saved()).toMatchObject({ number: '2025550101', isSmsNotificationEnabled: false })

  await controller.handled(done)
  expect(await saved()).toMatchObject({ number: '2025550111', isSmsNotificationEnabled: true, phoneType: 4 })
  expect(attention.add).toHaveBeenCalledExactlyOnceWith({ type: 'phoneSaved', getsTexts: true })
})

test('switched off, the way back saves it, also for a phone from abroad; where it fails, the next one leads out', async () => {
  const abroad = { countryCode: '44', number: '2079460018', isSmsNotificationEnabled: true }
  const controller = await open(abroad)
  await controller.handled({ type: 'toggled', enabled: false })
  market.control.isOffline = true
  await controller.handled(back)
  expect(controller.state).toMatchObject({ enabled: true, isSaving: false })
  expect(controller.state.navigateBack).toBeUndefined()
  // Also where the page has been left meanwhile.
  expect(DialogStack.of(wholeApp).top).toBeDefined()

  market.control.isOffline = false
  await controller.handled({ type: 'toggled', enabled: false })
  await controller.handled(back)
  expect(controller.state.navigateBack?.take()).toBe(true)
  expect(await saved()).toMatchObject({ ...abroad, isSmsNotificationEnabled: false })
})

test('a refused number stays, with the reason', async () => {
  const controller = await open()
  await controller.handled({ type: 'toggled', enabled: true })
  await controller.handled({ type: 'phoneChanged', value: { ...value, number: '12' } })
  await controller.handled(done)
  expect(controller.state.navigateBack).toBeUndefined()
  expect(controller.state).toMatchObject({
    phone: { refusal: 'This phone number is not in service.', typed: { number: '12' } },
  })
})

test('until the phone is known the switch says nothing, and the page can be left', async () => {
  market.control.disturb('GET /api/users/*/phones', { answer: 500, times: 1 })
  const controller = await open()
  expect(controller.state).toMatchObject({ enabled: null, hasFailed: true })
  await controller.handled({ type: 'load' })
  expect(controller.state).toMatchObject({ enabled: false, hasFailed: false })
  await controller.handled(back)
  expect(controller.state.navigateBack?.take()).toBe(true)
})
