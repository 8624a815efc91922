import close from '@material-symbols/svg-400/rounded/close.svg?raw'
import group from '@material-symbols/svg-400/rounded/group.svg?raw'
import handshake from '@material-symbols/svg-400/rounded/handshake.svg?raw'
import notes from '@material-symbols/svg-400/rounded/notes.svg?raw'
import verified from '@material-symbols/svg-400/rounded/verified_user.svg?raw'
import { usePage } from '#core/navigation/index.ts'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { TipList } from '#ui/layout/tip-list.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { useFeedbackPolicy } from './feedback-links.tsx'

export default function FeedbackTipsScreen() {
  const page = usePage()
  const openPolicy = useFeedbackPolicy()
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
      text: (
        <>
          {'Please be responsible, constructive, and following the '}
          <InlineButton onClick={openPolicy}>Feedback Policy</InlineButton>
        </>
      ),
    },
  ]
  return (
    <TopBarPage title="Tips on Leaving Feedback" backIcon={close} backLabel="Close" onBack={() => page.pop()}>
      <TipList tips={tips} />
    </TopBarPage>
  )
}
