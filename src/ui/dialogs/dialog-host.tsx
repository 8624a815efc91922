import { useSyncExternalStore } from 'react'
import { type DialogOwner, DialogStack } from './dialog-stack.ts'

/** Draws the dialogs and sheets of its owner. Stands once in every page, after its screen, and once above all pages. */
export function DialogHost({ owner }: { owner: DialogOwner }) {
  const stack = DialogStack.of(owner)
  const dialogs = useSyncExternalStore(stack.listen, () => stack.dialogs)
  return dialogs.map(({ id, content }) => <div key={id}>{content}</div>)
}
