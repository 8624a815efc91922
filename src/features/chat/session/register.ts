import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient, connectivityWatcher } from '#core/network/index.ts'
import { phone } from '#core/platform/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { clock } from '#core/timing/index.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { ChatSessionRepository, chatSessionRepository } from './chat-sessions.ts'
import { UnfinishedChats, unfinishedChats } from './unfinished-chat.ts'

export { unfinishedChats }

/** What ends a chat, also one that the app's last run has left. */
export function registerChatSessions(services: ServiceLocator) {
  services.lazySingleton(chatSessionRepository, () => new ChatSessionRepository(services.get(apiClient), phone.name))
  services.lazySingleton(unfinishedChats, () => {
    return new UnfinishedChats({
      user: services.get(storedUser),
      sessions: services.get(chatSessionRepository),
      store: services.get(securedStore),
      balance: services.get(customerBalance),
      connectivity: services.get(connectivityWatcher),
      clock: services.get(clock),
    })
  })
}
