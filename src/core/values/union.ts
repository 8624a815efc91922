import { enumeration } from './enumeration.ts'
import type { Kind } from './kind.ts'
import { readObject } from './kinds.ts'
import { type Fields, type Model, type RecordClass, record, type Values } from './record.ts'

type Variants = Readonly<Record<string, Fields>>
type Classes<V extends Variants> = { readonly [Name in keyof V]: RecordClass<V[Name], { readonly variant: Name }> }
type AnyOf<V extends Variants> = {
  [Name in keyof V]: Values<V[Name]> & Model<V[Name]> & { readonly variant: Name }
}[keyof V]

/**
 * One of several records, told apart by `variant`:
 *
 *     const CallError = union('CallError', { advisorUnavailable: {}, noConnectivity: { message: text } })
 *     type CallError = ValueOf<typeof CallError>
 *     new CallError.noConnectivity({ message })
 *
 * JSON names the variant in "runtimeType", its last key.
 */
export function union<const V extends Variants>(label: string, variants: V): Classes<V> & Kind<AnyOf<V>> {
  const classes = Object.fromEntries(
    Object.entries<Fields>(variants).map(([name, fields]) => {
      class Variant extends record(`${label}.${name}`, fields) {
        get variant() {
          return name
        }

        override toJson() {
          return { ...super.toJson(), runtimeType: name }
        }
      }
      return [name, Variant]
    }),
  )
  const variant = enumeration(label, Object.keys(variants))
  const kind: Kind<Model<Fields>> = {
    read: (json) => classes[variant.read(readObject(label, json).runtimeType)]!.fromJson(json),
    write: (value) => value.toJson(),
    print: String,
  }
  return { ...classes, ...kind } as never
}
