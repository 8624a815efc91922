import { int, type Kind, text } from '#core/values/index.ts'

/** A JSON document, kept as text. Whoever reads it names its model. */
export const document = Symbol('document')

/** Everything that the secured box holds, and in which form. */
export const storedKeys = {
  /** The signed-in customer. */
  user: document,
  /** The identifier that the marketplace gave to this app. */
  token: text,
  client_uuid: text,
  filter_params: document,
  favorite_filters_sort_type: text,
  push_notifications_token: text,
  push_notifications_screen_count: int,
  push_notifications_count: int,
  push_notifications_value_proposition_status: int,
  conversation_count: int,
  onboarding_status: int,
  /** The country chosen for a customer's phone, by the customer's id. */
  phone_number_country_code: document,
} as const satisfies Record<string, Kind<string> | Kind<number> | typeof document>

type StoredKeys = typeof storedKeys

export type StoredKey = keyof StoredKeys
export type DocumentKey = { [Key in StoredKey]: StoredKeys[Key] extends typeof document ? Key : never }[StoredKey]
export type PlainKey = Exclude<StoredKey, DocumentKey>
export type PlainValue<Key extends PlainKey> = StoredKeys[Key] extends Kind<infer Value> ? Value : never
