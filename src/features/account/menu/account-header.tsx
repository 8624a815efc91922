import edit from '@material-symbols/svg-400/rounded/edit.svg?raw'
import { useRef } from 'react'
import { birthDateOf, zodiacOf } from '#data/birth-date.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { useOccludedArea } from '#ui/fields/occluded-area.tsx'
import style from './account-header.module.css'
import type { AccountHeaderRecord } from './account-page-controller.ts'

const signs = import.meta.glob<string>('/src/assets/pictures/zodiac/small/*.svg', { eager: true, import: 'default' })

/** Who the customer is, and the way to change that. */
export function AccountHeader({ header, onEdit }: { header: AccountHeaderRecord | null; onEdit(): void }) {
  // The PIN signs in by phone, so no recording shows it.
  const details = useRef<HTMLSpanElement>(null)
  useOccludedArea(details)
  const birthDate = birthDateOf({ birthDate: header?.birthDate ?? null })
  const sign = birthDate ? zodiacOf(birthDate) : 'gemini'
  return (
    <button type="button" className={style.header} aria-busy={!header} onClick={onEdit}>
      <span className={style.picture}>
        {header && <img src={signs[`/src/assets/pictures/zodiac/small/${sign}.svg`]} alt="" />}
      </span>
      <span className={style.text}>
        {header ? (
          <>
            <span className={style.name}>{header.name}</span>
            <span className={style.email}>{header.email}</span>
          </>
        ) : (
          <>
            <span className={style.namePlaceholder} />
            <span className={style.emailPlaceholder} />
          </>
        )}
        <span ref={details} className={style.details}>
          {[header?.phone, header?.pin && `PIN ${header.pin}`].filter(Boolean).join(' • ')}
        </span>
      </span>
      <span className={style.edit} role="img" aria-label="Edit">
        <Icon svg={edit} size={20} />
      </span>
    </button>
  )
}
