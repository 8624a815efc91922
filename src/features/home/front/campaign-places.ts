import type { PageStack } from '#core/navigation/index.ts'

export const isLink = (destination: string) => /^https?:\/\//i.test(destination)

/** Campaigns come from outside: they may name a topic, a link, or a page that opens by itself. */
export function isPlace({ routes }: PageStack, destination: string) {
  if (isLink(destination) || destination.startsWith('categories:')) return true
  const route = Object.entries(routes).find(([name]) => name === destination)?.[1]
  return !!route && !('extra' in route && route.extra.needed) && !route.path.includes(':')
}
