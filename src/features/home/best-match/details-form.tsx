import { useRef, useState } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { useController } from '#core/navigation/index.ts'
import { longestName } from '#data/models/account.ts'
import type { BestMatchQuestion } from '#data/models/questionnaire.ts'
import { Button } from '#ui/controls/button.tsx'
import { TextField } from '#ui/fields/text-field.tsx'
import { bestMatchController } from './best-match-controller.ts'
import { isBirthday } from './best-match-state.ts'
import { formatBirthDate, validateBirthDate } from './birth-date-entry.ts'
import { BirthDateFields } from './birth-date-fields.tsx'
import style from './details-form.module.css'

/** Asks for name and birthday. What is known already stands there. */
export function DetailsForm({ question }: { question: BestMatchQuestion }) {
  const controller = useController(bestMatchController)
  const known = useScreenState(controller, ({ name, birthDate }) => ({ name, birthDate }))
  const name = useRef(known.name)
  const [birthDate, setBirthDate] = useState(known.birthDate)
  const [isMissingPart, setMissingPart] = useState(false)

  const next = () => {
    const isBegun = !!(birthDate.month || birthDate.day || birthDate.year)
    const isWhole = !!formatBirthDate(birthDate)
    const hasMistake = Object.values(validateBirthDate(birthDate)).some(Boolean)
    setMissingPart(isBegun && !isWhole)
    // Whoever has mistyped something wants to mend it, not to lose it.
    if (hasMistake || isBegun !== isWhole) return
    const typed = name.current.trim()
    if (typed || isWhole) controller.add({ type: 'detailsEntered', question, name: typed, birthDate })
    else skip()
  }
  const skip = () => controller.add({ type: 'questionSkipped', question })

  return (
    <div className={style.form}>
      {question.questions!.map((field) =>
        isBirthday(field) ? (
          <BirthDateFields
            key={field.id}
            label={field.title}
            entry={birthDate}
            isMissingPart={isMissingPart}
            onChange={setBirthDate}
          />
        ) : (
          <TextField
            key={field.id}
            label={field.title}
            initialText={known.name}
            filled
            isSecret
            input={{ autoComplete: 'given-name', maxLength: longestName }}
            onChange={(text) => {
              name.current = text
            }}
          />
        ),
      )}
      <Button className={style.action} onClick={next}>
        Next
      </Button>
      {question.optional && (
        <Button kind="outlined" className={style.action} onClick={skip}>
          Not right now
        </Button>
      )}
    </div>
  )
}
