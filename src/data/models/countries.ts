import { key, list, optional, record, text } from '#core/values/index.ts'

class StateVixo extends record('StateVixo', { code: optional(text), name: optional(text) }) {}

/** A country that the marketplace serves, with what its addresses call their parts. */
export class Country extends record('Country', {
  code: optional(text),
  name: optional(text),
  dialCode: key('dial_code', optional(text)),
  stateLabel: optional(text),
  postalCodeLabel: optional(text),
  states: optional(list(StateVixo)),
}) {}

/** One of all the countries, whether served or not. */
export class GenericCountry extends record('GenericCountry', {
  name: text,
  dialCode: key('dial_code', text),
  code: text,
}) {}

/** Where the device seems to be. `query` is its address. */
export class CountryLookup extends record('CountryLookup', {
  status: optional(text),
  countryCode: optional(text),
  query: optional(text),
}) {}
