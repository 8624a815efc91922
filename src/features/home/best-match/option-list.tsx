import { useState } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { useController } from '#core/navigation/index.ts'
import { type BestMatchQuestion, BestMatchQuestionOption } from '#data/models/questionnaire.ts'
import { Button } from '#ui/controls/button.tsx'
import { CheckRow } from '#ui/controls/choice-rows.tsx'
import { bestMatchController } from './best-match-controller.ts'
import style from './option-list.module.css'

const ownQuestion = new BestMatchQuestionOption({
  optionId: 0,
  title: 'I want to ask my own question',
  showResultsOption: false,
})

/** Questions that others have about the chosen topic. One's own comes first. */
export function OptionList({ question }: { question: BestMatchQuestion }) {
  const controller = useController(bestMatchController)
  const topicId = useScreenState(controller, ({ selectedTopicId }) => selectedTopicId)
  const [selected, select] = useState<BestMatchQuestionOption>()
  const offered = (question.options ?? []).filter(
    ({ showIfOptionIdSelected }) => showIfOptionIdSelected !== null && showIfOptionIdSelected === topicId,
  )
  const options = offered.some(({ optionId }) => optionId === 0) ? offered : [ownQuestion, ...offered]
  return (
    <div className={style.list}>
      {options.map((option) => (
        <div key={option.optionId} className={style.row} data-selected={option === selected}>
          <CheckRow checked={option === selected} onChange={() => select(option)}>
            {option.title}
          </CheckRow>
        </div>
      ))}
      <Button
        className={style.results}
        disabled={!selected}
        onClick={() => selected && controller.add({ type: 'optionChosen', question, option: selected })}
      >
        Show Results
      </Button>
    </div>
  )
}
