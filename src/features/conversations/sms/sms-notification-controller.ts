import { OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf, reportFault } from '#core/network/index.ts'
import { isNewNumber, type PhoneEntry, takesTexts, withTyped } from '#ui/fields/phone-entry.ts'
import type { PhoneInputValue } from '#ui/fields/phone-number-input.tsx'
import type { CustomerPhone } from '../phone/customer-phone.ts'

type SmsNotificationEvent = { type: 'opened' } | { type: 'phoneChanged'; value: PhoneInputValue } | { type: 'submit' }

interface SmsNotificationState {
  readonly phone: PhoneEntry
  readonly isLoading: boolean
  /** Whether text messages will reach the customer. */
  readonly answer?: OneShot<boolean>
  readonly failure?: OneShot<unknown>
}

/** Asks whether the marketplace may send text messages. Only numbers from the United States can get them. */
export class SmsNotificationController extends ScreenController<SmsNotificationEvent, SmsNotificationState> {
  constructor(customerPhone: CustomerPhone) {
    super({ phone: {}, isLoading: false })
    this.handle({
      opened: async (_, emit) => {
        try {
          const onFile = await customerPhone.fetch()
          emit.with({ phone: { ...this.state.phone, onFile } })
        } catch (error) {
          // The customer can type it all the same.
          reportFault(error)
        }
      },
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

export const smsNotificationController = new Token<SmsNotificationController>('SmsNotificationController')
