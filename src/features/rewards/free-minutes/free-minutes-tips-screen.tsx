import clock from '@material-symbols/svg-400/rounded/event.svg?raw'
import gift from '@material-symbols/svg-400/rounded/featured_seasonal_and_gifts.svg?raw'
import info from '@material-symbols/svg-400/rounded/info.svg?raw'
import join from '@material-symbols/svg-400/rounded/join.svg?raw'
import timer from '@material-symbols/svg-400/rounded/timer.svg?raw'
import { useNavigation, usePage } from '#core/navigation/index.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import style from './free-minutes-tips-screen.module.css'

const tips = [
  [
    gift,
    'How do I receive free minutes?',
    'Advisors can send you free minutes after you have had a reading with them, if they choose to do so.',
  ],
  [
    timer,
    'How do free minutes work?',
    'If an advisor has sent you free minutes, they are automatically applied to your next reading with them!',
  ],
  [
    join,
    'Can I combine my free minutes?',
    'Free minutes cannot be combined in one reading, even if they are from the same advisor.',
  ],
  [clock, 'When do my free minutes expire?', 'Free minutes expire 14 days after being sent.'],
] as const

/** How free minutes work. */
export default function FreeMinutesTipsScreen() {
  const navigation = useNavigation()
  const { extra } = usePage('freeMinutesTips')
  return (
    <TopBarPage title="Free Minutes" onBack={() => void navigation.back()}>
      <div className={style.body}>
        {tips.map(([icon, question, answer]) => (
          <section key={question} className={style.tip}>
            <Icon svg={icon} />
            <h2>{question}</h2>
            <p>{answer}</p>
          </section>
        ))}
        <p className={style.more}>
          <Icon svg={info} />
          <span>
            {'Read more on our '}
            <InlineButton onClick={() => void navigation.pushNamedRoute('webViewParent', { extra })}>
              Help Page
            </InlineButton>
          </span>
        </p>
      </div>
    </TopBarPage>
  )
}
