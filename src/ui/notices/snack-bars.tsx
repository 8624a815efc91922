import { Toast } from '@base-ui/react/toast'
import { type CSSProperties, useEffect, useState } from 'react'
import { endSnackBar, onSnackBar, type SnackBarOptions } from './snack-bar.ts'
import style from './snack-bars.module.css'

/** Always the same one: a newer text takes the place of the older, and has its own time. */
const id = 'snack-bar'

type Place = Pick<SnackBarOptions, 'isOnTop' | 'lift'>

export function SnackBars() {
  const [manager] = useState(() => Toast.createToastManager<Place>())
  useEffect(() => {
    return onSnackBar((bar) => {
      if (!bar) return manager.close(id)
      const { text, isPersistent, isLasting, isOnTop, lift } = bar
      const timeout = isLasting ? 0 : isPersistent ? 60_000 : 3_000
      manager.add({ id, title: text, timeout, data: { isOnTop, lift }, onClose: () => endSnackBar(bar) })
    })
  }, [manager])
  return (
    <Toast.Provider toastManager={manager}>
      <Toast.Viewport>
        <Bars />
      </Toast.Viewport>
    </Toast.Provider>
  )
}

function Bars() {
  const { toasts } = Toast.useToastManager<Place>()
  return toasts.map((toast) => {
    const { isOnTop, lift = 0 } = toast.data ?? {}
    return (
      <Toast.Root
        key={toast.id}
        toast={toast}
        className={style.bar}
        data-top={isOnTop}
        style={{ '--lift': `${lift}px` } as CSSProperties}
        swipeDirection={isOnTop ? 'up' : 'down'}
      >
        <Toast.Content>
          <Toast.Title render={<p />} className={style.text} />
        </Toast.Content>
      </Toast.Root>
    )
  })
}
