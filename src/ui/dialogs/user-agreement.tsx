import { importInReach } from '#core/platform/index.ts'
import type { DialogOwner } from './dialog-stack.ts'
import { openDialog } from './open.ts'

/** Where the documents are; "%s" in an address stands for the language. */
export interface LegalLinks {
  userAgreement: string
  paymentPolicy: string
  fullDisclaimer: string
}

export interface UserAgreementOptions {
  /** "User Agreement" instead of "Updated User Agreement". */
  isFirstAgreement: boolean
  links: LegalLinks
  /** Tells the server. The dialog closes when that has worked; otherwise it says so and stays. */
  accept(): Promise<unknown>
  /** Signs the customer out, in the same way. Without it "Decline" only closes the dialog. */
  decline?(): Promise<unknown>
}

/** Answers whether the customer has accepted. Only its buttons close it. */
export async function showUserAgreementDialog(owner: DialogOwner, options: UserAgreementOptions): Promise<boolean> {
  const { UserAgreementView } = await importInReach(() => import('./user-agreement-view.tsx'))
  const answer = await openDialog<boolean>(owner, (close) => <UserAgreementView {...options} close={close} />, {
    isBlocking: true,
  })
  return answer === true
}
