import { Drawer } from '@base-ui/react/drawer'
import { type CSSProperties, useState } from 'react'
import type { ViewProps } from './dialog-host.tsx'
import type { OpenDialog } from './dialog-stack.ts'
import style from './sheet-view.module.css'
import { usePopup } from './use-popup.ts'

type Sheet = Extract<OpenDialog, { kind: 'sheet' }>

export function SheetView({ dialog, container, isModal, onLeave, onGone }: ViewProps<Sheet>) {
  const popup = usePopup(dialog.label)
  const { snapPoints, radius = 16 } = dialog.sheet
  const [snapPoint, setSnapPoint] = useState<Drawer.Root.SnapPoint | null>(snapPoints?.[0] ?? null)
  return (
    <Drawer.Root
      open={dialog.isOpen}
      modal={isModal && 'trap-focus'}
      onOpenChange={onLeave}
      onOpenChangeComplete={(isOpen) => !isOpen && onGone()}
      snapPoints={snapPoints && [...snapPoints]}
      snapPoint={snapPoint}
      onSnapPointChange={setSnapPoint}
    >
      <Drawer.VirtualKeyboardProvider>
        <Drawer.Portal container={container}>
          <Drawer.Backdrop className={style.shade} data-snaps={!!snapPoints} />
          <Drawer.Viewport className={style.viewport}>
            <Drawer.Popup
              {...popup}
              className={style.sheet}
              style={{ '--radius': `${radius}px` } as CSSProperties}
              data-snaps={!!snapPoints}
            >
              <div className={style.handle} />
              {/* Keys scroll it also where nothing in it takes the focus. */}
              <Drawer.Content className={style.content} tabIndex={0}>
                {dialog.content}
              </Drawer.Content>
            </Drawer.Popup>
          </Drawer.Viewport>
        </Drawer.Portal>
      </Drawer.VirtualKeyboardProvider>
    </Drawer.Root>
  )
}
