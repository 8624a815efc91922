import { type Emit, latest, type OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import { type DateTime, equal } from '#core/values/index.ts'
import {
  isNewNumber,
  type PhoneEntry,
  type PhoneInputValue,
  savePhoneEntry,
  withTyped,
} from '#data/customer/phone-entry.ts'
import type { Phones } from '#data/customer/phones.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { AccountRefusedError, type UserAccounts } from '#data/customer/user-accounts.ts'
import {
  noData,
  type PersonalData,
  type PersonalText,
  personalDataOf,
  pinProblem,
  userNameProblem,
  withChanges,
} from './personal-data.ts'

type UpdateAccountEvent =
  | { type: 'load' }
  /** Asks for the phone alone: what was typed stays. */
  | { type: 'loadPhone' }
  | { type: 'textChanged'; field: PersonalText; text: string }
  | { type: 'birthDatePicked'; date: DateTime }
  | { type: 'phoneChanged'; value: PhoneInputValue }
  | { type: 'save' }

interface UpdateAccountState {
  readonly step: 'loading' | 'failed' | 'ready'
  readonly email: string
  /** As the marketplace has it. */
  readonly known: PersonalData
  /** As the customer wants it. */
  readonly wanted: PersonalData
  readonly phone: PhoneEntry
  readonly isNameTaken: boolean
  /** The phone is saved, and the account doesn't know it yet. */
  readonly isHalfSaved: boolean
  readonly isSaving: boolean
  readonly saved?: OneShot<true>
}

interface Services {
  readonly user: StoredUser
  readonly accounts: UserAccounts
  readonly phones: Phones
  /** Not all is saved. The customer may have left the page by then. */
  readonly showFailure: (error?: unknown) => void
}

/** An empty field is no new number for whoever has none. */
const hasNewPhone = ({ phone }: UpdateAccountState) => isNewNumber(phone) && !!(phone.typed!.number || phone.onFile)

/** Something is changed, all that is changed is right, and nothing is being saved. */
export function canSave(state: UpdateAccountState) {
  const { known, wanted, phone, isHalfSaved, isSaving } = state
  return (
    !isSaving &&
    (isHalfSaved || hasNewPhone(state) || !equal(known, wanted)) &&
    (!hasNewPhone(state) || phone.typed!.isValid) &&
    !userNameProblem(wanted.userName, known.userName) &&
    !pinProblem(wanted.pin, known.pin)
  )
}

/** Lets customers change who they are: each part alone, and the others stay. */
export class UpdateAccountController extends ScreenController<UpdateAccountEvent, UpdateAccountState> {
  readonly #services: Services

  constructor(services: Services) {
    super({
      ...{ step: 'loading', email: '', known: noData, wanted: noData, phone: {} },
      ...{ isNameTaken: false, isHalfSaved: false, isSaving: false },
    })
    this.#services = services
    const { user, accounts, phones, showFailure } = services

    this.handle({
      load: latest(async (_, emit) => {
        emit.with({ step: 'loading' })
        const phoneLoaded = this.handled({ type: 'loadPhone' })
        try {
          const account = await accounts.refreshCurrentUser(await user.getStoredUserId())
          const known = personalDataOf(account)
          emit.with({ step: 'ready', email: account.email ?? '', known, wanted: known })
        } catch (error) {
          emit.with({ step: 'failed' })
          reportFault(error)
        }
        await phoneLoaded
      }),
      loadPhone: latest(async (_, emit) => {
        try {
          const onFile = await phones.fetchPrimaryPhone()
          emit.with({ phone: { ...this.state.phone, onFile } })
        } catch (error) {
          // A new number can be typed all the same.
          reportFault(error)
        }
      }),
      textChanged: ({ field, text }, emit) => {
        const isNameTaken = this.state.isNameTaken && field !== 'userName'
        emit.with({ wanted: { ...this.state.wanted, [field]: text.trim() }, isNameTaken })
      },
      birthDatePicked: ({ date }, emit) => emit.with({ wanted: { ...this.state.wanted, birthDate: date } }),
      phoneChanged: ({ value }, emit) => emit.with({ phone: withTyped(this.state.phone, value) }),
      save: whenIdle(async (_, emit) => {
        if (!canSave(this.state)) return
        emit.with({ isSaving: true })
        try {
          if (await this.#save(emit)) emit.with({ saved: signal() })
          // Nobody sees any more what the field says.
          else if (this.isClosed) showFailure()
        } catch (error) {
          showFailure(error)
          reportFault(error)
        }
        emit.with({ isSaving: false })
      }),
    })
  }

  /** Answers false when the marketplace has something against what was typed: the field says what. */
  async #save(emit: Emit<UpdateAccountState>): Promise<boolean> {
    const { user, accounts } = this.#services
    const id = await user.getStoredUserId()
    const account = await accounts.refreshCurrentUser(id)
    // A page that is left meanwhile keeps its state as it was.
    const isNew = hasNewPhone(this.state)
    const phone = isNew ? await this.#savePhone(emit) : this.state.phone
    if (isNew && phone.refusal) return false

    const { known, wanted, isHalfSaved } = this.state
    const phoneNumber = isNew || isHalfSaved ? phone.onFile!.number : undefined
    try {
      const answer = await accounts.updateUser(withChanges(account, known, wanted).with({ phoneNumber }))
      await user.change(id, () => answer)
      return true
    } catch (error) {
      if (!(error instanceof AccountRefusedError) || known.userName === wanted.userName) throw error
      emit.with({ isNameTaken: true })
      return false
    }
  }

  /** Text messages stay as they were, as far as they reach the new number. */
  async #savePhone(emit: Emit<UpdateAccountState>): Promise<PhoneEntry> {
    const { phone } = this.state
    const before = phone.onFile === undefined ? await this.#services.phones.fetchPrimaryPhone() : phone.onFile
    const wantsTexts = before?.isSmsNotificationEnabled === true
    const saved = await savePhoneEntry(this.#services.phones, phone, { wantsTexts })
    emit.with({ phone: saved, isHalfSaved: this.state.isHalfSaved || !saved.refusal })
    return saved
  }
}

export const updateAccountController = new Token<UpdateAccountController>('UpdateAccountController')
