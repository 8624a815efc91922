import type { Choice, Message } from './messages.tsx'

export function MessageDialog({
  title,
  message,
  confirmText = 'Ok',
  secondText,
  onPress,
}: Message & { onPress(choice: Choice): void }) {
  return (
    <>
      <h2>{title}</h2>
      <p>{message}</p>
      {secondText && <button onClick={() => onPress('second')}>{secondText}</button>}
      <button onClick={() => onPress('confirm')}>{confirmText}</button>
    </>
  )
}
