import { useNavigation } from '#core/navigation/index.ts'
import { AppTopBar } from '#ui/layout/app-top-bar.tsx'

/** Covers a piece, to see what it does then. */
export default function PageAbove() {
  const navigation = useNavigation()
  return (
    <div>
      <AppTopBar title="A page above" onBack={() => void navigation.back()} />
    </div>
  )
}
