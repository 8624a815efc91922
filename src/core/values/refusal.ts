/** JSON that doesn't fit: where the value stands, what was expected there and what was found instead. */
export class Refusal extends TypeError {
  override readonly name = 'Refusal'

  constructor(
    readonly reason: string,
    readonly path = '',
    model = '',
  ) {
    super(path ? `${model}${path}: ${reason}` : reason)
  }

  /** The same failure, as seen from one step further out. */
  static at(step: string, error: unknown, model?: string) {
    const { reason, path } = error instanceof Refusal ? error : new Refusal(String(error))
    return new Refusal(reason, step + path, model)
  }
}

export function refuse(expected: string, found: unknown): never {
  throw new Refusal(`expected ${expected}, found ${describe(found)}`)
}

/** Only what kind of value it is: the message goes to logs, and the value may be a secret. */
function describe(found: unknown) {
  if (found === undefined) return 'nothing'
  if (found === null) return 'null'
  if (Array.isArray(found)) return 'a list'
  if (typeof found === 'number') return Number.isInteger(found) ? 'a whole number' : 'a fraction'
  return { string: 'text', boolean: 'a flag' }[typeof found as string] ?? 'an object'
}
