import type { Clock } from '#core/controller/index.ts'
import { type ConnectivityWatcher, firstPause, isRefusedWith, nextChance, nextPause } from '#core/network/index.ts'
import type { TimeToken } from '#core/realtime/index.ts'
import { RealTimeError } from '#core/realtime/real-time-error.ts'
import type { MessageState } from '#data/models/realtime.ts'

/** A line on its way. Its id stays the same however often it is sent. */
export interface Letter {
  readonly messageId: string
  readonly body: string
  readonly writtenAt: number
  hasArrived: boolean
  /** Called when the channel brings it back, so that the next one needn't wait for an answer that is lost. */
  stopWaiting?(timeToken: TimeToken): void
}

/** How far a line of the customer has come. */
export interface Progress {
  readonly messageId: string
  readonly state: MessageState
  readonly timeToken?: TimeToken
}

interface Surroundings {
  readonly clock: Clock
  readonly connectivity: Pick<ConnectivityWatcher, 'isOffline' | 'listenForNews'>
  publish(letter: Letter): Promise<TimeToken>
  /** Looks for a letter among what the channel has kept. */
  find(letter: Letter): Promise<TimeToken | undefined>
  /** Whether the chat is over. The channel may still take lines that nobody hears any more. */
  isOver(): Promise<boolean>
  tell(progress: Progress): void
}

/**
 * Sends the customer's lines in their order, one at a time. One that gets no answer is tried again while the chat runs, but
 * never put on the channel twice; one that is refused lets the next pass.
 */
export class Outbox {
  readonly #surroundings: Surroundings
  readonly #letters: Letter[] = []
  #work: Promise<void> = Promise.resolve()
  #isClosed = false
  /** The line in front has failed and is tried again, and all behind it wait for that. */
  #isStuck = false
  /** Something has failed since the chat was last known to go on. */
  #mayBeOver = false

  constructor(surroundings: Surroundings) {
    this.#surroundings = surroundings
  }

  send(messageId: string, body: string, writtenAt: number) {
    this.#letters.push({ messageId, body, writtenAt, hasArrived: false })
    if (this.#letters.length === 1) this.#work = this.#deliverAll()
    else if (this.#isStuck) this.#surroundings.tell({ messageId, state: 'fail' })
  }

  /** Comes once nothing is on its way any more. Where that is so already, there is nothing to wait for. */
  get rest(): Promise<void> | undefined {
    return this.#letters.length > 0 ? this.#work : undefined
  }

  /** The channel has brought a line back: it is there, whatever has become of the answer. */
  noteArrival(messageId: string, timeToken: TimeToken) {
    const letter = this.#letters.find((letter) => letter.messageId === messageId)
    if (!letter) return
    this.#arrive(letter, timeToken)
    letter.stopWaiting?.(timeToken)
  }

  /** What hasn't got through by now stays behind. */
  close() {
    this.#isClosed = true
    this.#tellFailure(this.#letters)
  }

  async #deliverAll() {
    for (let letter = this.#letters[0]; letter; letter = this.#letters[0]) {
      await this.#deliver(letter)
      this.#letters.shift()
    }
  }

  async #deliver(letter: Letter) {
    const { connectivity, publish, find, isOver } = this.#surroundings
    let mayBeThere = false
    this.#isStuck = false
    for (let pause = firstPause; !letter.hasArrived && !this.#isClosed; pause = nextPause(pause)) {
      try {
        if (connectivity.isOffline) throw new RealTimeError(null)
        this.#mayBeOver &&= await isOver()
        const known = mayBeThere ? await find(letter) : undefined
        if (letter.hasArrived) return
        if (this.#mayBeOver && !known) return this.close()
        mayBeThere = true
        const echo = new Promise<TimeToken>((resolve) => {
          letter.stopWaiting = resolve
        })
        return this.#arrive(letter, known ?? (await Promise.race([publish(letter), echo])))
      } catch (error) {
        this.#mayBeOver = true
        if (letter.hasArrived) return
        this.#isStuck = !isRefusal(error)
        this.#tellFailure(this.#isStuck ? this.#letters : [letter])
        if (!this.#isStuck) return
        await nextChance(this.#surroundings, pause)
      }
    }
  }

  #tellFailure(letters: readonly Letter[]) {
    for (const { messageId } of letters) this.#surroundings.tell({ messageId, state: 'fail' })
  }

  #arrive(letter: Letter, timeToken: TimeToken) {
    if (letter.hasArrived) return
    letter.hasArrived = true
    this.#surroundings.tell({ messageId: letter.messageId, state: 'received', timeToken })
  }
}

const isRefusal = (error: unknown) =>
  error instanceof RealTimeError && isRefusedWith(error.status ?? 0) && error.status !== 429
