import { Hono } from 'hono'
import type { IdentityProvider } from '../services/identity-provider.ts'
import { fieldsOf, jsonOf, refusal } from '../wire.ts'
import type { Customer } from './customers.ts'
import type { Ledger } from './ledger.ts'
import { signatureCheck } from './signature.ts'
import { identifierHeader } from './visitors.ts'

interface SignedIn {
  customer: Customer
  reply: object
}

const triesAllowed = 5
export const lockTime = 10 * 60_000

/** How a sign-in ends, as `resultCode` tells it. */
const result = {
  success: 0,
  wrongCredentials: 1,
  tooManyAttempts: 2,
  missingEntry: 7,
  passwordMissing: 8,
  signInByEmail: 9,
  emailOfAnotherKind: 12,
  googleAccount: 13,
  appleAccount: 14,
}

/** "login" by e-mail, by phone and PIN, and with an identity provider's token; "logout". */
export function signIn(ledger: Ledger, identityProvider: IdentityProvider) {
  const { world } = ledger
  const checkSignature = signatureCheck(world)

  const refuse = (resultCode: number, customer?: Customer) =>
    refusal(401, {
      resultCode,
      username: customer?.username ?? null,
      displayMessage: 'This sign-in was refused.',
      isSocialLogin: Boolean(customer?.provider),
      signUpType: customer?.provider ?? null,
    })

  /** Counts wrong tries, and refuses even right ones while the account is locked. */
  function checkSecret(customer: Customer, isRight: boolean) {
    const now = world.clock.now()
    if (customer.lockedUntil > now) throw refuse(result.tooManyAttempts)
    if (isRight) {
      customer.wrongTries = 0
      return
    }
    if (++customer.wrongTries === triesAllowed) {
      customer.wrongTries = 0
      customer.lockedUntil = now + lockTime
    }
    throw refuse(result.wrongCredentials)
  }

  function byEmail(userNameEmail: string, password: string): SignedIn {
    const customer =
      world.customers.withEmail(userNameEmail) ??
      world.customers.all.find(({ username }) => username?.toLowerCase() === userNameEmail.toLowerCase())
    if (!customer) throw refuse(result.wrongCredentials)
    if (customer.provider === 'Google') throw refuse(result.googleAccount, customer)
    if (customer.provider === 'Apple') throw refuse(result.appleAccount, customer)
    checkSecret(customer, customer.password === password)
    return { customer, reply: { isNewUser: false, signUpType: null } }
  }

  function byPhone(phoneNumber: string, pin: string): SignedIn {
    const customer = world.customers.all.find(({ phones }) =>
      phones.some((phone) => phone.countryCode + phone.number === phoneNumber),
    )
    if (!customer) throw refuse(result.wrongCredentials)
    if (!customer.pin) throw refuse(result.signInByEmail)
    checkSecret(customer, customer.pin === pin)
    return { customer, reply: { resultCode: customer.password ? result.success : result.passwordMissing } }
  }

  async function byIdToken(token: string): Promise<SignedIn> {
    const { email, provider } = await identityProvider.verify(token).catch(() => {
      throw refusal(401, { message: 'The token is not valid.' })
    })
    const known = world.customers.withEmail(email)
    if (known && known.provider !== provider) throw refuse(result.emailOfAnotherKind, known)
    return {
      customer: known ?? world.customers.add({ email, provider }),
      reply: { isNewUser: !known, signUpType: provider },
    }
  }

  return new Hono()
    .post('/api/login', async ({ req, json }) => {
      const text = await req.text()
      const body = fieldsOf(jsonOf(text), {
        userNameEmail: 'string?',
        password: 'string?',
        phoneNumber: 'string?',
        pin: 'string?',
      })
      const token = /^Bearer (.+)$/.exec(req.header('authorization') ?? '')?.[1]
      let signedIn: SignedIn
      if (token) signedIn = await byIdToken(token)
      else if (body.userNameEmail && body.password) {
        checkSignature(req.raw, text)
        signedIn = byEmail(body.userNameEmail, body.password)
      } else if (body.phoneNumber && body.pin) {
        checkSignature(req.raw, text)
        signedIn = byPhone(body.phoneNumber, body.pin)
      } else throw refuse(result.missingEntry)

      const { customer, reply } = signedIn
      return json({ userid: customer.id, ...reply }, 200, { [identifierHeader]: world.visitors.welcome(customer.id) })
    })
    .post('/api/logout', ({ req, json }) => {
      const customer = world.customerOf(req.raw)
      if (customer) ledger.signOut(customer)
      world.visitors.forget(req.raw)
      return json({})
    })
}
