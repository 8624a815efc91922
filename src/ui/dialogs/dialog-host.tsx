import { Dialog } from '@base-ui/react/dialog'
import { useEffect, useEffectEvent, useLayoutEffect, useState, useSyncExternalStore } from 'react'
import { type Release, useIsInSight } from '#core/controller/index.ts'
import { useArrival } from '#core/navigation/index.ts'
import style from './dialog-host.module.css'
import { type DialogOwner, DialogStack, type OpenDialog, wholeApp } from './dialog-stack.ts'
import { keepFocus } from './keep-focus.ts'
import { MessageView } from './message-view.tsx'
import { SheetView } from './sheet-view.tsx'
import { usePopup } from './use-popup.ts'

interface Props {
  owner: DialogOwner
  /** Has a say when the user goes back. */
  onBack(handler: () => boolean): Release
}

/** Draws the dialogs and sheets of one owner, inside it: they are hidden, moved and closed with it. */
export function DialogHost({ owner, onBack }: Props) {
  const [element, setElement] = useState<HTMLElement | null>(null)
  const stack = DialogStack.of(owner)
  const dialogs = useSyncExternalStore(stack.listen, () => stack.dialogs)
  const isInSight = useIsInSight()
  const appStack = DialogStack.of(wholeApp)
  const isCovered = useSyncExternalStore(appStack.listen, () => owner !== wholeApp && !!appStack.top)
  const message = dialogs.find(({ kind }) => kind === 'message')
  const drawn = dialogs.filter((dialog) => dialog.kind !== 'message' || dialog === message)
  const top = drawn.findLast(({ isOpen }) => isOpen)
  useArrival('dialog', top?.id)

  /** Closes the topmost dialog, if it can be left and the user can see it. Answers whether there was none to ask. */
  const leave = () => {
    if (!top || isCovered) return true
    if (isInSight && !top.isBlocking) top.close()
    return false
  }
  const back = useEffectEvent(leave)
  const hasTop = !!top
  useEffect(() => (hasTop ? onBack(() => back()) : undefined), [hasTop, onBack])

  // The app's dialogs lie in the same element as all its pages.
  useEffect(() => (element && owner === wholeApp ? keepFocus(element.parentElement!) : undefined), [element, owner])

  // Pages that come and go under an open dialog would take the focus from it.
  useLayoutEffect(() => {
    if (!element || !hasTop) return
    const under: HTMLElement[] = []
    for (let other = element.previousElementSibling; other; other = other.previousElementSibling)
      if (other instanceof HTMLElement && !other.inert) under.push(other)
    for (const other of under) other.inert = true
    return () => {
      for (const other of under) other.inert = false
    }
  }, [element, hasTop])

  return (
    <div ref={setElement} className={style.host}>
      {element &&
        drawn.map((dialog) => (
          <View
            key={dialog.id}
            dialog={dialog}
            container={element}
            isModal={isInSight && !isCovered && dialog === top}
            // Each open dialog hears Escape: only the topmost one follows.
            onLeave={() => dialog === top && leave()}
            onGone={() => stack.remove(dialog.id)}
          />
        ))}
    </div>
  )
}

export interface ViewProps<Shown extends OpenDialog = OpenDialog> {
  dialog: Shown
  container: HTMLElement
  /** Keeps the focus, and hides the rest from screen readers: only the topmost one may, and only in sight. */
  isModal: boolean
  onLeave(): void
  onGone(): void
}

function View({ dialog, ...props }: ViewProps) {
  // What was closed before it was first drawn never moves out of sight.
  const skip = useEffectEvent(() => {
    if (!dialog.isOpen) props.onGone()
  })
  useEffect(() => skip(), [])
  return dialog.kind === 'sheet' ? <SheetView dialog={dialog} {...props} /> : <DialogView dialog={dialog} {...props} />
}

function DialogView({
  dialog,
  container,
  isModal,
  onLeave,
  onGone,
}: ViewProps<Exclude<OpenDialog, { kind: 'sheet' }>>) {
  const popup = usePopup(dialog.label)
  const isFull = dialog.kind === 'full'
  return (
    <Dialog.Root
      open={dialog.isOpen}
      modal={isModal && 'trap-focus'}
      onOpenChange={onLeave}
      onOpenChangeComplete={(isOpen) => !isOpen && onGone()}
    >
      <Dialog.Portal container={container}>
        <Dialog.Backdrop className={style.shade} />
        <Dialog.Viewport className={style.viewport} data-full={isFull}>
          <Dialog.Popup {...popup} className={isFull ? style.full : style.dialog} data-own-look={dialog.hasOwnLook}>
            {dialog.kind === 'message' ? <MessageView {...dialog.message} /> : dialog.content}
          </Dialog.Popup>
        </Dialog.Viewport>
      </Dialog.Portal>
    </Dialog.Root>
  )
}
