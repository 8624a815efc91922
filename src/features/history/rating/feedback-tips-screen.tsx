import close from '@material-symbols/svg-400/rounded/close.svg?raw'
import group from '@material-symbols/svg-400/rounded/group.svg?raw'
import handshake from '@material-symbols/svg-400/rounded/handshake.svg?raw'
import notes from '@material-symbols/svg-400/rounded/notes.svg?raw'
import verified from '@material-symbols/svg-400/rounded/verified_user.svg?raw'
import { usePage } from '#core/navigation/index.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { useFeedbackPolicy } from './feedback-links.tsx'
import style from './feedback-tips-screen.module.css'

const tips = [
  {
    icon: notes,
    title: 'Describe Your Experience',
    text: 'Was the advisor helpful? Would you contact them again?',
  },
  {
    icon: group,
    title: 'Try to Help Others',
    text: 'Your feedback helps other customers decide who to choose.',
  },
  {
    icon: handshake,
    title: 'Be Candid yet Courteous',
    text: 'All Vixo users can see what you write, and you won’t be able to change it later.',
  },
  {
    icon: verified,
    title: 'Be Responsible',
    text: 'Please be responsible, constructive, and following the ',
    endsWithPolicy: true,
  },
]

export default function FeedbackTipsScreen() {
  const page = usePage()
  const openPolicy = useFeedbackPolicy()
  return (
    <TopBarPage title="Tips on Leaving Feedback" backIcon={close} backLabel="Close" onBack={() => page.pop()}>
      <ul className={style.tips}>
        {tips.map(({ icon, title, text, endsWithPolicy }) => (
          <li key={title} className={style.tip}>
            <Icon svg={icon} />
            <div>
              <h2>{title}</h2>
              <p>
                {text}
                {endsWithPolicy && <InlineButton onClick={openPolicy}>Feedback Policy</InlineButton>}
              </p>
            </div>
          </li>
        ))}
      </ul>
    </TopBarPage>
  )
}
