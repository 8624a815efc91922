import { useNavigation, usePage } from '#core/navigation/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { EmptyResultsView } from '#ui/layout/empty-results-view.tsx'

/** Names the page, and leads back. From home no way does. */
export default function UnbuiltScreen() {
  const navigation = useNavigation()
  const page = usePage()
  return (
    <main>
      <EmptyResultsView title={page.name} message="This page is still to come.">
        {page.name !== navigation.home && (
          <Button kind="outlined" onClick={() => void navigation.back()}>
            Back
          </Button>
        )}
      </EmptyResultsView>
    </main>
  )
}
