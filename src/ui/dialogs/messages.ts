import { noteArrival } from '#core/navigation/index.ts'
import { NoConnectionError, UnconfirmedError } from '#core/network/index.ts'
import { type DialogOwner, DialogStack, wholeApp } from './dialog-stack.ts'

type Choice = 'confirm' | 'second'

export interface Message {
  title: string
  message: string
  /** The filled button's text, "Ok" if there is none. */
  confirmText?: string
  /** The text of a second button before it. */
  secondText?: string
  /** Only the buttons close it. */
  isBlocking?: boolean
  /** Takes the taps on the buttons, and the dialog stays open. */
  onPress?(choice: Choice): void
}

/**
 * Shows a message over a page, or over the `wholeApp`, and answers with the button that closed it. Different messages
 * follow each other. One that is there already isn't shown again: both callers get the same answer.
 */
export function showMessageDialog(owner: DialogOwner, message: Message): Promise<Choice | undefined> {
  const stack = DialogStack.of(owner)
  const twin = stack.dialogs.find(
    (dialog) =>
      dialog.isOpen &&
      dialog.kind === 'message' &&
      dialog.message.title === message.title &&
      dialog.message.message === message.message,
  )
  if (twin) return twin.answer as Promise<Choice | undefined>
  return stack.open<Choice>((close) => ({ kind: 'message', message: { onPress: close, ...message } }), message)
}

export const showErrorDialog = (owner: DialogOwner, message?: string, options?: Partial<Message>) =>
  showMessageDialog(owner, { title: 'Error', message: message || 'Something Went Wrong', ...options })

const noInternet = 'No Internet Connection'

export const showNoInternetDialog = (owner: DialogOwner, options?: Partial<Message>) =>
  showMessageDialog(owner, {
    title: noInternet,
    message: 'Please check your Internet connection and try again.',
    ...options,
  })

const showUnconfirmedDialog = (owner: DialogOwner) =>
  showMessageDialog(owner, {
    title: 'Not Confirmed Yet',
    message:
      'The answer got lost on its way, so this may have worked. Please try again in a moment: nothing happens twice.',
  })

/** Tells why a call has come to nothing, or why nobody knows: or else this text, never what a server wrote. */
export function showFailure(owner: DialogOwner, error: unknown, message?: string) {
  if (error instanceof UnconfirmedError) return showUnconfirmedDialog(owner)
  return error instanceof NoConnectionError ? showNoInternetDialog(owner) : showErrorDialog(owner, message)
}

/** The same for what goes on when its page is left: over the whole app, since the customer may be anywhere by then. */
export const tellAnywhere = (message?: string) => (error: unknown) => void showFailure(wholeApp, error, message)

/** Takes a message away, unanswered, when it is no longer true. */
export function hideMessageDialog(owner: DialogOwner, title: string) {
  for (const dialog of DialogStack.of(owner).dialogs) {
    if (!dialog.isOpen || dialog.kind !== 'message' || dialog.message.title !== title) continue
    dialog.close()
    noteArrival('dialog')
  }
}

export const hideNoInternetDialog = (owner: DialogOwner) => hideMessageDialog(owner, noInternet)
