import { type OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf } from '#core/network/index.ts'
import { type PhoneEntry, type PhoneInputValue, withTyped } from '#data/customer/phone-entry.ts'
import type { CustomerPhone } from '../phone/customer-phone.ts'

type CallPhoneNumberEvent = { type: 'phoneChanged'; value: PhoneInputValue } | { type: 'submit' }

interface AddPhoneNumberState {
  readonly phone: PhoneEntry
  readonly isLoading: boolean
  readonly phoneAdded?: OneShot<true>
  readonly failure?: OneShot<unknown>
}

/** Takes the number of a customer who has none yet and wants to be called. */
export class CallPhoneNumberController extends ScreenController<CallPhoneNumberEvent, AddPhoneNumberState> {
  constructor(customerPhone: CustomerPhone) {
    super({ phone: { onFile: null }, isLoading: false })
    this.handle({
      phoneChanged: ({ value }, emit) => emit.with({ phone: withTyped(this.state.phone, value) }),
      submit: whenIdle(async (_, emit) => {
        emit.with({ isLoading: true })
        try {
          const phone = await customerPhone.save(this.state.phone, false, { phoneType: 2 })
          emit.with({ phone, isLoading: false, phoneAdded: phone.refusal ? undefined : signal() })
        } catch (error) {
          emit.with({ isLoading: false, failure: failureOf(error) })
        }
      }),
    })
  }
}

export const callPhoneNumberController = new Token<CallPhoneNumberController>('CallPhoneNumberController')
