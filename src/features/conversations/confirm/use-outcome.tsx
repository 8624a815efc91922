import { useReactions } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation, usePage } from '#core/navigation/index.ts'
import { deepLinkRouter } from '#features/links/index.ts'
import { openFullScreenDialog, showErrorDialog, showFailure, showMessageDialog } from '#ui/dialogs/index.ts'
import { CallRefusedError } from '../call/call-repository.ts'
import { AdvisorOfflineSheet } from './advisor-offline-sheet.tsx'
import type { ConfirmConversationController } from './confirm-conversation-controller.ts'

/** Leads on to the conversation, or says why there is none. */
export function useOutcome(controller: ConfirmConversationController) {
  const navigation = useNavigation()
  const page = usePage()
  const insist = (message?: string) => showErrorDialog(page, message, { isBlocking: true })

  useReactions(controller, ({ isChat, outcome }) =>
    outcome?.take(async (outcome) => {
      switch (outcome.type) {
        case 'chatConfirmed': {
          // Links and pushes would lead the customer away from a chat that is about to begin.
          const release = services.get(deepLinkRouter).hold()
          return navigation.pushNamedRoute('chatConnect', { extra: outcome.payload }).then(release)
        }
        // These take the place of this page: whoever comes back from them isn't asked to begin once more.
        case 'callPlaced':
          return navigation.replace(page, 'call', { extra: { listing: outcome.listing } })
        case 'advisorTaken':
          return navigation.replace(page, isChat ? 'chatNotConnected' : 'callNotConnected', {
            extra: { listing: outcome.listing },
          })
        case 'advisorOffline':
          return openFullScreenDialog(page, () => <AdvisorOfflineSheet listing={outcome.listing} />, {
            isBlocking: true,
          })
        case 'notTheirTurn':
          await insist(outcome.message)
          return navigation.replace(page, 'advisorDetail', { extra: { keyListing: outcome.listing } })
        case 'noSuchConversation':
          await insist()
          if (page.isOpen) navigation.navigateToRoute('home')
          return
        case 'callInDoubt':
          return showMessageDialog(page, {
            title: 'Not Confirmed Yet',
            message:
              'The answer got lost on its way, so your phone may ring in a moment. If it doesn’t, please try again.',
          })
        case 'failed':
          return outcome.error instanceof CallRefusedError
            ? showErrorDialog(page, outcome.error.message)
            : showFailure(page, outcome.error)
      }
    }),
  )
}
