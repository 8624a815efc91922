import style from './pending-note.module.css'

export const PendingNote = () => (
  <p className={style.note}>
    Thank you for choosing Vixo! Please note that points in pending status will be systematically approved 30 days from
    the date of purchase.
  </p>
)
