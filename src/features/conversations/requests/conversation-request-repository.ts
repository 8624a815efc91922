import { type Clock, Listeners } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { ApiError, type GraphqlClient, InvalidReplyError } from '#core/network/index.ts'
import { Once } from '#core/network/once.ts'
import { json, kindOf, type Of } from '#core/values/index.ts'
import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import {
  ArrangeConversationResponse,
  ArrangeConversationsGraphQlResponse,
  MakeAdvisorConversationRequest,
  type Node,
  WaitlistQueryResponse,
} from '#data/models/conversation-requests.ts'
import {
  arrangedConversations,
  cancelRequest,
  extendWaitTime,
  makeConversationRequest,
  waitListInformation,
} from './documents.ts'

/** The marketplace says no, in its own words. It does so with a reply that counts as a success elsewhere. */
export class RefusedRequestError extends ApiError {
  override readonly name = 'RefusedRequestError'

  constructor(message: string) {
    super(422, message)
  }
}

/** The customer's place in an advisor's line. */
export interface ArrangedConversation {
  readonly id: number
  readonly listingId: number
  readonly advisorName: string
  readonly advisorImageUrl: string | null
  readonly isCall: boolean
  /** In dollars a minute. */
  readonly rate: number | null
  readonly queuePosition: number
  /** In milliseconds. */
  readonly expiresIn: number
  /** The advisor waits for the customer now. */
  readonly isReady: boolean
}

const again = { isRepeatable: true }

/** Places in advisors' lines. What the marketplace refuses fails, like everything else that didn't happen. */
export class ConversationRequestRepository {
  readonly #places: Once<number>
  readonly #changes = new Listeners()
  /** Hears when the customer has got a place. Whoever has asked for their places before doesn't know of it. */
  readonly listen = this.#changes.listen

  constructor(
    private readonly graphql: GraphqlClient,
    private readonly clock: Clock,
  ) {
    this.#places = new Once(clock)
  }

  /** Answers with the customer's place in the line. */
  async requestAdvisorConversation(listingId: number, kind: ConversationType): Promise<number> {
    const place = await this.#places.make(`${kind} ${listingId}`, {
      send: async () => {
        const request = new MakeAdvisorConversationRequest({ listingId, forConversationType: kind })
        const variables = { conversationRequest: request.toJson() }
        const reply = await this.#run(makeConversationRequest, variables, ArrangeConversationResponse)
        if (!reply.requestAdvisorConversation) throw new InvalidReplyError(200, 'The reply holds no request.')
        return reply.requestAdvisorConversation.queuePosition ?? 0
      },
      find: async () => {
        const places = await this.fetchArrangedConversations()
        return places.find((place) => place.listingId === listingId && place.isCall === (kind === 'call'))
          ?.queuePosition
      },
    })
    this.#changes.tell()
    return place
  }

  fetchWaitListInformation(listingId: number): Promise<WaitlistQueryResponse> {
    return this.#run(waitListInformation, { listingToWaitFor: listingId }, WaitlistQueryResponse)
  }

  async fetchArrangedConversations(): Promise<readonly ArrangedConversation[]> {
    const { currentUser } = await this.#run(arrangedConversations, {}, ArrangeConversationsGraphQlResponse)
    const edges = currentUser?.advisorConversationRequests?.edges ?? []
    const known = edges.flatMap(({ node }) => (node && this.#toArrangedConversation(node)) ?? [])
    return known.filter(({ expiresIn, isReady }) => expiresIn >= (isReady ? 1 : 60_000))
  }

  /** One that is gone counts, whatever the answer says, or where it got lost. */
  async cancelConversationRequest(requestId: number) {
    const isGone = async () => (await this.fetchArrangedConversations()).every(({ id }) => id !== requestId)
    try {
      await this.#run(cancelRequest, { requestId: String(requestId) }, json, again)
    } catch (error) {
      if (!(await isGone().catch(() => false))) throw error
    }
  }

  /** Lets the request end so many hours from now. */
  async extendConversationRequest(requestId: number, hours: number) {
    await this.#run(extendWaitTime, { requestId: String(requestId), extendBy: `PT${hours}H` }, json, again)
  }

  async #run<Reply>(
    document: string,
    variables: Readonly<Record<string, unknown>>,
    reply: Of<Reply>,
    options?: typeof again,
  ): Promise<Reply> {
    const { data, errors } = await this.graphql.run(document, variables, options)
    if (errors[0]) throw new RefusedRequestError(errors[0].message)
    try {
      return kindOf(reply).read(data)
    } catch (cause) {
      throw new InvalidReplyError(200, (cause as Error).message, { cause })
    }
  }

  /** Nothing for a request that doesn't say which one it is. */
  #toArrangedConversation({ id, onListing, expiresAt, queuePosition, forConversationType, status }: Node) {
    if (!/^\d+$/.test(id ?? '') || !/^\d+$/.test(onListing?.id ?? '')) return undefined
    return {
      id: Number(id),
      listingId: Number(onListing!.id),
      advisorName: onListing!.advisor?.userName ?? '',
      advisorImageUrl: onListing!.picture?.defaultImage?.uri ?? null,
      isCall: forConversationType === 'call',
      rate: onListing!.pricePerMinute?.amount ?? null,
      queuePosition: queuePosition ?? 0,
      expiresIn: (Date.parse(expiresAt ?? '') || 0) - this.clock.now(),
      isReady: status?.toLowerCase() === 'servicing',
    }
  }
}

export const conversationRequestRepository = new Token<ConversationRequestRepository>('ConversationRequestRepository')
