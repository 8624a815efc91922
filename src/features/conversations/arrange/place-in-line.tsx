import info from '@material-symbols/svg-400/rounded/info.svg?raw'
import type { ReactNode } from 'react'
import { usePage } from '#core/navigation/index.ts'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { showMessageDialog } from '#ui/dialogs/index.ts'
import style from './place-in-line.module.css'

interface Props {
  place: string
  /** How long it will take, if that is known. */
  wait?: string
  /** What the wait means. */
  label: string
  /** Says more about it. */
  explanation: { title: string; message: string }
}

/** Where in an advisor's line the customer stands, and for how long. */
export function PlaceInLineCard({ place, wait, label, explanation }: Props) {
  const page = usePage()
  return (
    <div className={style.card}>
      <Box value={place}>In Line</Box>
      <Box value={wait}>
        {label}
        <IconButton
          className={style.info}
          icon={info}
          label="What does that mean?"
          size={20}
          onClick={() => void showMessageDialog(page, explanation)}
        />
      </Box>
    </div>
  )
}

const Box = ({ value, children }: { value?: string; children: ReactNode }) => (
  <div className={style.box}>
    {value && <p className={style.value}>{value}</p>}
    <p className={style.label}>{children}</p>
  </div>
)
