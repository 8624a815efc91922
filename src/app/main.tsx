import { reportAppError } from './start-up/error-hooks.ts'
import '#ui/theme/theme.css'
import { createRoot } from 'react-dom/client'
import { start } from './start-up/start.tsx'
import { StartFailure } from './start-up/start-failure.tsx'

const report = (error: unknown) => {
  console.error(error)
  reportAppError(error)
}
const root = createRoot(document.getElementById('root')!, { onCaughtError: report, onUncaughtError: report })

start(root).catch((error) => {
  report(error)
  root.render(<StartFailure />)
})
