import { Hono } from 'hono'
import { bodyOf, fieldsOf, refusal } from '../wire.ts'
import type { World } from '../world.ts'
import type { Customer } from './customers.ts'
import { identifierHeader } from './visitors.ts'

/** An account as it travels. The password stays here. */
export const userOf = (customer: Customer) => ({
  id: customer.id,
  email: customer.email,
  birthDate: customer.birthDate,
  registeredAt: customer.registeredAt,
  username: customer.username,
  firstName: customer.firstName,
  lastName: customer.lastName,
  name: customer.name,
  password: null,
  phoneType: customer.phoneType,
  phoneNumber: customer.phoneNumber,
  timezone: customer.timezone,
  isAvsReqd: customer.isAvsReqd,
  isCvnReqd: customer.isCvnReqd,
  hasAddedFundsInPast: customer.payments.some(({ method }) => method),
  sendVixoEmail: customer.sendVixoEmail,
  uid: String(customer.id),
  pin: customer.pin,
  isAdvisor: false,
  firstBilledMinuteDate: customer.firstBilledMinuteDate,
  resultCode: null,
  resultMessage: null,
  isSocialLogin: customer.provider !== null,
  isApplePayEnabled: customer.isApplePayEnabled,
})

const editable = {
  email: 'string?',
  birthDate: 'string?',
  username: 'string?',
  firstName: 'string?',
  lastName: 'string?',
  name: 'string?',
  phoneType: 'string?',
  phoneNumber: 'string?',
  timezone: 'string?',
  sendVixoEmail: 'boolean?',
} as const

export const isPassword = (text: string) => text.length >= 8 && text.length <= 30

/** Registration, and reading and changing an account. */
export function accounts(world: World) {
  const answer = (customer: Customer) => ({ user: userOf(customer), errors: null, isValid: true })
  const invalid = (reason: string) =>
    refusal(422, { user: { resultCode: reason }, errors: { username: [reason] }, isValid: false })

  function checkEmail(email: string, owner?: Customer) {
    if (!/^\S+@\S+\.\S+$/.test(email)) throw invalid('FailedValidation')
    const other = world.customers.withEmail(email)
    if (!other || other === owner) return
    throw invalid(other.provider ? `AccountAlreadyRegisteredWith${other.provider}` : 'EmailAlreadyInUse')
  }

  function checkUserName(name: string, owner: Customer) {
    const isTaken = world.customers.all.some(
      (other) => other !== owner && other.username?.toLowerCase() === name.toLowerCase(),
    )
    if (isTaken) throw invalid('UsernameAlreadyInUse')
  }

  function checkPassword(password: string) {
    if (!isPassword(password)) throw invalid('FailedValidation')
  }

  return new Hono()
    .post('/api/users', async ({ req, json }) => {
      const { user } = await bodyOf(req, { user: 'object' })
      const { email, password } = fieldsOf(user, { email: 'string', password: 'string', registrationType: 'string' })
      checkEmail(email)
      checkPassword(password)
      const customer = world.customers.add({ email, password })
      return json(answer(customer), 200, { [identifierHeader]: world.visitors.welcome(customer.id) })
    })
    .get('/api/users/current', ({ req, json }) => json(answer(world.signedIn(req.raw))))
    .get('/api/users/:id', ({ req, json }) => json(answer(world.signedIn(req.raw, req.param('id')))))
    .put('/api/user/:id', async ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const sent = await bodyOf(req, { id: 'number', password: 'string?', pin: 'string?', ...editable })
      if (sent.email) checkEmail(sent.email, customer)
      if (sent.username) checkUserName(sent.username, customer)
      if (sent.password) checkPassword(sent.password)
      if (sent.pin && !/^\d{4}$/.test(sent.pin)) throw invalid('FailedValidation')
      for (const name of Object.keys(editable) as (keyof typeof editable)[])
        if (sent[name] !== undefined) Object.assign(customer, { [name]: sent[name] })
      // The app remembers neither of them, so it sends null for "as it was".
      if (sent.password) customer.password = sent.password
      if (sent.pin) customer.pin = sent.pin
      return json(userOf(customer))
    })
}
