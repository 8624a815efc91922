import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { appLogger } from '#core/logger/app-logger.ts'
import { ApiClient, apiClient, connectivityWatcher, logWriter } from '#core/network/index.ts'
import { phone } from '#core/platform/index.ts'
import { pushService } from '#core/push/push-service.ts'
import { realTime } from '#core/realtime/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { clock } from '#core/timing/index.ts'
import { text } from '#core/values/index.ts'
import { appConfig, serviceSettings } from '#data/configuration.ts'
import { draftOf } from '#data/customer/draft.ts'
import { phones } from '#data/customer/phones.ts'
import { registerPhones } from '#data/customer/register-phones.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { userAccounts } from '#data/customer/user-accounts.ts'
import { availabilityChannelManager, listings, registerAdvisorsServices } from '#features/advisors/index.ts'
import { registerHistoryServices, sessionFeedback, transactions } from '#features/history/index.ts'
import { tellAnywhere } from '#ui/dialogs/index.ts'
import { ChatInitiationController, chatInitiationController } from './connect/chat-initiation-controller.ts'
import { TextCorrection } from './correction/text-correction.ts'
import { TextCorrectionController, textCorrectionController } from './correction/text-correction-controller.ts'
import { AdvisorStatusesController, advisorStatusesController } from './past/advisor-statuses-controller.ts'
import { AdvisorTranscriptsController, advisorTranscriptsController } from './past/advisor-transcripts-controller.ts'
import { ChatTranscriptsController, chatTranscriptsController } from './past/chat-transcripts-controller.ts'
import { TranscriptController, transcriptController } from './past/transcript-controller.ts'
import { Transcripts, transcripts } from './past/transcripts.ts'
import { chatSessionRepository } from './session/chat-sessions.ts'
import { registerChatSessions } from './session/register.ts'
import { unfinishedChats } from './session/unfinished-chat.ts'
import { ChatSessionController, chatSessionController } from './talk/chat-session-controller.ts'

export function registerChatServices(services: ServiceLocator) {
  services.load(registerPhones)
  services.load(registerAdvisorsServices)
  services.load(registerHistoryServices)
  services.load(registerChatSessions)
  services.lazySingleton(transcripts, () => new Transcripts(services.get(apiClient), services.get(storedUser)))

  services.factory(transcriptController, (chat) => {
    return new TranscriptController(services.get(transcripts), services.get(storedUser), chat)
  })
  services.factory(chatTranscriptsController, () => {
    const fail = tellAnywhere('Your chat transcripts couldn’t be deleted. Please try again.')
    return new ChatTranscriptsController(services.get(transcripts), services.get(analytics), fail)
  })
  services.factory(advisorTranscriptsController, (chats) => {
    return new AdvisorTranscriptsController(services.get(transcripts), chats)
  })
  services.factory(advisorStatusesController, () => {
    return new AdvisorStatusesController(services.get(listings), services.get(availabilityChannelManager))
  })

  services.factory(chatInitiationController, (payload) => {
    const surroundings = {
      sessions: services.get(chatSessionRepository),
      unfinished: services.get(unfinishedChats),
      transcripts: services.get(transcripts),
      user: services.get(storedUser),
      accounts: services.get(userAccounts),
      phones: services.get(phones),
      analytics: services.get(analytics),
      realTime: services.get(realTime),
      store: services.get(securedStore),
      connectivity: services.get(connectivityWatcher),
      log: services.get(logWriter),
      logger: services.get(appLogger),
      phone,
      clock: services.get(clock),
    }
    return new ChatInitiationController(surroundings, payload)
  })
  services.factory(chatSessionController, (live) => {
    return new ChatSessionController(live, {
      sessions: services.get(chatSessionRepository),
      feedback: services.get(sessionFeedback),
      transactions: services.get(transactions),
      connectivity: services.get(connectivityWatcher),
      notifications: services.get(pushService),
      lifeCycle: phone.lifeCycle,
      clock: services.get(clock),
      draft: draftOf(services, `line to ${live.parts.payload.listing.id}`, text),
    })
  })
  services.factory(textCorrectionController, () => {
    const api = new ApiClient(services.get(serviceSettings).textCompletionURL)
    const correction = new TextCorrection(api, services.get(appConfig).aiConfig)
    return new TextCorrectionController(correction, services.get(clock))
  })
}
