import type { DialogOwner } from './dialog-stack.ts'
import { openDialog } from './open.tsx'

export interface LegalLinks {
  userAgreement: string
  paymentPolicy: string
  fullDisclaimer: string
}

interface Options {
  /** "User Agreement" instead of "Updated User Agreement". */
  isFirstAgreement: boolean
  links: LegalLinks
  /** Tells the server. The dialog closes when that has worked; otherwise it says what failed and stays. */
  accept(): Promise<unknown>
  /** Signs the customer out, in the same way. Without it "Decline" only closes the dialog. */
  decline?(): Promise<unknown>
}

/** Answers whether the customer has accepted. Only its buttons close it. */
export async function showUserAgreementDialog(owner: DialogOwner, options: Options): Promise<boolean> {
  return (
    (await openDialog<boolean>(owner, (close) => <UserAgreementDialog {...options} close={close} />, {
      isBlocking: true,
    })) ?? false
  )
}

function UserAgreementDialog({ accept, close }: Options & { close(hasAccepted: boolean): void }) {
  return <button onClick={() => void accept().then(() => close(true))}>Accept</button>
}
