import { useCallback, useSyncExternalStore } from 'react'
import { loadScreen, useNavigation } from '#core/navigation/index.ts'
import { useAfterFirstPaint } from '#ui/after-first-paint.ts'
import type { routes } from '../routes/index.ts'

type Name = keyof typeof routes

/** What the rows of a list open. */
const opened: Partial<Record<string, readonly Name[]>> = {
  mail: ['mailDetail'],
  notificationsAndOffers: ['notificationsAndOffersDetails'],
  myOffers: ['offerDetails'],
  transaction: ['transactionDetails'],
  feedbackCenter: ['feedbackAndReview', 'chatConversation'],
  chatTranscript: ['chatTranscriptDetails'],
  chatTranscriptDetails: ['chatConversation'],
  horoscopes: ['horoscopesDetail'],
} satisfies Partial<Record<Name, readonly Name[]>>

/** Every way leads home at some time, and to an advisor. */
const always: readonly Name[] = ['home', 'advisorDetail']

/**
 * Loads the code of the pages that a tap opens from here while the customer still reads. On a slow line they would wait for
 * it, and only then for what the page shows.
 */
export function NextScreens() {
  const navigation = useNavigation()
  const { routes } = navigation
  const name = useSyncExternalStore(navigation.listen, () => navigation.top.name)
  const load = useCallback(
    () => Promise.all([...always, ...(opened[name] ?? [])].map((next) => loadScreen(routes[next]))),
    [name, routes],
  )
  useAfterFirstPaint(load)
  return null
}
