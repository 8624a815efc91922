import type { Analytics } from '#core/analytics/index.ts'
import { type Emit, Pager, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { orNothing, reportFault } from '#core/network/index.ts'
import type { AccountAttentionController } from '#data/customer/account-attention-controller.ts'
import type { Mail, MailboxType } from '#data/models/mail.ts'
import { type MailRepository, pageSize } from './mail-repository.ts'

type MailboxEvent =
  /** The customer comes to the mailbox: the inbox lies in front. */
  | { type: 'opened' }
  /** The customer pulls a folder down. */
  | { type: 'refresh'; box: MailboxType }
  /** The customer is back in front of the mailbox. */
  | { type: 'catchUp' }
  | { type: 'loadMore'; box: MailboxType }
  | { type: 'openMail'; mail: Mail }
  | { type: 'changeTab'; box: MailboxType }
  | { type: 'setEditMode' }
  | { type: 'cancelEditMode' }
  | { type: 'selectAll' }
  | { type: 'toggleSelection'; mailId: number }
  | { type: 'deleteSelectedMails' }
  /** On its own page, by the customer, who comes back from there unless they have left it before. */
  | { type: 'mailDeleted'; mail: Mail; hasLeft: boolean }
  /** A reply has left, though it may have come without an answer: then there is no `mail` yet. */
  | { type: 'replySent'; mail?: Mail }
  /** The customer goes back from the reply that they have just sent. */
  | { type: 'sentReplyLeft' }

interface Folder {
  readonly mails: readonly Mail[]
  /** Also of those that aren't loaded; null before the first answer. */
  readonly totalItems: number | null
  readonly hasMore: boolean
  readonly isLoading: boolean
  readonly hasFailed: boolean
  readonly isLoadingMore: boolean
  readonly hasLoadingMoreFailed: boolean
}

interface MailState extends Readonly<Record<MailboxType, Folder>> {
  /** The folder in front. */
  readonly currentTab: MailboxType
  readonly isEditMode: boolean
  /** The ids of mails in the folder in front. */
  readonly selectedMails: readonly number[]
  readonly isDeletingMails: boolean
}

const unloaded: Folder = {
  mails: [],
  totalItems: null,
  hasMore: false,
  isLoading: false,
  hasFailed: false,
  isLoadingMore: false,
  hasLoadingMoreFailed: false,
}

interface Services {
  readonly mails: MailRepository
  readonly attention: AccountAttentionController
  readonly analytics: Analytics
  /** Mails couldn't be deleted. The customer may have left the mailbox by then. */
  readonly showFailure: (error: unknown) => void
}

/** The customer's mailbox. It outlives its page, so that the customer finds it as they have left it. */
export class MailboxController extends ScreenController<MailboxEvent, MailState> {
  readonly #services: Services
  readonly #pagers = { inbox: this.#pagerOf('inbox'), outbox: this.#pagerOf('outbox') }
  #newestCount = 0

  constructor(services: Services) {
    super({
      inbox: unloaded,
      outbox: unloaded,
      currentTab: 'inbox',
      isEditMode: false,
      selectedMails: [],
      isDeletingMails: false,
    })
    this.#services = services
    const { mails, analytics } = services
    const show = (box: MailboxType) => ({ currentTab: box, isEditMode: false, selectedMails: [] })

    this.handle({
      opened: async (_, emit) => {
        emit.with(show('inbox'))
        await Promise.all([this.#refreshInbox(emit), this.#load('outbox', emit)])
      },
      refresh: ({ box }, emit) => (box === 'inbox' ? this.#refreshInbox(emit) : this.#load(box, emit)),
      catchUp: async (_, emit) => {
        await Promise.all([this.#load(this.state.currentTab, emit, 'catchUp'), this.#countMails()])
      },
      loadMore: async ({ box }, emit) => {
        const { totalItems } = this.state[box]
        await this.#load(box, emit, 'loadMore')
        // Mails have come or gone, so that this page doesn't follow the one before it.
        if (this.state[box].totalItems !== totalItems) await this.#load(box, emit)
      },

      openMail: async ({ mail }, emit) => {
        this.#trackMessageViewed(mail)
        if (mail.isRead) return
        const read = await orNothing(mails.getMail(mail))
        if (read?.mailId !== mail.mailId || !read.isRead) return
        this.#edit(mail.mailbox, emit, (mails) =>
          mails.map((other) => (other.mailId === read.mailId ? other.with({ isRead: true }) : other)),
        )
        await this.#countMails()
      },

      changeTab: ({ box }, emit) => {
        if (box === 'inbox') this.#trackInboxViewed(this.state.inbox.totalItems ?? 0)
        else analytics.trackEvent('Vixo Mail - Sent Viewed', { mail_count: this.state.outbox.mails.length })
        emit.with(show(box))
      },
      setEditMode: (_, emit) => emit.with({ isEditMode: true }),
      cancelEditMode: (_, emit) => emit.with({ isEditMode: false, selectedMails: [] }),
      selectAll: (_, emit) => {
        emit.with({ selectedMails: this.state[this.state.currentTab].mails.map(({ mailId }) => mailId) })
      },
      toggleSelection: ({ mailId }, emit) => {
        const { selectedMails } = this.state
        const others = selectedMails.filter((id) => id !== mailId)
        emit.with({ selectedMails: others.length < selectedMails.length ? others : [...others, mailId] })
      },

      deleteSelectedMails: whenIdle(async (_, emit) => {
        const { currentTab: box, selectedMails } = this.state
        emit.with({ isDeletingMails: true })
        try {
          await mails.deleteMails(box, selectedMails)
          this.#edit(box, emit, (mails) => mails.filter(({ mailId }) => !selectedMails.includes(mailId)))
          emit.with({ isDeletingMails: false, selectedMails: [] })
          if (box === 'inbox' && this.state.currentTab === box) emit.with({ isEditMode: false })
        } catch (error) {
          emit.with({ isDeletingMails: false })
          services.showFailure(error)
          reportFault(error)
        }
        // Also after a failure: only the answer may have got lost.
        this.add({ type: 'refresh', box })
      }),
      mailDeleted: ({ mail, hasLeft }, emit) => {
        this.#edit(mail.mailbox, emit, (mails) => mails.filter(({ mailId }) => mailId !== mail.mailId))
        if (!hasLeft) emit.with(show(mail.mailbox))
        this.add({ type: 'refresh', box: mail.mailbox })
      },

      replySent: async ({ mail }, emit) => {
        if (mail) {
          emit.with(show('outbox'))
          this.#trackMessageViewed(mail)
        }
        await this.#load('outbox', emit)
      },
      sentReplyLeft: () =>
        analytics.trackEvent('Vixo Mail - Sent Viewed', { mail_count: this.state.outbox.totalItems ?? 0 }),
    })
  }

  #pagerOf(box: MailboxType) {
    return new Pager<Mail>(
      async (pageNumber, limit) => {
        const pages = Array.from({ length: limit / pageSize }, (_, i) => pageNumber - 1 + i)
        const replies = await Promise.all(pages.map((page) => this.#services.mails.fetchMails(box, page)))
        return { rows: replies.flatMap(({ data }) => data), totalCount: replies[0]!.state.totalItems }
      },
      ({ mailId }) => mailId,
      pageSize,
    )
  }

  async #refreshInbox(emit: Emit<MailState>) {
    const [, counters] = await Promise.all([this.#load('inbox', emit), this.#countMails()])
    if (counters && !this.state.inbox.hasFailed) this.#trackInboxViewed(counters.totalMails)
  }

  async #load(box: MailboxType, emit: Emit<MailState>, how: 'reload' | 'catchUp' | 'loadMore' = 'reload') {
    const pager = this.#pagers[box]
    const isMore = how === 'loadMore'
    emit.with({
      [box]: {
        ...this.state[box],
        ...(isMore ? { isLoadingMore: true, hasLoadingMoreFailed: false } : { isLoading: true, hasFailed: false }),
      },
    })
    // A newer load has taken over otherwise, and ends what this one has begun.
    const end = (changes: Partial<Folder>) =>
      emit.with({ [box]: { ...this.state[box], isLoading: false, isLoadingMore: false, ...changes } })
    try {
      if (!(await pager[how]())) return
      // Where nothing comes nothing is left, whatever the count says.
      const totalItems = pager.rows.length && pager.totalCount
      end({ mails: pager.rows, totalItems, hasMore: pager.hasMore })
      if (this.state.currentTab !== box) return
      const isThere = (id: number) => pager.rows.some(({ mailId }) => mailId === id)
      emit.with({ selectedMails: this.state.selectedMails.filter(isThere) })
      if (pager.rows.length === 0) emit.with({ isEditMode: false })
    } catch (error) {
      end(isMore ? { hasLoadingMoreFailed: true } : { hasFailed: true })
      reportFault(error)
    }
  }

  #edit(box: MailboxType, emit: Emit<MailState>, edit: (mails: readonly Mail[]) => readonly Mail[]) {
    const pager = this.#pagers[box]
    const { totalItems: before } = this.state[box]
    const { length } = pager.rows
    pager.edit(edit)
    const totalItems = before && before - (length - pager.rows.length)
    emit.with({ [box]: { ...this.state[box], mails: pager.rows, totalItems } })
  }

  /** Tells all who show how many mails are unread. Of two counts that are under way the newer one holds. */
  async #countMails() {
    const count = ++this.#newestCount
    const counters = await orNothing(this.#services.mails.getMailCounters())
    if (counters && count === this.#newestCount)
      this.#services.attention.add({ type: 'mailsCounted', unreadMails: counters.unreadMails })
    return counters
  }

  #trackInboxViewed(count: number) {
    const { analytics, attention } = this.#services
    const { unreadMails } = attention.state
    analytics.trackEvent('Vixo Mail - Inbox Viewed', { mail_count: count, mail_unread_count: unreadMails ?? 0 })
  }

  #trackMessageViewed({ recipientId, senderId, mailbox, receivedDate }: Mail) {
    this.#services.analytics.trackEvent('Vixo Mail - Message Viewed', {
      recipient_uid: recipientId,
      sender_uid: senderId,
      source: mailbox === 'outbox' ? 'sent' : 'inbox',
      sent_time: String(receivedDate),
    })
  }
}

export const mailboxController = new Token<MailboxController>('MailboxController')
