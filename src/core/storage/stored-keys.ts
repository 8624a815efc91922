import { flag, int, type Kind, text } from '#core/values/index.ts'

/** A document, kept as JSON text. Whoever reads it names its model. */
export const jsonText = Symbol('JSON text')

/** What belongs to the customer who is signed in. It goes with them. */
const ofCustomer = {
  user: jsonText,
  /** The identifier that the marketplace gave to this app. */
  token: text,
  /** The marketplace knows a customer. Where none is stored, they were still on their way in. */
  is_customer_known: flag,
  filter_params: jsonText,
  favorite_filters_sort_type: text,
  /** The offers that pages begin with. */
  last_offers: jsonText,
  /** What home begins with. */
  last_home: jsonText,
} as const

/** Everything that the secured box holds, and in which form. */
export const storedKeys = {
  ...ofCustomer,
  /** A customer has gone, and outside services still have to hear of it. */
  is_departure_unreported: flag,
  /** What customers were writing, by their ids. It goes at a log-out, not where only the sign-in has ended. */
  drafts: jsonText,
  /** Offers that wait for a payment, by the customers' ids: the marketplace refuses to be asked for one again. */
  attached_offers: jsonText,
  /** Payments that may have arrived, by the customers' ids: who signs in anew and pays again mustn't pay twice. */
  open_charge: jsonText,
  /** The same for rewards that are bought with points. */
  open_purchase: jsonText,
  /** A paid chat that the marketplace doesn't know to be over. Its customer ends it, also after signing in anew. */
  unfinished_chat: jsonText,
  client_uuid: text,
  push_notifications_token: text,
  push_notifications_screen_count: int,
  push_notifications_count: int,
  push_notifications_value_proposition_status: int,
  conversation_count: int,
  onboarding_status: int,
  /** The country chosen for a customer's phone, by the customer's id. */
  phone_number_country_code: jsonText,
} as const satisfies Record<string, Kind<string> | Kind<number> | Kind<boolean> | typeof jsonText>

type StoredKeys = typeof storedKeys

export type StoredKey = keyof StoredKeys
export const customerKeys = Object.keys(ofCustomer) as (keyof typeof ofCustomer)[]
export type DocumentKey = { [Key in StoredKey]: StoredKeys[Key] extends typeof jsonText ? Key : never }[StoredKey]
export type PlainKey = Exclude<StoredKey, DocumentKey>
export type PlainValue<Key extends PlainKey> = StoredKeys[Key] extends Kind<infer Value> ? Value : never
