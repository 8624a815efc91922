interface Message {
  token: bigint
  payload: unknown
  sender: string
  meta: unknown
}

/** A mark on a message, such as "read". */
interface Action {
  token: bigint
  messageToken: bigint
  type: string
  value: string
  sender: string
}

/** The messages that the service keeps, and the actions attached to them, oldest first. */
export class History {
  readonly #messages = new Map<string, Message[]>()
  readonly #actions = new Map<string, Action[]>()

  addMessage(channel: string, message: Message) {
    const messages = this.#messages.get(channel) ?? []
    this.#messages.set(channel, messages)
    messages.push(message)
  }

  /** False when the same user has marked the message like this before. */
  addAction(channel: string, action: Action): boolean {
    const actions = this.#actions.get(channel) ?? []
    const isSame = (other: Action) =>
      (['messageToken', 'sender', 'type', 'value'] as const).every((key) => other[key] === action[key])
    if (actions.some(isSame)) return false
    this.#actions.set(channel, [...actions, action])
    return true
  }

  /** The newest messages before `start` and not before `end`; either may be missing. */
  messages(channel: string, { start, end, max }: { start?: bigint; end?: bigint; max: number }) {
    return (this.#messages.get(channel) ?? [])
      .filter(({ token }) => (start === undefined || token < start) && (end === undefined || token >= end))
      .slice(-max)
      .map((message) => ({ ...message, actions: this.#actionsOf(channel, message.token) }))
  }

  /** By type, then by value. */
  #actionsOf(channel: string, messageToken: bigint) {
    const grouped: Record<string, Record<string, { uuid: string; actionTimetoken: string }[]>> = {}
    for (const { messageToken: token, type, value, sender, ...action } of this.#actions.get(channel) ?? []) {
      if (token !== messageToken) continue
      grouped[type] ??= {}
      grouped[type][value] ??= []
      grouped[type][value].push({ uuid: sender, actionTimetoken: String(action.token) })
    }
    return grouped
  }
}
