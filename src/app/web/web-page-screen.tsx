import { usePage } from '#core/navigation/index.ts'
import { WebPageView } from '#ui/web/web-page-view.tsx'

/** Any page from outside: help, policies, agreements, support. */
export default function WebPageScreen() {
  const page = usePage<'webView' | 'webViewParent'>()
  return <WebPageView {...page.extra} onClose={() => page.pop()} />
}
