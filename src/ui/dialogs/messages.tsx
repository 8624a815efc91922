import { type DialogOwner, DialogStack } from './dialog-stack.ts'
import { MessageDialog } from './message-dialog.tsx'

export type Choice = 'confirm' | 'second'

export interface Message {
  title: string
  message: string
  /** The filled button's text. */
  confirmText?: string
  /** The text of a second button before it. */
  secondText?: string
  /** Only the buttons close it. */
  isBlocking?: boolean
  /** Takes the taps on the buttons, and the dialog stays open. */
  onPress?(choice: Choice): void
}

/**
 * Shows a message over a page, or over the `wholeApp`, and answers with the button that closed it. A message that is
 * open already isn't opened again: both callers get the same answer.
 */
export const showMessageDialog = (owner: DialogOwner, message: Message) =>
  DialogStack.of(owner).open<Choice>((close) => <MessageDialog {...message} onPress={message.onPress ?? close} />, {
    kind: 'dialog',
    isBlocking: message.isBlocking,
    message: `${message.title}\n${message.message}`,
  })

export const showErrorDialog = (owner: DialogOwner, message?: string, options?: Partial<Message>) =>
  showMessageDialog(owner, { title: 'Error', message: message || 'Something Went Wrong', ...options })

export const showNoInternetDialog = (owner: DialogOwner, options?: Partial<Message>) =>
  showMessageDialog(owner, {
    title: 'No Internet Connection',
    message: 'Please check your Internet connection and try again.',
    ...options,
  })
