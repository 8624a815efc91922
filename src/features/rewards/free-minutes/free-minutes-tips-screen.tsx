import event from '@material-symbols/svg-400/rounded/event.svg?raw'
import gift from '@material-symbols/svg-400/rounded/featured_seasonal_and_gifts.svg?raw'
import info from '@material-symbols/svg-400/rounded/info.svg?raw'
import join from '@material-symbols/svg-400/rounded/join.svg?raw'
import timer from '@material-symbols/svg-400/rounded/timer.svg?raw'
import { useNavigation, usePage } from '#core/navigation/index.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { TipList } from '#ui/layout/tip-list.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import style from './free-minutes-tips-screen.module.css'

const tips = [
  {
    icon: gift,
    title: 'How do I receive free minutes?',
    text: 'Advisors can send you free minutes after you have had a reading with them, if they choose to do so.',
  },
  {
    icon: timer,
    title: 'How do free minutes work?',
    text: 'If an advisor has sent you free minutes, they are automatically applied to your next reading with them!',
  },
  {
    icon: join,
    title: 'Can I combine my free minutes?',
    text: 'Free minutes cannot be combined in one reading, even if they are from the same advisor.',
  },
  { icon: event, title: 'When do my free minutes expire?', text: 'Free minutes expire 14 days after being sent.' },
]

/** How free minutes work. */
export default function FreeMinutesTipsScreen() {
  const navigation = useNavigation()
  const { extra } = usePage('freeMinutesTips')
  return (
    <TopBarPage title="Free Minutes">
      <div className={style.body}>
        <TipList tips={tips} />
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
