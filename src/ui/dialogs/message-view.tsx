import { Button } from '#ui/controls/button.tsx'
import { DialogActions, DialogText, DialogTitle } from './dialog-parts.tsx'
import type { Message } from './messages.ts'

export const MessageView = ({ title, message, confirmText = 'Ok', secondText, onPress }: Message) => (
  <>
    <DialogTitle>{title}</DialogTitle>
    <DialogText>{message}</DialogText>
    <DialogActions>
      {secondText && (
        <Button kind="text" onClick={() => onPress?.('second')}>
          {secondText}
        </Button>
      )}
      <Button onClick={() => onPress?.('confirm')}>{confirmText}</Button>
    </DialogActions>
  </>
)
