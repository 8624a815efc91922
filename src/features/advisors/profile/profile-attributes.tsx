import type { ReactNode } from 'react'
import type { Data } from '#data/models/listing.ts'
import { skillIcon, specialtyIcon } from './attribute-pictures.ts'
import style from './profile-attributes.module.css'
import { WeeklySchedule } from './weekly-schedule.tsx'

/** What the advisor offers. */
export const ProfilePitch = ({ profile: { title, salespitch } }: { profile: Data }) => (
  <section className={style.pitch}>
    <p className={style.title}>{title.trim()}</p>
    <p>{salespitch}</p>
  </section>
)

/** When, and how. */
export function ProfileAttributes({ profile }: { profile: Data }) {
  const { showWeeklySchedule, scheduleList } = profile
  const hasHours = showWeeklySchedule && scheduleList?.some(({ availableTime }) => availableTime?.length)
  return (
    <section className={style.attributes}>
      {hasHours && <WeeklySchedule schedule={scheduleList!} />}
      <h2 className={style.heading}>My Attributes</h2>
      <AttributeList title="Communication Style" entries={profile.communicationStyles} />
      <AttributeList title="Specialties" entries={profile.specialties} picture={specialtyIcon} />
      <AttributeList title="Skills" entries={profile.skills} picture={skillIcon} />
      <AttributeList title="Language" entries={profile.languages} />
    </section>
  )
}

interface ListProps {
  title: string
  entries: readonly string[] | null
  /** The address of an entry's picture. */
  picture?(entry: string): string
}

const AttributeList = ({ title, entries, picture }: ListProps): ReactNode =>
  !!entries?.length && (
    <>
      <h3 className={style.name}>{title}</h3>
      <ul className={style.list} data-title={title}>
        {entries.map((entry) => (
          <li key={entry}>
            {picture && <img src={picture(entry)} alt="" width={40} height={40} />}
            {entry}
          </li>
        ))}
      </ul>
    </>
  )
