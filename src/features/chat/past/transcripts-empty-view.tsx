import noTranscripts from '#assets/pictures/no-transcripts.svg'
import { useNavigation } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { EmptyResultsView } from '#ui/layout/empty-results-view.tsx'

export function TranscriptsEmptyView() {
  const navigation = useNavigation()
  return (
    <EmptyResultsView
      image={noTranscripts}
      title="No Chats Yet"
      message={'Your chat transcripts with\nan advisor will be available here.'}
    >
      <Button isWide onClick={() => navigation.navigateToRoute('topics')}>
        Explore categories
      </Button>
    </EmptyResultsView>
  )
}
