import { useState } from 'react'
import logo from '#assets/logo/horizontal.svg'
import type { Page } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { StarRow } from '#ui/controls/stars.tsx'
import { DialogActions, DialogText } from '#ui/dialogs/dialog-parts.tsx'
import { openDialog } from '#ui/dialogs/index.ts'
import style from './rate-app-dialog.module.css'

/** Answers with the stars that the customer gives the app, or with nothing. */
export const askForRating = (page: Page) =>
  openDialog<number>(page, (close) => <RateAppDialog close={close} />, { label: 'Rate Us' })

function RateAppDialog({ close }: { close(stars?: number): void }) {
  const [stars, setStars] = useState(0)
  return (
    <div className={style.dialog}>
      <img className={style.logo} src={logo} alt="Vixo" />
      <DialogText>How was your experience with the Vixo app?</DialogText>
      <StarRow rating={stars} onRate={setStars} />
      <DialogActions>
        <Button kind="text" onClick={() => close()}>
          Cancel
        </Button>
        <Button disabled={stars === 0} onClick={() => close(stars)}>
          Submit
        </Button>
      </DialogActions>
    </div>
  )
}
