import notRedeemed from '#assets/pictures/offers/not-redeemed.svg'
import { Button } from '#ui/controls/button.tsx'
import { DialogActions, DialogText, DialogTitle } from '#ui/dialogs/dialog-parts.tsx'
import { type DialogOwner, openDialog } from '#ui/dialogs/index.ts'

export const refusedPaymentText = 'Something went wrong. Please check your payment method and try again.'

type Choice = 'Retry now' | 'Later' | 'Back'

/** Says that a payment was refused. Answers with the button that closed it, and with nothing when it was left otherwise. */
export const showFundsFailure = (owner: DialogOwner, choices: readonly Choice[] = ['Back']) =>
  openDialog<Choice>(owner, (close) => (
    <>
      <img src={notRedeemed} alt="" width={80} height={80} style={{ marginInline: 'auto' }} />
      <DialogTitle>Couldn’t Add Funds</DialogTitle>
      <DialogText>{refusedPaymentText}</DialogText>
      <DialogActions>
        {choices.map((choice) => (
          <Button key={choice} kind={choice === 'Retry now' ? 'filled' : 'text'} onClick={() => close(choice)}>
            {choice}
          </Button>
        ))}
      </DialogActions>
    </>
  ))
