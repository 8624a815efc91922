import { useCallback, useSyncExternalStore } from 'react'
import { loadScreen, useNavigation } from '#core/navigation/index.ts'
import { traffic } from '#core/timing/index.ts'
import { useAfterFirstPaint } from '#ui/after-first-paint.ts'
import type { routes } from '../routes/index.ts'

type Name = keyof typeof routes

/** What the rows of a list open, and the next steps of whoever is new, signs in or sets up a conversation. */
const opened: Partial<Record<string, readonly Name[]>> = {
  onboarding: ['bestMatch', 'auth', 'signIn'],
  bestMatch: ['advisorsListBottomNav'],
  advisorsListBottomNav: ['filterAndSort'],
  auth: ['signUp', 'signIn'],
  preConversation: ['addUpdateCardWeb', 'confirmConversation'],
  confirmConversation: ['preConversationFunds', 'chatConnect', 'call'],
  chatConnect: ['chatConversation', 'chatNotConnected'],
  chatConversation: ['midChatFunds', 'feedbackAndReview'],
  preArrangeConversation: ['arrangeConversation'],
  arrangeConversation: ['smsNotification', 'arrangeConversationList'],
  account: ['addFunds', 'transaction', 'rewards', 'myOffers', 'mail', 'chatTranscript', 'settings'],
  mail: ['mailDetail'],
  mailDetail: ['mailDetailReply'],
  notificationsAndOffers: ['notificationsAndOffersDetails'],
  myOffers: ['offerDetails'],
  transaction: ['transactionDetails'],
  feedbackCenter: ['feedbackAndReview', 'chatConversation'],
  chatTranscript: ['chatTranscriptDetails'],
  chatTranscriptDetails: ['chatConversation'],
  horoscopes: ['horoscopesDetail'],
} satisfies Partial<Record<Name, readonly Name[]>>

/** Every way leads home at some time, from there to an advisor or to another tab, and to a conversation. */
const always: readonly Name[] = [
  'home',
  'advisorDetail',
  'topics',
  'favorite',
  'account',
  'horoscopes',
  'preConversation',
]

/**
 * Loads the code of the pages that a tap opens from here while the customer still reads. On a slow line they would wait for
 * it, and only then for what the page shows.
 */
export function NextScreens() {
  const navigation = useNavigation()
  const { routes } = navigation
  const name = useSyncExternalStore(navigation.listen, () => navigation.top.name)
  const load = useCallback(async () => {
    // One after the other, and only while nobody waits for anything else: all at once they would keep a slow line busy.
    for (const next of [...(opened[name] ?? []), ...always]) {
      await traffic.calm()
      if (navigation.top.name !== name) return
      await loadScreen(routes[next])
    }
  }, [name, navigation, routes])
  useAfterFirstPaint(load)
  return null
}
