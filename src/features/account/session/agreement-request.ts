import { Token } from '#core/locator/service-locator.ts'
import { UnauthorizedError } from '#core/network/index.ts'
import type { UserAccount } from '#data/models/account.ts'
import type { LegalLinks } from '#ui/dialogs/index.ts'
import { showUserAgreementDialog, wholeApp } from '#ui/dialogs/index.ts'
import type { UserAgreements } from './user-agreements.ts'

/** Asks the customer to accept the user agreement, in the one dialog that the whole app has for it. */
export class AgreementRequest {
  #answer?: Promise<boolean>

  constructor(
    private readonly agreements: UserAgreements,
    private readonly links: LegalLinks,
  ) {}

  get isOpen() {
    return this.#answer !== undefined
  }

  /** Answers whether the customer has accepted. Where `decline` fails, they are asked on. */
  ask(customer: UserAccount, decline?: () => Promise<unknown>): Promise<boolean> {
    this.#answer ??= this.#ask(customer, decline).finally(() => {
      this.#answer = undefined
    })
    return this.#answer
  }

  async #ask({ id, isSocialLogin }: UserAccount, decline?: () => Promise<unknown>) {
    let hasAccepted = false
    await showUserAgreementDialog(wholeApp, {
      isFirstAgreement: isSocialLogin === true,
      links: this.links,
      accept: async () => {
        try {
          hasAccepted = await this.agreements.acceptUserAgreement(id)
        } catch (error) {
          // The sign-in has ended meanwhile. Then there is nothing left to ask, and either button closes the dialog.
          if (error instanceof UnauthorizedError) return
          throw error
        }
        if (!hasAccepted) throw new Error('The marketplace has not taken the acceptance.')
      },
      decline,
    })
    return hasAccepted
  }
}

export const agreementRequest = new Token<AgreementRequest>('AgreementRequest')
