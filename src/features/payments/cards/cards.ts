import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, path, RefusedError } from '#core/network/index.ts'
import type { PlatformName } from '#core/platform/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import {
  AddCardDetails,
  AddCardRequest,
  Address,
  type CardDetail,
  CardResponse,
  CardValidationResult,
  type CheckoutComToken,
  UpdateCardRequest,
} from '#data/models/cards.ts'
import type { DeviceRisk } from '../charging/device-risk.ts'
import type { MethodChanges } from '../methods/method-changes.ts'

/** The marketplace doesn't take a card as it was sent. */
export class CardRefusedError extends RefusedError {
  constructor(
    /** For each field its messages. */
    readonly errors: ReadonlyMap<string, readonly string[]>,
  ) {
    super('The card was refused.')
  }
}

/** A card as it was typed into the app's own form. */
export interface TypedCard {
  readonly fullNumber: string
  readonly cvvCode: string
  readonly expiration: string
  readonly nameOnAccount: string
  readonly postalCode: string
  readonly countryCode: string
}

type NewCard = Omit<ConstructorParameters<typeof AddCardDetails>[0], 'deviceId' | 'eventSource'>

/** The customer's cards. Numbers and security codes pass through here and stay nowhere. */
export class Cards {
  constructor(
    private readonly api: ApiClient,
    private readonly user: Pick<StoredUser, 'getStoredUserId'>,
    private readonly risk: Pick<DeviceRisk, 'fingerprint' | 'sessionId'>,
    private readonly changes: Pick<MethodChanges, 'add' | 'tellChange'>,
    private readonly platform: PlatformName,
  ) {}

  async fetchCard(id: number): Promise<CardDetail> {
    const userId = await this.user.getStoredUserId()
    return cardOf(this.api.get(path`users/${userId}/payment-methods/cards/${id}`, CardResponse))
  }

  /** Sends the whole card, as it then is. */
  async updateCard(id: number, card: CardDetail): Promise<CardDetail> {
    const [userId, deviceId] = await Promise.all([this.user.getStoredUserId(), this.risk.fingerprint()])
    const body = UpdateCardRequest.write(card.with({ deviceId, eventSource: this.#eventSource }))
    const address = path`users/${userId}/payment-methods/cards/${id}`
    const updated = await cardOf(this.api.put(address, body, CardResponse, { isRepeatable: true }))
    this.changes.tellChange()
    return updated
  }

  /** Answers as `MethodChanges.add` does. */
  addCard({ postalCode, countryCode, ...card }: TypedCard) {
    const address = new Address({ postalCode, countryCode })
    return this.#add('cards', card.fullNumber.slice(-4), async () => ({ ...card, address }))
  }

  /** The same for a card whose number only the card processor knows. */
  addTokenizedCard(checkoutComToken: CheckoutComToken) {
    const { token, name, billingAddress, last4 } = checkoutComToken
    const address = new Address({ postalCode: billingAddress.zip, countryCode: billingAddress.country })
    return this.#add('checkout/cards', last4, async () => ({
      nameOnAccount: name,
      address,
      token,
      checkoutComDeviceId: await this.risk.sessionId(),
      checkoutComToken,
    }))
  }

  async #add(kind: 'cards' | 'checkout/cards', last4: string, find: () => Promise<NewCard>) {
    const [userId, deviceId] = await Promise.all([this.user.getStoredUserId(), this.risk.fingerprint()])
    const details = new AddCardDetails({ ...(await find()), deviceId, eventSource: this.#eventSource })
    const address = `${path`users/${userId}/payment-methods`}/${kind}`
    return this.changes.add(last4, () => refusing(this.api.post(address, AddCardRequest.write(details))))
  }

  /** The marketplace knows cards from these two only. */
  get #eventSource() {
    return this.platform === 'android' ? 'AndroidApp' : 'IosApp'
  }
}

async function cardOf(call: Promise<CardResponse>) {
  const { creditCard, errors, isValid } = await refusing(call)
  if (errors?.size || isValid === false || !creditCard) throw new CardRefusedError(errors ?? new Map())
  return creditCard
}

async function refusing<T>(call: Promise<T>): Promise<T> {
  try {
    return await call
  } catch (error) {
    const errors = error instanceof ApiError ? error.read(CardValidationResult)?.errors : null
    throw errors ? new CardRefusedError(errors) : error
  }
}

export const cards = new Token<Cards>('Cards')
