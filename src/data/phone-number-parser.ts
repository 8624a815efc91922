/** Loaded when it is needed: it knows the numbers of all countries. */
export { parsePhoneNumberFromString } from 'libphonenumber-js/min'
