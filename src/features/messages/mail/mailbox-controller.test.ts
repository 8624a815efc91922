import { beforeEach, expect, test } from 'vitest'
import type { TestMarketplace } from '#core/network/test-marketplace.ts'
import type { AccountAttentionController } from '#data/customer/account-attention-controller.ts'
import { Listing } from '#data/models/listing.ts'
import { MailDetailController } from './mail-detail-controller.ts'
import type { MailboxController } from './mailbox-controller.ts'
import { openMailbox } from './test-mailbox.ts'

let opened: Awaited<ReturnType<typeof openMailbox>>
let market: TestMarketplace
let mailbox: MailboxController
let attention: AccountAttentionController

beforeEach(async () => {
  opened = await openMailbox()
  market = opened.market
  mailbox = opened.mailbox
  attention = opened.attention
})

const inbox = () => mailbox.state.inbox
const ids = () => inbox().mails.map(({ mailId }) => mailId)
const write = () => market.control.choose('Mail', 'An advisor writes', 'mail', 'Write')

test('the folders hold everything once, newest first, also when mail comes while the customer scrolls', async () => {
  expect(inbox()).toMatchObject({ totalItems: 45, hasMore: true, isLoading: false })
  expect(mailbox.state.outbox).toMatchObject({ totalItems: 3, hasMore: false })
  await mailbox.handled({ type: 'loadMore', box: 'inbox' })
  write()
  await mailbox.handled({ type: 'loadMore', box: 'inbox' })
  expect(inbox()).toMatchObject({ totalItems: 46, hasMore: false, isLoadingMore: false })
  expect(new Set(ids()).size).toBe(46)
  expect(inbox().mails.at(-1)!.receivedDate).toBeNull()
})

test('an opened mail is read, for everybody who counts', async () => {
  const [mail] = inbox().mails
  expect([mail!.isRead, attention.state.unreadMails]).toEqual([false, 2])
  await mailbox.handled({ type: 'openMail', mail: mail! })
  expect([inbox().mails[0]!.isRead, attention.state.unreadMails]).toEqual([true, 1])
  expect(market.events).toEqual([
    ['Vixo Mail - Inbox Viewed', { mail_count: 45, mail_unread_count: 2 }],
    [
      'Vixo Mail - Message Viewed',
      {
        ...{ recipient_uid: mail!.recipientId, sender_uid: mail!.senderId, source: 'inbox' },
        sent_time: mail!.receivedDate!.toString(),
      },
    ],
  ])
})

test('an opened mail is there whole, leads to its advisor, and is gone once it is deleted', async () => {
  const [mail] = inbox().mails
  const findAdvisor = async (id: number) => new Listing({ id })
  const page = new MailDetailController({ ...opened, findAdvisor }, mail!.with({ body: null }))
  await page.handled({ type: 'loadMail' })
  expect(page.state.mailDetail.body).toBe(mail!.body)
  await page.handled({ type: 'viewAdvisor' })
  expect(page.state.navigateToAdvisorDetail?.take()).toMatchObject({ id: mail!.serviceId })
  await page.handled({ type: 'deleteMail' })
  expect(page.state.mailDeleted?.take()).toBe(true)
  await expect.poll(() => inbox()).toMatchObject({ totalItems: 44, isLoading: false })
  expect(ids()).not.toContain(mail!.mailId)
})

test('a slow count doesn’t undo a newer one', async () => {
  const [first, second] = inbox().mails
  const body = { totalMails: 45, unreadEmails: 1 }
  market.control.disturb('GET /api/mail/status', { answer: 200, body, delay: 5000, times: 1 })
  const slow = mailbox.handled({ type: 'openMail', mail: first! })
  await expect.poll(() => inbox().mails[0]!.isRead).toBe(true)
  await mailbox.handled({ type: 'openMail', mail: second! })
  await market.clock.advance(5000)
  await slow
  expect(attention.state.unreadMails).toBe(0)
})

test('a mail that is deleted once its page has been left moves nothing in the mailbox', async () => {
  const page = new MailDetailController(
    { ...opened, findAdvisor: async () => new Listing({ id: 1 }) },
    inbox().mails[0]!,
  )
  market.control.disturb('DELETE /api/mail/*', { delay: 5000 })
  const deleting = page.handled({ type: 'deleteMail' })
  page.close()
  for (const event of [{ type: 'changeTab', box: 'outbox' }, { type: 'setEditMode' }, { type: 'selectAll' }] as const)
    mailbox.add(event)
  await market.clock.advance(5000)
  await deleting
  await expect.poll(() => inbox()).toMatchObject({ totalItems: 44, isLoading: false })
  expect(mailbox.state).toMatchObject({ currentTab: 'outbox', isEditMode: true, selectedMails: { length: 3 } })
})

test('only what is ticked is deleted, also when a mail has changed since', async () => {
  const [first, second, third] = inbox().mails
  mailbox.add({ type: 'setEditMode' })
  for (const { mailId } of [first!, second!, third!]) mailbox.add({ type: 'toggleSelection', mailId })
  await mailbox.handled({ type: 'openMail', mail: first! })
  await mailbox.handled({ type: 'toggleSelection', mailId: first!.mailId })
  await mailbox.handled({ type: 'deleteSelectedMails' })
  expect(mailbox.state).toMatchObject({ isEditMode: false, selectedMails: [], isDeletingMails: false })
  await expect.poll(() => inbox().isLoading).toBe(false)
  expect(inbox().totalItems).toBe(43)
  expect(ids()).toContain(first!.mailId)
  expect(ids()).not.toContain(second!.mailId)
})

test('where all loaded mails are deleted, the folder isn’t empty, and the next ones come', async () => {
  await mailbox.handled({ type: 'selectAll' })
  market.control.disturb('GET /api/mail/*', { answer: 500 })
  await mailbox.handled({ type: 'deleteSelectedMails' })
  expect(inbox()).toMatchObject({ mails: [], totalItems: 25 })
  await expect.poll(() => inbox().hasFailed).toBe(true)
  market.control.calm()
  await mailbox.handled({ type: 'refresh', box: 'inbox' })
  expect(inbox()).toMatchObject({ mails: { length: 20 }, totalItems: 25 })
  // What failed to load wasn't viewed.
  expect(market.events.map(([, properties]) => properties?.mail_count)).toEqual([45, 25])
})

test('a folder without mails is empty, also where the marketplace counts some', async () => {
  const body = { state: { pageIndex: 0, pageSize: 20, totalItems: 3 }, data: [] }
  market.control.disturb('GET /api/mail/inbox', { answer: 200, body })
  await mailbox.handled({ type: 'refresh', box: 'inbox' })
  expect(inbox()).toMatchObject({ mails: [], totalItems: 0, isLoading: false })
})

test('after a refused deletion the mails are still there, and still ticked', async () => {
  const { mailId } = inbox().mails[0]!
  market.control.disturb('DELETE /api/mail/*', { answer: 500 })
  await mailbox.handled({ type: 'toggleSelection', mailId })
  await mailbox.handled({ type: 'deleteSelectedMails' })
  expect(mailbox.state).toMatchObject({ isDeletingMails: false, selectedMails: [mailId] })
  expect(opened.failures).toHaveLength(1)
  expect(ids()).toContain(mailId)
})

test('mails that are gone are ticked no more, also when the answer to their deletion got lost', async () => {
  const { mailId } = inbox().mails[0]!
  market.control.disturb('DELETE /api/mail/*', { answer: 'lost' })
  await mailbox.handled({ type: 'toggleSelection', mailId })
  const deletion = mailbox.handled({ type: 'deleteSelectedMails' })
  await market.clock.advance(60_000)
  await deletion
  await expect.poll(() => mailbox.state.selectedMails).toEqual([])
  expect(ids()).not.toContain(mailId)
})

test('a failed load takes nothing away, and the next one counts', async () => {
  market.control.disturb('GET /api/mail/*', { answer: 500 })
  await mailbox.handled({ type: 'refresh', box: 'inbox' })
  expect(inbox()).toMatchObject({ hasFailed: true, isLoading: false, totalItems: 45 })
  market.control.calm()
  market.control.disturb('GET /api/mail/status', { answer: 500 })
  write()
  await mailbox.handled({ type: 'refresh', box: 'inbox' })
  expect(inbox()).toMatchObject({ hasFailed: false, totalItems: 46 })
})

test('a late answer reaches no mailbox that is closed', async () => {
  const before = mailbox.state
  const refreshed = mailbox.handled({ type: 'refresh', box: 'inbox' })
  await null
  mailbox.close()
  await refreshed
  expect(mailbox.state.inbox.mails).toBe(before.inbox.mails)
})
