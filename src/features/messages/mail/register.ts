import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient } from '#core/network/index.ts'
import { clock } from '#core/timing/index.ts'
import { accountAttentionController } from '#data/customer/account-attention-controller.ts'
import { draftOf } from '#data/customer/draft.ts'
import { listings, registerAdvisorsServices } from '#features/advisors/index.ts'
import { tellAnywhere } from '#ui/dialogs/index.ts'
import { MailDetailController, mailDetailController } from './mail-detail-controller.ts'
import { MailReplyController, mailReplyController, ReplyDraft } from './mail-reply-controller.ts'
import { MailRepository, mailRepository } from './mail-repository.ts'
import { MailboxController, mailboxController } from './mailbox-controller.ts'

const tellOfDeletion = tellAnywhere('Your messages couldn’t be deleted. Please try again.')

export function registerMail(services: ServiceLocator) {
  services.load(registerAdvisorsServices)
  services.lazySingleton(mailRepository, () => new MailRepository(services.get(apiClient), services.get(clock)))

  services.lazySingleton(mailboxController, () => {
    return new MailboxController({
      mails: services.get(mailRepository),
      attention: services.get(accountAttentionController),
      analytics: services.get(analytics),
      showFailure: tellOfDeletion,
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
        showFailure: tellOfDeletion,
      },
      mail,
    )
  })
  services.factory(mailReplyController, (mail) => {
    return new MailReplyController(
      {
        mails: services.get(mailRepository),
        mailbox: services.get(mailboxController),
        draft: draftOf(services, `reply ${mail.mailId}`, ReplyDraft),
        showFailure: tellAnywhere('Your reply couldn’t be sent. Please try again.'),
        analytics: services.get(analytics),
      },
      mail,
    )
  })
}
