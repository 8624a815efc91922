import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, NoConnectionError, path, RequestTimeoutError } from '#core/network/index.ts'
import { type PlatformName, platformAppType } from '#core/platform/index.ts'
import { kindOf, type Of, text, wrapped } from '#core/values/index.ts'
import type { ChatPayload } from '#data/chat-payload.ts'
import { ArrangedChat } from '#data/models/calls-and-arranged-chats.ts'
import {
  type ChatError,
  type ChatSession,
  ChatSessionRequest,
  ChatSessionResponse,
  CreateChatSessionRequest,
  CreateChatSessionResponse,
  PostPayAdditionalFundsInfo,
  PostPayExtension,
  PostPayExtensionEnvelope,
  UpdateChatSessionEnvelope,
} from '#data/models/chat-session.ts'

/** Why a chat doesn't start, or can't go on. */
export class ChatFailure extends Error {
  constructor(
    readonly reason: ChatError['variant'],
    options?: ErrorOptions,
  ) {
    super(`The chat failed: ${reason}`, options)
  }

  /** The marketplace has said why, whatever the status of its answer. */
  get isAnswer() {
    return Object.values(refusals).includes(this.reason)
  }
}

/** A reply, with the address that gave it for the session's log. */
interface Answer<T> {
  readonly value: T
  readonly address: string
}

/** Paid chats as the marketplace keeps them. */
export class ChatSessionRepository {
  constructor(
    private readonly api: ApiClient,
    private readonly platform: PlatformName,
  ) {}

  async createChatSession(userId: number, { listing, isPostPay, webtrackId }: ChatPayload) {
    const advisorId = listing.advisor?.id
    if (advisorId == null) throw new ChatFailure('unknownError')
    const request = new ChatSessionRequest({
      ...{ consumerId: userId, advisorId, isPostPay },
      listingId: listing.id,
      webtrack: webtrackId,
    })
    try {
      const body = CreateChatSessionRequest.write(request)
      return await this.#call('post', path`users/${userId}/chat/sessions`, body, CreateChatSessionResponse)
    } catch (cause) {
      throw new ChatFailure(reasonOf(cause), { cause })
    }
  }

  updateChatSession(userId: number, session: ChatSession) {
    return this.#call(
      'put',
      pathOf(userId, session.id),
      UpdateChatSessionEnvelope.write(session),
      UpdateChatSessionEnvelope,
    )
  }

  fetchChatSession(userId: number, sessionId: number): Promise<ChatSession> {
    return this.api.get(pathOf(userId, sessionId), ChatSessionResponse)
  }

  /** Asks for more time in a session that is paid later. `seconds` is the time that has run out. */
  requestPostPayExtension(userId: number, sessionId: number, amount: number, seconds: number) {
    const source = platformAppType(this.platform)
    const extension = new PostPayExtension({
      ...{ sessionId, amount },
      availableTimeSeconds: seconds,
      eventSource: source,
      postPayAdditionalFundsInfo: new PostPayAdditionalFundsInfo({ source, rechargeMethod: 'postPay' }),
    })
    const body = PostPayExtensionEnvelope.write(extension)
    return this.#call('post', `${pathOf(userId, sessionId)}/post-pay-extension`, body, PostPayExtensionEnvelope)
  }

  /** The request that the customer waited in line with has become this session. */
  markArrangedChatInProgress(arranged: ArrangedChat, { id }: ChatSession): Promise<ArrangedChat> {
    const change = arranged.with({ status: 'inProgress', chatId: id })
    return this.api.put(path`arranged-chats/${arranged.id}`, change, ArrangedChat, { isRepeatable: true })
  }

  async #call<T>(method: 'post' | 'put', to: string, body: unknown, reply: Of<T>): Promise<Answer<T>> {
    const response = await this.api[method](to, body)
    return { value: kindOf(reply).read(response.body), address: response.address }
  }
}

const pathOf = (userId: number, sessionId: number) => path`users/${userId}/chat/sessions/${sessionId}`

const refusals: Readonly<Record<string, ChatError['variant']>> = {
  ConsumerBlocked: 'blockedRequest',
  AdvisorUnavailable: 'advisorUnavailable',
  AddPostPayFundsFailed: 'addPostPayFundsFailed',
}

function reasonOf(error: unknown): ChatError['variant'] {
  if (error instanceof NoConnectionError || error instanceof RequestTimeoutError) return 'noConnectivity'
  const refusal = error instanceof ApiError && error.read(wrapped('Message', text))
  return (refusal && refusals[refusal]) || 'unknownError'
}

export const chatSessionRepository = new Token<ChatSessionRepository>('ChatSessionRepository')
