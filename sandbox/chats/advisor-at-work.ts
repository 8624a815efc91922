/*
 * Plays the advisor's side of one chat on timers from the clock. `hearRequest` declines, stays
 * silent or leads to `#begin`, which accepts, takes a seat in the chat's channel and greets. From
 * then on `hear` marks lines as received and read, and `#answer` types and replies. Without a seat
 * nothing is said, and all timers go through `#plan` so that `leave` can cancel those still open.
 */
import { randomUUID } from 'node:crypto'
import type { Clock } from '../clock.ts'
import { Dice } from '../dice.ts'
import type { RealTime } from '../realtime/index.ts'
import { conversationist, greetingOf } from './answers.ts'
import type { Manner } from './manners.ts'
import type { RunningChat } from './running-chat.ts'

const seconds = 1000
/** An advisor who accepts late does so in the last second of the customer's wait. */
const lastSecond = 89 * seconds

/** An advisor in one chat: takes it or not, reads, types, answers, and sometimes leaves. */
export class AdvisorAtWork {
  readonly clientId: string
  readonly #dice: Dice
  readonly #answerTo: (line: string) => string | undefined
  #seat?: ReturnType<RealTime['join']>
  #plans = new Set<() => void>()
  #cancelAnswer = () => {}
  #cancelSilence = () => {}

  constructor(
    private readonly chat: RunningChat,
    private readonly manner: Manner,
    private readonly clock: Clock,
    private readonly realTime: RealTime,
  ) {
    const { advisor, id } = chat.session
    this.clientId = `advisor-${advisor.id}`
    this.#dice = new Dice(`${advisor.name} ${id}`)
    this.#answerTo = conversationist(advisor, this.#dice)
  }

  hearRequest() {
    const { chat, manner } = this
    if (manner.request.value === 'never answers') return
    if (manner.request.value === 'declines') return this.#after(3 * seconds, () => chat.decline())
    this.#after(manner.request.value === 'accepts late' ? lastSecond : 3 * seconds, () => this.#begin())
  }

  hear(line: string, token: bigint) {
    // Read once per line: a manner chosen while the advisor is about to read counts from the next
    // line on.
    const manner = this.manner.talk.value
    if (!this.#seat || manner === 'falls silent') return
    // The customer has written, so the reminder planned after the last answer is no longer due.
    this.#cancelSilence()
    this.#seat.mark(token, 'receipt', 'received')
    this.#after(this.#dice.between(1, 2) * seconds, () => {
      this.#seat?.mark(token, 'receipt', 'read')
      if (manner === 'only reads' || manner === 'types without end') return
      this.#answer(this.#answerTo(line))
    })
  }

  leave() {
    for (const cancel of this.#plans) cancel()
    this.#seat?.leave()
    this.#seat = undefined
    // The manner belongs to the advisor and outlives this chat. Without the reset, the panel would
    // go on acting on a chat that is over.
    this.manner.doNow = () => {}
  }

  #begin() {
    const { chat, manner } = this
    const { customer, advisor } = chat.session
    // The request may have ended during the wait, which lasts 89 seconds for a late acceptance.
    if (chat.status !== 'Requested') return
    chat.accept()
    const state = { clientType: 'advisorSession', username: advisor.name }
    this.#seat = this.realTime.join(chat.channelNames.chatChannel, this.clientId, state)
    this.#say(greetingOf(customer.name, advisor))
    manner.doNow = (what) => this.#act(what)
    // These manners are looked at once, at the start; choosing one later starts none of these
    // timers. One that ends says goodbye after 60 seconds and closes the chat at 62.
    if (manner.talk.value === 'types without end') this.#typeOn(true)
    if (manner.talk.value === 'loses the network') this.#after(20 * seconds, () => this.#seat?.vanish())
    if (manner.talk.value === 'leaves') this.#after(20 * seconds, () => this.#seat?.leave())
    if (manner.talk.value === 'ends') this.#after(60 * seconds, () => this.#sayGoodbye())
  }

  #act(what: string) {
    if (what === 'says something') this.#say(this.#answerTo('something') ?? 'I’m here.')
    if (what === 'types') this.#type('composing')
    if (what === 'leaves') this.#seat?.leave()
    if (what === 'ends') this.chat.endByAdvisor()
  }

  /** Types as long as the answer takes. A customer who writes on meanwhile gets one answer to it all. */
  #answer(text: string | undefined) {
    if (!text) return
    // Drops the reply still being typed. Its text has already been taken from the stock of
    // answers, so that one is used up unsaid.
    this.#cancelAnswer()
    this.#type('composing')
    // 120 characters take 2 + 3 = 5 seconds; from 160 on it stays at 6.
    const time = Math.min(2 + text.length / 40, 6) * seconds
    this.#cancelAnswer = this.#plan(time, () => {
      this.#say(text)
      this.#cancelSilence = this.#plan(40 * seconds, () => this.#say('Take your time.'))
    })
  }

  #sayGoodbye() {
    this.#say('I have to go now. Thank you for talking with me, and take care!')
    this.#after(2 * seconds, () => this.chat.endByAdvisor())
  }

  #typeOn(isTyping: boolean) {
    this.#type(isTyping ? 'composing' : 'paused')
    // Plans its own opposite every 8 seconds, until `leave` cancels the open timer.
    this.#after(8 * seconds, () => this.#typeOn(!isTyping))
  }

  #type(state: 'composing' | 'paused') {
    this.#seat?.say(this.#letter('state', state), { isKept: false })
  }

  #say(text: string) {
    this.#seat?.say(this.#letter('chat', text))
  }

  #letter(type: 'chat' | 'state', text: string) {
    const { customer, advisor } = this.chat.session
    return {
      timeToken: null,
      Body: text,
      Timestamp: this.clock.now(),
      SentTimestamp: 0,
      From: advisor.name,
      To: customer.username ?? customer.name,
      Type: type,
      action: null,
      FromUserId: advisor.id,
      MessageId: randomUUID(),
      runtimeType: 'message',
    }
  }

  #after(ms: number, run: () => void) {
    this.#plan(ms, run)
  }

  #plan(ms: number, run: () => void) {
    // The callback uses `cancel`, which has no value until `after` returns, so the clock must not
    // run it at once.
    const cancel = this.clock.after(ms, () => {
      this.#plans.delete(cancel)
      run()
    })
    this.#plans.add(cancel)
    return cancel
  }
}
