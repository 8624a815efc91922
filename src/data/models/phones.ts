import { flag, int, list, map, optional, record, text, wrapped } from '#core/values/index.ts'

/** A phone of the customer. `number` is the national one, `countryCode` the dial code without "+". */
export class PhoneNumber extends record('PhoneNumber', {
  id: optional(int),
  phoneId: optional(int),
  userId: optional(int),
  phoneType: optional(int),
  isSmsNotificationEnabled: optional(flag),
  isPromotionalSmsEnabled: optional(flag),
  isPrimary: optional(flag),
  isNumberValid: optional(flag),
  isUSNumber: optional(flag),
  number: optional(text),
  extension: optional(text),
  countryCode: optional(text),
}) {
  /** Shorter than that of other models, as the logs have always shown phones. */
  override toString() {
    const { number, id, phoneId, userId, phoneType, isSmsNotificationEnabled } = this
    return `PhoneNumber:number:${number},id:${id},phoneId:${phoneId},userId:${userId},phoneType:${phoneType},isSMS:${isSmsNotificationEnabled}`
  }
}

export const UserPhones = wrapped('userPhone', optional(list(PhoneNumber)))

export const AddPhoneRequest = wrapped('userPhone', PhoneNumber)

/** Why a phone was refused: for each field its messages. */
export class AddPhoneError extends record('AddPhoneError', {
  errors: optional(map(list(text))),
  isValid: optional(flag),
  userPhone: optional(PhoneNumber),
}) {}
