import { useEffect, useState } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { useController } from '#core/navigation/index.ts'
import style from './correction-suggestion.module.css'
import { textCorrectionController } from './text-correction-controller.ts'

interface Props {
  /** What stands in the field. */
  text: string
  onReplace(text: string): void
}

const duration = 5_000

/** Offers a correction of what the customer is writing, for a moment, and only as long as they haven't written on. */
export function CorrectionSuggestion({ text, onReplace }: Props) {
  const controller = useController(textCorrectionController)
  const correction = useScreenState(controller)
  const [dismissed, setDismissed] = useState(correction)
  const { correctedMessage } = correction
  const isOffered =
    correction !== dismissed && correction.text === text && correctedMessage && correctedMessage !== text

  useEffect(() => controller.add({ type: 'textChanged', text }), [controller, text])
  useEffect(() => {
    if (!isOffered) return
    const timer = setTimeout(() => setDismissed(correction), duration)
    return () => clearTimeout(timer)
  }, [isOffered, correction])

  return (
    isOffered && (
      <div className={style.bar} role="status">
        <p>{correctedMessage}</p>
        <button onPointerDown={(event) => event.preventDefault()} onClick={() => onReplace(correctedMessage)}>
          Replace
        </button>
      </div>
    )
  )
}
