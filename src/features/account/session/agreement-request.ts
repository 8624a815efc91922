import { Token } from '#core/locator/service-locator.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { LegalLinks } from '#ui/dialogs/index.ts'
import { showUserAgreementDialog, wholeApp } from '#ui/dialogs/index.ts'
import type { LogOut } from './log-out.ts'
import type { UserAgreements } from './user-agreements.ts'

/** Asks the customer to accept the user agreement, in the one dialog that the whole app has for it. */
export class AgreementRequest {
  #answer?: Promise<boolean>

  constructor(
    private readonly user: StoredUser,
    private readonly agreements: UserAgreements,
    private readonly logOut: LogOut,
    private readonly links: LegalLinks,
  ) {}

  get isOpen() {
    return this.#answer !== undefined
  }

  /** Answers whether the customer has accepted. Whoever declines is signed out by then. */
  ask({ isFirstAgreement }: { isFirstAgreement: boolean }): Promise<boolean> {
    this.#answer ??= this.#ask(isFirstAgreement).finally(() => {
      this.#answer = undefined
    })
    return this.#answer
  }

  async #ask(isFirstAgreement: boolean) {
    await showUserAgreementDialog(wholeApp, {
      isFirstAgreement,
      links: this.links,
      accept: () => this.#accept(),
      decline: () => this.logOut.logOut(),
    })
    return this.user.hasStoredUser()
  }

  async #accept() {
    // The sign-in may have ended meanwhile. Then there is nothing left to ask, and either button closes the dialog.
    const user = await this.user.getStoredUser()
    if (user && !(await this.agreements.acceptUserAgreement(user.id)))
      throw new Error('The marketplace has not taken the acceptance.')
  }
}

export const agreementRequest = new Token<AgreementRequest>('AgreementRequest')
