import { useNavigation, usePage } from '#core/navigation/index.ts'
import { SetUpView } from './set-up-view.tsx'

export default function PreArrangeConversationScreen() {
  const navigation = useNavigation()
  const { listing, kind, onDone } = usePage('preArrangeConversation').extra
  return (
    <SetUpView
      plan={{ listing, kind, isForLater: true }}
      onDone={onDone}
      onReady={(listing) => navigation.replace('arrangeConversation', { extra: { listing, type: kind } })}
    />
  )
}
