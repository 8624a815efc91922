import type { Page } from '#core/navigation/index.ts'
import { openOutside } from '#core/platform/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { DialogTitle } from '#ui/dialogs/dialog-parts.tsx'
import { openSheet } from '#ui/dialogs/index.ts'
import style from './call-customer-service.module.css'

/** Offers to call the people who can help. The number may be written as a link. */
export async function callCustomerService(page: Page, title: string, link: string) {
  const number = link.replace(/^tel:(\/\/)?/, '')
  const mayCall = await openSheet<boolean>(
    page,
    (close) => (
      <div className={style.sheet}>
        <DialogTitle>{title}</DialogTitle>
        <Button onClick={() => close(true)}>Call {number}</Button>
        <Button kind="text" onClick={() => close()}>
          Cancel
        </Button>
      </div>
    ),
    { radius: 16 },
  )
  if (mayCall) openOutside(`tel:${number.replace(/[^+\d]/g, '')}`)
}
