import type { Analytics } from '#core/analytics/index.ts'
import { type OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import { type PhoneEntry, type PhoneInputValue, savePhoneEntry, withTyped } from '#data/customer/phone-entry.ts'
import type { Phones } from '#data/customer/phones.ts'

type SmsNotificationSettingsEvent =
  | { type: 'load' }
  | { type: 'toggled'; enabled: boolean }
  | { type: 'phoneChanged'; value: PhoneInputValue }
  /** The customer is done, or goes back. */
  | { type: 'finish'; isBack: boolean }

interface SmsNotificationSettingsState {
  /** What the switch shows. Null until the marketplace has said what counts. */
  readonly enabled: boolean | null
  readonly phone: PhoneEntry
  readonly hasFailed: boolean
  readonly isSaving: boolean
  /** Nothing is left to save: the page closes. */
  readonly navigateBack?: OneShot<true>
}

interface Services {
  readonly phones: Phones
  readonly analytics: Analytics
  /** Nothing was saved. The customer may have left the page by then. */
  readonly showFailure: (error: unknown) => void
}

const getsTexts = ({ onFile }: PhoneEntry) => onFile?.isSmsNotificationEnabled === true

/** Switches text messages on and off, and the phone that they go to. */
export class SmsNotificationSettingsController extends ScreenController<
  SmsNotificationSettingsEvent,
  SmsNotificationSettingsState
> {
  constructor({ phones, analytics, showFailure }: Services) {
    super({ enabled: null, phone: {}, hasFailed: false, isSaving: false })

    this.handle({
      load: whenIdle(async (_, emit) => {
        emit.with({ hasFailed: false })
        try {
          const phone = { ...this.state.phone, onFile: await phones.fetchPrimaryPhone() }
          emit.with({ phone, enabled: getsTexts(phone) })
        } catch (error) {
          emit.with({ hasFailed: true })
          reportFault(error)
        }
      }),
      toggled: ({ enabled }, emit) => {
        analytics.trackEvent('SMS Notifications Changed', { value: enabled ? 'Enabled' : 'Disabled' })
        analytics.trackEvent(enabled ? 'SMS Enabled Toggle Clicked' : 'SMS Disabled Toggle Clicked')
        emit.with({ enabled })
      },
      phoneChanged: ({ value }, emit) => emit.with({ phone: withTyped(this.state.phone, value) }),
      finish: whenIdle(async ({ isBack }, emit) => {
        const { enabled, phone } = this.state
        // Whoever goes back has switched nothing on: that takes "Done".
        if (isBack && (enabled !== false || !getsTexts(phone))) return emit.with({ navigateBack: signal() })
        emit.with({ isSaving: true })
        try {
          if (enabled) {
            const saved = await savePhoneEntry(phones, phone, { phoneType: 4, wantsTexts: true })
            if (saved.refusal) return emit.with({ isSaving: false, phone: saved })
          } else await phones.savePrimaryPhone(phone.onFile!.with({ isSmsNotificationEnabled: false }))
          emit.with({ isSaving: false, navigateBack: signal() })
        } catch (error) {
          // The switch says again what counts, so the next way back leads out.
          emit.with({ isSaving: false, enabled: enabled || getsTexts(phone) })
          showFailure(error)
          reportFault(error)
        }
      }),
    })
  }
}

export const smsNotificationSettingsController = new Token<SmsNotificationSettingsController>(
  'SmsNotificationSettingsController',
)
