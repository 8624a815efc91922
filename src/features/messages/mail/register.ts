import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient } from '#core/network/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { clock } from '#core/timing/index.ts'
import { accountAttentionController } from '#data/customer/account-attention-controller.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { listings, registerAdvisorsServices } from '#features/advisors/index.ts'
import { showFailure, wholeApp } from '#ui/dialogs/index.ts'
import { MailDetailController, mailDetailController } from './mail-detail-controller.ts'
import { MailReplyController, mailReplyController } from './mail-reply-controller.ts'
import { MailRepository, mailRepository } from './mail-repository.ts'
import { MailboxController, mailboxController } from './mailbox-controller.ts'
import { ReplyDrafts, replyDrafts } from './reply-drafts.ts'

export function registerMail(services: ServiceLocator) {
  services.load(registerAdvisorsServices)
  services.lazySingleton(mailRepository, () => new MailRepository(services.get(apiClient), services.get(clock)))
  services.lazySingleton(replyDrafts, () => new ReplyDrafts(services.get(securedStore), services.get(storedUser)))

  services.lazySingleton(mailboxController, () => {
    return new MailboxController({
      mails: services.get(mailRepository),
      attention: services.get(accountAttentionController),
      analytics: services.get(analytics),
    })
  })

  services.factory(mailDetailController, (mail) => {
    const findAdvisor = (listingId: number) => services.get(listings).fetchAdvisor(listingId)
    return new MailDetailController(
      {
        mails: services.get(mailRepository),
        mailbox: services.get(mailboxController),
        findAdvisor,
        analytics: services.get(analytics),
      },
      mail,
    )
  })
  services.factory(mailReplyController, (mail) => {
    return new MailReplyController(
      {
        mails: services.get(mailRepository),
        mailbox: services.get(mailboxController),
        drafts: services.get(replyDrafts),
        showFailure: (error) => void showFailure(wholeApp, error, 'Your reply couldn’t be sent. Please try again.'),
        analytics: services.get(analytics),
      },
      mail,
    )
  })
}
