import { useNavigation, usePage } from '#core/navigation/index.ts'
import { SetUpView } from './set-up-view.tsx'

export default function PreConversationScreen() {
  const navigation = useNavigation()
  const page = usePage('preConversation')
  const { extra } = page
  const plan = { listing: extra.listing, kind: extra.isChat ? 'chat' : 'call', isForLater: false } as const
  return (
    <SetUpView
      plan={plan}
      onDone={extra.onDone}
      onReady={(listing, wallet) =>
        navigation.replace(page, 'confirmConversation', { extra: { ...extra, listing, wallet } })
      }
    />
  )
}
