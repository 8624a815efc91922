import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, NotFoundError, path } from '#core/network/index.ts'
import { Mail, Mailbox, type MailboxType, type MailReplyRequest, MailsResponse } from '#data/models/mail.ts'

/** How many mails a page holds. */
export const pageSize = 20

/** The customer's mail, which lies with the marketplace. */
export class MailRepository {
  constructor(private readonly api: ApiClient) {}

  /** Pages count from 0. */
  async fetchMails(box: MailboxType, pageIndex: number): Promise<MailsResponse> {
    const page = await this.api.get(path`mail/${box}`, MailsResponse, { query: { pageIndex, pageSize } })
    return page.with({ data: page.data.map((mail) => inBox(mail, box)) })
  }

  /** The marketplace takes the mail for read from now on. */
  async getMail({ mailId, mailbox }: Mail): Promise<Mail> {
    return inBox(await this.api.get(path`mail/${mailbox}/${mailId}`, Mail), mailbox)
  }

  /** Answers with the mail as the marketplace has stored it. */
  async sendReply(reply: MailReplyRequest): Promise<Mail> {
    return inBox(await this.api.post(path`mail/outbox`, reply, Mail), 'outbox')
  }

  async deleteMails(box: MailboxType, mailIds: readonly number[]) {
    try {
      await this.api.delete(path`mail/${box}/list/${mailIds.join(',')}`)
    } catch (error) {
      // They are gone already: the answer to an earlier try got lost, for example.
      if (!(error instanceof NotFoundError)) throw error
    }
  }

  getMailCounters(): Promise<Mailbox> {
    return this.api.get(path`mail/status`, Mailbox)
  }
}

/** Where a mail lies is known best by who has asked: a sent one may call its folder by any name. */
const inBox = (mail: Mail, box: MailboxType) => mail.with({ boxType: box })

export const mailRepository = new Token<MailRepository>('MailRepository')
