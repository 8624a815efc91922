import { Hono } from 'hono'
import { bodyOf, fieldsOf, refusal } from '../wire.ts'
import type { World } from '../world.ts'
import type { Card, PaymentMethod } from './customers.ts'
import { addMethod, makeDefault, methodOf } from './payment-methods.ts'

/** The last digits of a card that is stored, and whose bank then refuses every payment. */
const refusedCard = '0002'
/** The postal code that no card's address has. */
const unknownPostalCode = '00000'

const brands: [RegExp, string][] = [
  [/^3[47]/, 'AMEX'],
  [/^5/, 'MasterCard'],
  [/^6/, 'Discover'],
  [/^4/, 'Visa'],
]

const invalid = (field: string, message: string) => refusal(422, { errors: { [field]: [message] }, isValid: false })

/** The cards of a customer, typed into the app's form or into the card processor's. */
export function cards(world: World) {
  function check(expiration: string, postalCode: unknown) {
    if (postalCode === unknownPostalCode || !postalCode) throw invalid('postalCode', 'This ZIP code isn’t the card’s.')
    if (isOver(expiration, world.clock.now())) throw invalid('expiration', 'The card has expired.')
  }

  const formOf = ({ id, last4Digits, creditCardType, isPrimary, card }: PaymentMethod) => ({
    last4Digits,
    id,
    creditCardType,
    isPrimary,
    expiration: card!.expiration,
    isScanned: false,
    cvvCode: null,
    fullNumber: null,
    nameOnAccount: card!.nameOnAccount,
    eventSource: null,
    deviceId: null,
    token: null,
    name: null,
    address: card!.address,
  })

  return new Hono()
    .get('/api/users/:id/payment-methods/cards/:method', ({ req, json }) => {
      const method = methodOf(world.signedIn(req.raw, req.param('id')), req.param('method'))
      if (!method.card) throw refusal(404, { message: 'This is no card.' })
      return json({ creditCard: formOf(method), errors: null, isValid: true })
    })

    .put('/api/users/:id/payment-methods/cards/:method', async ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const method = methodOf(customer, req.param('method'))
      const { creditCard } = await bodyOf(req, { creditCard: 'object' })
      const sent = fieldsOf(creditCard, {
        expiration: 'string',
        nameOnAccount: 'string',
        deviceId: 'string?',
        cvvCode: 'string?',
        fullNumber: 'string',
        isPrimary: 'boolean?',
        address: 'object',
      })
      const address = addressOf(sent.address)
      check(sent.expiration, address.postalCode)
      if (!/^\d{3,4}$/.test(sent.cvvCode ?? '')) throw invalid('cvvCode', 'The security code is wrong.')
      method.card = { ...method.card!, expiration: sent.expiration, nameOnAccount: sent.nameOnAccount, address }
      method.expiredCard = false
      if (sent.isPrimary) makeDefault(customer, method)
      if (address.addressLine1 && address.city) customer.isAvsReqd = false
      return json({ creditCard: formOf(method), errors: null, isValid: true })
    })

    .post('/api/users/:id/payment-methods/cards', async ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const { creditCard } = await bodyOf(req, { creditCard: 'object' })
      const sent = fieldsOf(creditCard, { ...everyCard, fullNumber: 'string', cvvCode: 'string' })
      const address = addressOf(sent.address)
      check(sent.expiration, address.postalCode)
      addMethod(world, customer, {
        last4Digits: sent.fullNumber.slice(-4),
        creditCardType: brands.find(([start]) => start.test(sent.fullNumber))?.[1] ?? 'unknown',
        card: cardOf(sent.nameOnAccount, sent.expiration, address, sent.fullNumber),
      })
      return json({})
    })

    .post('/api/users/:id/payment-methods/checkout/cards', async ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const { creditCard } = await bodyOf(req, { creditCard: 'object' })
      const sent = fieldsOf(creditCard, { ...everyCard, token: 'string', checkoutComToken: 'object' })
      if (creditCard.fullNumber || creditCard.cvvCode) throw refusal(400, { message: 'A card’s number came along.' })
      const token = fieldsOf(sent.checkoutComToken, {
        token: 'string',
        scheme: 'string',
        expiry_month: 'number',
        expiry_year: 'number',
        last4: 'string',
      })
      if (token.token !== sent.token) throw refusal(400, { message: 'The tokens differ.' })
      const expiration = `${String(token.expiry_month).padStart(2, '0')}${String(token.expiry_year).slice(-2)}`
      const address = addressOf(sent.address)
      check(expiration, address.postalCode)
      addMethod(world, customer, {
        last4Digits: token.last4,
        creditCardType: token.scheme,
        card: cardOf(sent.nameOnAccount, expiration, address, token.last4),
      })
      return json({})
    })
}

const everyCard = {
  isPrimary: 'boolean',
  expiration: 'string',
  isScanned: 'boolean',
  nameOnAccount: 'string',
  eventSource: 'string',
  deviceId: 'string',
  address: 'object',
} as const

const cardOf = (nameOnAccount: string, expiration: string, address: Card['address'], number: string): Card => ({
  nameOnAccount,
  expiration,
  address,
  isRefused: number.endsWith(refusedCard),
})

const part = 'string?'
const addressOf = (sent: object): Card['address'] => {
  const { addressLine1, addressLine2, city, stateCode, postalCode, countryCode } = fieldsOf(sent, {
    addressLine1: part,
    addressLine2: part,
    city: part,
    stateCode: part,
    postalCode: part,
    countryCode: part,
  })
  return {
    addressLine1: addressLine1 ?? null,
    addressLine2: addressLine2 ?? null,
    city: city ?? null,
    stateCode: stateCode ?? null,
    postalCode: postalCode ?? null,
    countryCode: countryCode ?? null,
  }
}

/** Cards are good until the end of their last month. */
function isOver(expiration: string, now: number) {
  const [, month, year] = /^(0[1-9]|1[0-2])(\d\d)$/.exec(expiration) ?? []
  return !month || Date.UTC(2000 + Number(year), Number(month)) <= now
}
