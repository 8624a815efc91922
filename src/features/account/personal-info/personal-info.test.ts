import { beforeEach, expect, test, vi } from 'vitest'
import { DateTime } from '#core/values/index.ts'
import { accountAttentionController } from '#data/customer/account-attention-controller.ts'
import type { PhoneInputValue } from '#data/customer/phone-entry.ts'
import { phones } from '#data/customer/phones.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { userAccounts } from '#data/customer/user-accounts.ts'
import { PhoneNumber } from '#data/models/phones.ts'
import { DialogStack, wholeApp } from '#ui/dialogs/dialog-stack.ts'
import { pinProblem, userNameProblem } from './personal-data.ts'
import { registerPersonalInfo } from './register.ts'
import { canSave, type UpdateAccountController, updateAccountController } from './update-account-controller.ts'

let market: ReturnType<typeof customerMarketplace>
const attention = { add: vi.fn() }

beforeEach(() => {
  market = customerMarketplace()
  market.services.lazySingleton(accountAttentionController, () => attention as never)
  market.services.load(registerPersonalInfo)
})

async function open(email?: string) {
  await market.signIn(email)
  const controller = market.services.get(updateAccountController)
  await controller.handled({ type: 'load' })
  return controller
}
/** What the field reports by itself as soon as it knows the phone, and then what is typed. */
const typed = (number: string, given: Partial<PhoneInputValue> = {}) =>
  ({ type: 'phoneChanged', value: { number, countryCode: 'US', dialCode: '1', isValid: true, ...given } }) as const
const type = (
  controller: UpdateAccountController,
  field: 'userName' | 'firstName' | 'lastName' | 'pin',
  text: string,
) => controller.handled({ type: 'textChanged', field, text })
const account = async () => {
  const user = market.services.get(storedUser)
  return market.services.get(userAccounts).refreshCurrentUser(await user.getStoredUserId())
}
const phone = () => market.services.get(phones).fetchPrimaryPhone()

test('each part is changed alone, and text messages stay as they were', async () => {
  await market.signIn()
  const on = { countryCode: '1', number: '2025550101', isSmsNotificationEnabled: true }
  await market.services.get(phones).savePrimaryPhone(new PhoneNumber(on))
  const controller = await open()
  await controller.handled(typed('2025550101'))
  expect(canSave(controller.state)).toBe(false)

  const before = await account()
  await type(controller, 'lastName', 'Summer ')
  await controller.handled({ type: 'save' })
  expect(controller.state.saved?.take()).toBe(true)
  expect(await account()).toEqual(before.with({ lastName: 'Summer' }))
  expect(await phone()).toMatchObject(on)
  expect(market.services.get(storedUser).state).toMatchObject({ lastName: 'Summer', pin: null })

  await controller.handled(typed('2025550111'))
  await controller.handled({ type: 'save' })
  expect(await phone()).toMatchObject({ ...on, number: '2025550111' })
  await controller.handled(typed('2079460018', { countryCode: 'GB', dialCode: '44' }))
  await controller.handled({ type: 'save' })
  expect(await phone()).toMatchObject({ countryCode: '44', isSmsNotificationEnabled: false })
})

test('whoever came without names, phone and PIN can add a birth date', async () => {
  const controller = await open('greta@example.com')
  await controller.handled(typed(''))
  expect(canSave(controller.state)).toBe(false)
  await controller.handled({ type: 'birthDatePicked', date: DateTime.fromJson('1990-03-07') })
  await controller.handled({ type: 'save' })
  expect(controller.state.saved?.take()).toBe(true)
  expect(await account()).toMatchObject({ birthDate: '1990-03-07T00:00:00', username: null, pin: null })
  expect(market.services.get(storedUser).state).toMatchObject({ isSocialLogin: true })
})

test.each([
  ['jane doe 2', 'clara', null],
  ['', 'clara', 'Username cannot be empty'],
  ['jane_doe', 'clara', 'Invalid User name'],
  ['customer@example.com', 'customer@example.com', null],
  ['', '', null],
])('the name "%s" in place of "%s": %s', (text, before, problem) => {
  expect(userNameProblem(text, before)).toBe(problem)
})

test.each([
  ['123', '', 'Must be 4 digits'],
  ['', '2468', 'Must be 4 digits'],
  ['1357', '2468', null],
  ['', '', null],
])('the PIN "%s" in place of "%s": %s', (pin, before, problem) => {
  expect(pinProblem(pin, before)).toBe(problem)
})

test('a taken name is the only thing left to do after a new phone was saved', async () => {
  const controller = await open('olivia@example.com')
  await controller.handled(typed('2025550177'))
  await type(controller, 'userName', 'Clara')
  await controller.handled({ type: 'save' })
  expect(controller.state).toMatchObject({ isNameTaken: true, isSaving: false })
  expect(controller.state.saved).toBeUndefined()

  market.control.disturb('POST /api/users/*/phones', { answer: 500 })
  await type(controller, 'userName', 'Olive')
  expect(controller.state.isNameTaken).toBe(false)
  await controller.handled({ type: 'save' })
  expect(controller.state.saved?.take()).toBe(true)
  expect(await account()).toMatchObject({ username: 'Olive', phoneNumber: '2025550177' })
})

test('the account learns a new phone also where the page is left while that is being saved', async () => {
  const controller = await open()
  await controller.handled(typed('2025550177'))
  const saving = controller.handled({ type: 'save' })
  controller.close()
  await saving
  expect(await account()).toMatchObject({ phoneNumber: '2025550177' })
})

test('a refused phone says why, and any other failure says nothing about the name', async () => {
  const controller = await open()
  const body = { errors: { number: ['Try again later.'] }, isValid: false }
  market.control.disturb('POST /api/users/*/phones', { answer: 422, body, times: 1 })
  await controller.handled(typed('2025550111'))
  await controller.handled({ type: 'save' })
  expect(controller.state.phone.refusal).toBe('Try again later.')
  await controller.handled({ type: 'save' })
  expect(controller.state.saved?.take()).toBe(true)

  await type(controller, 'userName', 'Clarissa')
  market.control.isOffline = true
  await controller.handled({ type: 'save' })
  // Also where the page has been left meanwhile.
  expect(DialogStack.of(wholeApp).top).toBeDefined()
  expect(controller.state).toMatchObject({ isNameTaken: false, isSaving: false, wanted: { userName: 'Clarissa' } })
  expect(canSave(controller.state)).toBe(true)
})

test('a phone that couldn’t be read is asked for again, and what was typed meanwhile stays', async () => {
  market.control.disturb('GET /api/users/*/phones', { answer: 500, times: 1 })
  const controller = await open()
  expect(controller.state).toMatchObject({ step: 'ready', phone: {} })
  await type(controller, 'firstName', 'Clara Maria')
  await controller.handled({ type: 'loadPhone' })
  expect(controller.state).toMatchObject({
    phone: { onFile: { number: '2025550101' } },
    wanted: { firstName: 'Clara Maria' },
  })
})
