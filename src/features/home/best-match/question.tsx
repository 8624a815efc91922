import { useScreenState } from '#core/controller/index.ts'
import { useController, usePage } from '#core/navigation/index.ts'
import type { BestMatchQuestion, BestMatchQuestionOption } from '#data/models/questionnaire.ts'
import { Button } from '#ui/controls/button.tsx'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { bestMatchController } from './best-match-controller.ts'
import { DetailsForm } from './details-form.tsx'
import { OptionList } from './option-list.tsx'
import style from './question.module.css'
import { openSkills } from './skills-dialog.tsx'

interface Props {
  question: BestMatchQuestion
}

const disclaimer = 'Disclaimer: Vixo values your privacy and will never share this information with third parties.'

export function Question({ question }: Props) {
  const page = usePage()
  const controller = useController(bestMatchController)
  const topic = useScreenState(controller, ({ selectedTopicTitle }) => selectedTopicTitle)
  const asksForDetails = !!question.questions?.length
  const learnMore = () => {
    controller.add({ type: 'learnMoreClicked' })
    void openSkills(page)
  }
  return (
    <div className={style.question}>
      <h2 className={style.title}>{question.title.replaceAll('<Substitute/>', topic)}</h2>
      {(asksForDetails || question.subTitle) && (
        <p className={style.subtitle}>
          {asksForDetails ? disclaimer : question.subTitle}
          {question.templateName.toLowerCase() === 'skills' && (
            <InlineButton onClick={learnMore}>Learn more</InlineButton>
          )}
        </p>
      )}
      <Answers question={question} />
    </div>
  )
}

function Answers({ question }: Props) {
  if (question.questions?.length) return <DetailsForm question={question} />
  if (question.type === 'questionList') return question.options?.length ? <OptionList question={question} /> : null
  return <OptionButtons question={question} />
}

function OptionButtons({ question }: Props) {
  const controller = useController(bestMatchController)
  const options = [...(question.options ?? [])].sort((a, b) =>
    a.position === null || b.position === null ? 0 : a.position - b.position,
  )
  const choose = (option: BestMatchQuestionOption) => controller.add({ type: 'optionChosen', question, option })
  if (options.length === 2) {
    return (
      <div className={style.two}>
        {options.map((option, i) => (
          <Button key={option.optionId} kind={i === 0 ? 'filled' : 'outlined'} onClick={() => choose(option)}>
            {option.title}
          </Button>
        ))}
      </div>
    )
  }
  return (
    <div className={style.tiles}>
      {options.map((option) => (
        <button key={option.optionId} type="button" className={style.tile} onClick={() => choose(option)}>
          {option.title}
        </button>
      ))}
    </div>
  )
}
