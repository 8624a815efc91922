import { format } from 'date-fns'
import { type Clock, systemClock } from '#core/controller/index.ts'
import type { LogWriter } from '#core/network/index.ts'
import { ChatSession } from '#data/models/chat-session.ts'

interface Entry {
  readonly timestamp: string
  readonly message: string
}

interface Options {
  /** Leaves the line to the record that is sent at the end. */
  readonly isQuiet?: boolean
}

/**
 * What happened in a session, for the marketplace's support: each step as a line at once, and the whole record at the end.
 * Nothing that the two say to each other gets in here.
 */
export class ChatSessionLog {
  /** The session's id, once there is one. */
  tag = ''
  #logs: Entry[] = []

  constructor(
    private readonly writer: Pick<LogWriter, 'logInformation'>,
    private readonly clock: Clock = systemClock,
  ) {}

  logLifecycleEvent(text: string, options?: Options) {
    this.#append(`LifeCycle Logger, ${text}`, options)
  }

  logTimerEvent(text: string) {
    this.#append(`CLIENT, Timer, ${text}`)
  }

  logRealtimeEvent(name: string, action: string, payload: unknown = {}, options?: Options) {
    this.#append(
      `PUBNUB, ${name}, ${action}: ${typeof payload === 'string' ? payload : JSON.stringify(payload)}`,
      options,
    )
  }

  logRestResponse(address: string, value: unknown) {
    this.#append(`REST_API, Response,  ${address}, 200, ${JSON.stringify(summaryOf(value))}`)
  }

  flushSessionLog() {
    this.writer.logInformation(JSON.stringify({ tag: this.tag, logs: this.#logs }))
    this.#logs = []
  }

  #append(message: string, { isQuiet }: Options = {}) {
    this.#logs.push({ timestamp: format(this.clock.now(), 'EEE, d MMM yyyy HH:mm:ss.SSSS'), message })
    if (!isQuiet) this.writer.logInformation(message)
  }
}

/** A session's keys are nobody's business. */
function summaryOf(value: unknown) {
  if (!(value instanceof ChatSession)) return value
  const { advisorId, consumerId, isPostPay, status, id } = value
  return { advisorId, consumerId, isPostPay, status, id }
}
