import { usePage } from '#core/navigation/index.ts'
import { ErrorDetailsView } from './error-details-view.tsx'

export default function ErrorDetailsScreen() {
  return <ErrorDetailsView details={usePage('vixoErrorPage').extra} />
}
