import type { Clock } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, isRefusal, NotFoundError, path, RefusedError } from '#core/network/index.ts'
import { within } from '#core/timing/index.ts'
import { record, text } from '#core/values/index.ts'
import type { PhoneInputValue } from '#data/customer/phone-entry.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import {
  AdvisorLock,
  AdvisorLockRequest,
  type ArrangedChat,
  ArrangedChatResponse,
  CallInitiationRequest,
  CallResponse,
} from '#data/models/calls-and-arranged-chats.ts'
import { fullNumber } from '#data/phone-numbers.ts'
import { digitsOf } from '#ui/fields/text-format.ts'

/** "callInDoubt": nobody knows whether the phone will ring. */
export type CallOutcome = 'callPlaced' | 'callInDoubt' | 'advisorTaken'

class Refusal extends record('Refusal', { message: text }) {}

/** The marketplace doesn't ring. Its message is for the customer, such as that their phone rings already. */
export class CallRefusedError extends RefusedError {}

/** In ms. An answer that takes longer may be lost, and the phone rings by then. */
const patience = 10_000

/** What stands between a customer and an advisor who is free: the advisor's lock, and the call-back. */
export class CallRepository {
  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
    private readonly clock: Clock,
  ) {}

  /** Keeps the advisor free for this customer, for a call too. Answers whether they still were. */
  async lockAdvisorForChat(advisorId: number): Promise<boolean> {
    const consumerId = await this.user.getStoredUserId()
    const request = new AdvisorLockRequest({ consumerId, listingId: advisorId })
    try {
      // Who opens the page again asks for the same advisor again: it does no harm.
      await this.api.post(path`advisors/${advisorId}/lock`, request, AdvisorLock, { isRepeatable: true })
      return true
    } catch (error) {
      if (error instanceof ApiError && error.code === 409) return false
      throw error
    }
  }

  /** Null if the customer has no such request. The id may come from a link: only its digits count. */
  async fetchArrangedChat(arrangedId: string): Promise<ArrangedChat | null> {
    const id = digitsOf(arrangedId)
    if (!id) return null
    try {
      return await this.api.get(path`arranged-chats/${id}`, ArrangedChatResponse)
    } catch (error) {
      if (error instanceof NotFoundError) return null
      throw error
    }
  }

  /**
   * Has the marketplace ring the customer and the advisor. Where the answer got lost, the phone may ring all the same: so
   * nobody but the customer may try again.
   */
  async placeCall(listingId: number, phone: PhoneInputValue, webTrackId: number): Promise<CallOutcome> {
    const phoneCountryCode = digitsOf(phone.dialCode)
    const request = { serviceId: listingId, phoneNumber: fullNumber(phone), phoneCountryCode, webTrackId }
    try {
      const call = this.api.post('Call', new CallInitiationRequest(request), CallResponse)
      const answer = await within(patience, call, this.clock)
      if (!answer) return 'callInDoubt'
      const { message } = answer
      if (message.trim().toLowerCase() !== 'success') throw new CallRefusedError(message)
      return 'callPlaced'
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      const reason = error.read(Refusal)?.message
      if (reason?.includes(advisorTaken)) return 'advisorTaken'
      if (!isRefusal(error)) return 'callInDoubt'
      throw reason ? new CallRefusedError(reason, { cause: error }) : error
    }
  }
}

const advisorTaken = 'Sorry, that advisor is not available'

export const callRepository = new Token<CallRepository>('CallRepository')
