import type { Kind } from './kind.ts'
import { Refusal } from './refusal.ts'

/**
 * The members of an enumeration are plain texts, `'busy'`: code compares and switches over them without an import. The
 * enumeration itself is the kind that reads, writes and prints them.
 */
interface Enumeration<Name extends string, Values = Json> extends Kind<Name> {
  readonly members: readonly Name[]
  /** What a member carries: `PaymentType.of(type).label`. */
  of(member: Name): Values
  /** The first member that carries the value: `CallStatus.find('code', 3)`. */
  find(key: keyof Values, value: unknown): Name | undefined
  /** The same members, travelling as another of the values they carry: `RewardType.by('code')`. */
  by(key: keyof Values): Enumeration<Name, Values>
  /** Reads what no member stands for, since services add members over time, as the given one, or as null. */
  orElse<Other extends Name | null>(unknown: Other): Kind<Name | Other>
}

type Json = string | number

/**
 * Declares an enumeration by its members in order, and with them what JSON says where that isn't the name, or what else
 * they carry (then JSON says `json`, or the name).
 */
export function enumeration<const Name extends string>(label: string, members: readonly Name[]): Enumeration<Name>
export function enumeration<const Rows extends Readonly<Record<string, Json | object>>>(
  label: string,
  members: Rows,
): Enumeration<keyof Rows & string, Rows[keyof Rows]>
export function enumeration(
  label: string,
  given: readonly string[] | Readonly<Record<string, Json | object>>,
): unknown {
  const rows = Array.isArray(given) ? Object.fromEntries(given.map((name) => [name, name])) : given
  const jsonOf = (name: string) => {
    const row = (rows as Record<string, Json | { json?: Json }>)[name]!
    return typeof row === 'object' ? (row.json ?? name) : row
  }
  return travellingAs(label, rows as Record<string, object>, jsonOf)
}

function travellingAs(label: string, rows: Record<string, object>, jsonOf: (name: string) => unknown) {
  const members = Object.keys(rows)
  const find = (value: unknown) => members.find((name) => jsonOf(name) === value)
  const kind: Enumeration<string, object> = {
    members,
    of: (name) => rows[name]!,
    find: (key, value) => members.find((name) => rows[name]![key] === value),
    by: (key) => travellingAs(label, rows, (name) => rows[name]![key]),
    orElse: (unknown) =>
      ({ ...kind, read: (json: unknown) => (json == null ? kind.read(json) : (find(json) ?? unknown)) }) as never,
    read(json) {
      const member = find(json)
      if (member !== undefined) return member
      const supported = members.map(jsonOf).join(', ')
      throw new Refusal(
        json == null
          ? `A value must be provided. Supported values: ${supported}`
          : `\`${json}\` is not one of the supported values: ${supported}`,
      )
    },
    write: jsonOf,
    print: (name) => `${label}.${name}`,
  }
  return kind
}
