import check from '@material-symbols/svg-400/rounded/check.svg?raw'
import thumbDown from '@material-symbols/svg-400/rounded/thumb_down.svg?raw'
import thumbUp from '@material-symbols/svg-400/rounded/thumb_up.svg?raw'
import { useScreenState } from '#core/controller/index.ts'
import { useController, useNavigation } from '#core/navigation/index.ts'
import type { Transaction } from '#data/models/transactions.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { ProgressRing } from '#ui/controls/progress-ring.tsx'
import style from './technical-problems.module.css'
import { technicalRatingController } from './technical-rating-controller.ts'

/** Asks whether the conversation has worked. The answer stays marked. */
export function TechnicalProblems({ transaction }: { transaction: Transaction }) {
  const navigation = useNavigation()
  const controller = useController(technicalRatingController, transaction)
  const { rating, sending } = useScreenState(controller)

  const describe = () => void navigation.pushNamedRoute('transactionHistoryDetailsFeedback', { extra: { controller } })
  const answers = [
    {
      value: 5,
      label: 'All Good',
      icon: thumbUp,
      look: style.good,
      give: () => controller.add({ type: 'rateSessionGood' }),
    },
    { value: 1, label: 'I Had an Issue', icon: thumbDown, look: style.bad, give: describe },
  ]
  const isOpen = rating === null && sending === null
  return (
    <section className={style.question}>
      <h2>Any Technical Problems?</h2>
      <div className={style.answers}>
        {answers.map(({ value, label, icon, look, give }) => (
          <button
            key={value}
            type="button"
            className={`${style.answer} ${look}`}
            aria-pressed={rating === value}
            aria-disabled={!isOpen}
            data-unchosen={rating !== null && rating !== value}
            onClick={() => isOpen && give()}
          >
            <span className={style.circle}>
              {sending === value ? <ProgressRing size={24} /> : <Icon svg={rating === value ? check : icon} />}
            </span>
            {label}
          </button>
        ))}
      </div>
    </section>
  )
}
