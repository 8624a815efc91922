import { useNavigation, usePage } from '#core/navigation/index.ts'
import { SetUpView } from './set-up-view.tsx'

export default function PreArrangeConversationScreen() {
  const navigation = useNavigation()
  const page = usePage('preArrangeConversation')
  const { listing, kind, onDone } = page.extra
  return (
    <SetUpView
      plan={{ listing, kind, isForLater: true }}
      onDone={onDone}
      onReady={(listing, wallet) =>
        navigation.replace(page, 'arrangeConversation', { extra: { listing, type: kind, wallet } })
      }
    />
  )
}
