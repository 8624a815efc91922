import { createRoot } from 'react-dom/client'
import {
  followInBrowser,
  NavigationContext,
  needed,
  optional,
  PageStack,
  PageStackView,
} from '#core/navigation/index.ts'
import '#ui/theme/theme.css'

/** An app of nothing but lists, each of which opens the next one. No reload can bring those back that are notes. */
export const routes = {
  home: { path: '/home', hasBar: true, load: () => import('./list.tsx') },
  list: { path: '/list/:number', result: optional<string>(), load: () => import('./list.tsx') },
  note: { path: '/note', extra: needed<() => void>(), load: () => import('./list.tsx') },
} as const

const stack = new PageStack(routes, 'home') as unknown as PageStack
followInBrowser(stack)
createRoot(document.getElementById('root')!).render(
  <NavigationContext value={stack}>
    <div style={{ display: 'grid', height: '100dvh' }}>
      <PageStackView Bar={() => null} Failure={({ error }) => <p>{String(error)}</p>} />
    </div>
  </NavigationContext>,
)
