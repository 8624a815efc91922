import type { Clock } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, NotFoundError, path } from '#core/network/index.ts'
import { Once } from '#core/network/once.ts'
import { Mail, Mailbox, type MailboxType, type MailReplyRequest, MailsResponse } from '#data/models/mail.ts'

/** How many mails a page holds. */
export const pageSize = 20

/** The customer's mail, which lies with the marketplace. */
export class MailRepository {
  readonly #replies: Once<Mail>

  constructor(
    private readonly api: ApiClient,
    clock: Clock,
  ) {
    this.#replies = new Once(clock)
  }

  /** Pages count from 0. */
  async fetchMails(box: MailboxType, pageIndex: number): Promise<MailsResponse> {
    const page = await this.api.get(path`mail/${box}`, MailsResponse, { query: { pageIndex, pageSize } })
    return page.with({ data: page.data.map((mail) => inBox(mail, box)) })
  }

  /** The marketplace takes the mail for read from now on. */
  async getMail({ mailId, mailbox }: Mail): Promise<Mail> {
    return inBox(await this.api.get(path`mail/${mailbox}/${mailId}`, Mail), mailbox)
  }

  /** Answers with the mail as it stands in its folder. */
  sendReply(reply: MailReplyRequest): Promise<Mail> {
    const { subject, body } = reply
    return this.#replies.make(nameOf(reply), {
      send: async () => fromOutbox(inBox(await this.api.post(path`mail/outbox`, reply, Mail), 'outbox')),
      find: async () => {
        const { data } = await this.fetchMails('outbox', 0)
        // Lists may come without the letters.
        return data.find((mail) => mail.subject === subject && (mail.body ?? body) === body)
      },
    })
  }

  /**
   * What has become of a reply that was sent from a page which is gone, maybe before the app ended. Fails where it isn't
   * found; where nobody could look, `sendReply` looks again first.
   */
  findReply(reply: MailReplyRequest): Promise<Mail> {
    const name = nameOf(reply)
    const find = async () => {
      const { data } = await this.fetchMails('outbox', 0)
      return data.find(({ subject, body }) => subject === reply.subject && body === reply.body)
    }
    return this.#replies.follow(name) ?? this.#replies.resume(name, undefined, find, 0)
  }

  async deleteMails(box: MailboxType, mailIds: readonly number[]) {
    try {
      await this.api.delete(path`mail/${box}/list/${mailIds.join(',')}`, null, { isRepeatable: true })
    } catch (error) {
      // They are gone already: the answer to an earlier try got lost, for example.
      if (!(error instanceof NotFoundError)) throw error
    }
  }

  getMailCounters(): Promise<Mailbox> {
    return this.api.get(path`mail/status`, Mailbox)
  }
}

const nameOf = ({ inReferenceToMailId, subject, body }: MailReplyRequest) =>
  [inReferenceToMailId, subject, body].join('\n')

/** Where a mail lies is known best by who has asked: a sent one may call its folder by any name. */
const inBox = (mail: Mail, box: MailboxType) => mail.with({ boxType: box })

/** The answer to a reply names the customer as its sender. In the mailbox the advisor stands there. */
const fromOutbox = (mail: Mail) =>
  mail.with({
    senderName: mail.recipientName ?? '',
    recipientName: mail.senderName,
    senderId: mail.recipientId,
    recipientId: mail.senderId,
  })

export const mailRepository = new Token<MailRepository>('MailRepository')
