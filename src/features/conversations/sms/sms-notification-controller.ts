import { OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf } from '#core/network/index.ts'
import {
  isNewNumber,
  type PhoneEntry,
  type PhoneInputValue,
  takesTexts,
  withTyped,
} from '#data/customer/phone-entry.ts'
import type { PhoneNumber } from '#data/models/phones.ts'
import type { CustomerPhone } from '../phone/customer-phone.ts'

type SmsNotificationEvent = { type: 'phoneChanged'; value: PhoneInputValue } | { type: 'submit' }

interface SmsNotificationState {
  readonly phone: PhoneEntry
  readonly isLoading: boolean
  /** Whether text messages will reach the customer. */
  readonly answer?: OneShot<boolean>
  readonly failure?: OneShot<unknown>
}

/** Asks whether the marketplace may send text messages. Only numbers from the United States can get them. */
export class SmsNotificationController extends ScreenController<SmsNotificationEvent, SmsNotificationState> {
  constructor(customerPhone: CustomerPhone, onFile: PhoneNumber) {
    super({ phone: { onFile }, isLoading: false })
    this.handle({
      phoneChanged: ({ value }, emit) => emit.with({ phone: withTyped(this.state.phone, value) }),
      submit: whenIdle(async (_, emit) => {
        emit.with({ isLoading: true })
        let { phone } = this.state
        const canText = takesTexts(phone)
        try {
          if (canText || isNewNumber(phone)) phone = await customerPhone.save(phone, canText)
          emit.with({ phone, isLoading: false, answer: phone.refusal ? undefined : new OneShot(canText) })
        } catch (error) {
          emit.with({ isLoading: false, failure: failureOf(error) })
        }
      }),
    })
  }
}

export const smsNotificationController = new Token<SmsNotificationController, [onFile: PhoneNumber]>(
  'SmsNotificationController',
)
