import { useReactions, useScreenState } from '#core/controller/index.ts'
import { useController } from '#core/navigation/index.ts'
import { ExpiryPickerSheet } from '#ui/dialogs/expiry-picker-sheet.tsx'
import { extendWaitTimeController } from './extend-wait-time-controller.ts'

interface Props {
  requestId: number
  onClose(): void
}

/** Lets the customer choose how long a request stays open. */
export function ExpiryEditor({ requestId, onClose }: Props) {
  const controller = useController(extendWaitTimeController)
  const { isLoading } = useScreenState(controller)
  useReactions(controller, ({ succeeded }) => succeeded?.take((id) => id === requestId && onClose()))
  return (
    <ExpiryPickerSheet
      isLoading={isLoading}
      onApply={(hours) => controller.add({ type: 'extend', requestId, hours })}
      onClose={onClose}
    />
  )
}
