import expand from '@material-symbols/svg-400/rounded/keyboard_arrow_down.svg?raw'
import type { Schedule } from '#data/models/listing.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { findToday, formatDayLabel, formatTimeSlot } from './schedule-texts.ts'
import style from './weekly-schedule.module.css'

/** The advisor's hours: today's, and those of the other days when it is opened. */
export function WeeklySchedule({ schedule }: { schedule: readonly Schedule[] }) {
  const today = findToday(schedule)
  const first = today?.availableTime?.[0]
  return (
    <>
      <h2 className={style.heading}>My Weekly Schedule</h2>
      <details className={style.days}>
        <summary>
          {first ? `Available Today : ${formatTimeSlot(first)}` : 'Not Available'}
          <Icon svg={expand} />
        </summary>
        <dl>
          {schedule.map(
            ({ day, availableTime }, i) =>
              !!availableTime?.length && (
                // biome-ignore lint/suspicious/noArrayIndexKey: days have nothing else for sure
                <div key={i} data-today={schedule[i] === today}>
                  <dt>{formatDayLabel(day)}</dt>
                  <dd>{availableTime.map(formatTimeSlot).join('\n')}</dd>
                </div>
              ),
          )}
        </dl>
        <p>
          Additional hours as time permits. Schedules are based on advisor's availability and are subject to change,
          with or without prior notice.
        </p>
      </details>
    </>
  )
}
