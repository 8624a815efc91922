/**
 * Models: one declaration gives the type, the JSON reader and writer, the text form, equality and copies.
 *
 *     class Advisor extends record('Advisor', {
 *       id: int,
 *       name: optional(text),
 *       salesPitch: key('salespitch', withDefault(text, '')),
 *       availability: optional(list(Availability)),
 *     }) {}
 *
 *     Advisor.fromJson(json) · new Advisor({ id: 3 }) · advisor.with({ name: null }) · advisor.equals(other)
 *     advisor.toJson() · String(advisor)
 *
 * Declare fields in the order of the JSON, which is also that of the text form. A model's class serves wherever a kind is
 * asked for. It may have getters, but no fields of its own, since models are frozen; one that holds itself needs the
 * kind named first: `const answers: Kind<readonly Answer[]> = list(model(() => Answer))`.
 *
 * Enumerations and unions have a value and a type of the same name:
 *
 *     export const Status = enumeration('Status', ['open', 'closed'])
 *     export type Status = ValueOf<typeof Status>
 *
 * Require what the services promise, also where nobody reads it: JSON that lacks a required field is refused as a whole.
 */
export { DateTime } from './date-time.ts'
export { enumeration } from './enumeration.ts'
export { equal, hash } from './equality.ts'
export { type Kind, kindOf, type Of, type ValueOf } from './kind.ts'
export {
  asText,
  big,
  flag,
  int,
  type JsonObject,
  json,
  list,
  map,
  masked,
  optional,
  real,
  set,
  text,
  withDefault,
  wrapped,
} from './kinds.ts'
export { key, model, record } from './record.ts'
