import { expect, test } from 'vitest'
import { MobileInboxController } from './mobile-inbox-controller.ts'
import { NotificationsAndOffersController } from './notifications-and-offers-controller.ts'
import { openInbox } from './test-inbox.ts'

test('what the customer reads and deletes is so at once, and stays so however late the service learns it', async () => {
  const { market, inbox } = await openInbox()
  await inbox.fetchInAppMessages()
  expect([inbox.state.messages?.length, inbox.state.unread]).toEqual([10, 3])
  const [first, second] = inbox.state.messages!
  market.control.disturb('POST /sandbox/messaging/api/events/*', { delay: 5000 })
  const reports = [inbox.markMessageOpened(first!), inbox.consumeMessage(second!)]
  expect(inbox.state.unread).toBe(1)
  await inbox.fetchInAppMessages()
  expect(inbox.state.unread).toBe(1)
  expect(inbox.state.messages).not.toContainEqual(second)
  await market.clock.advance(5000)
  await Promise.all(reports)
  await inbox.fetchInAppMessages()
  expect(inbox.state.unread).toBe(1)
})

test('a message comes back when the service hasn’t taken the report', async () => {
  const { market, inbox } = await openInbox()
  await inbox.fetchInAppMessages()
  market.control.disturb('POST /sandbox/messaging/api/events/*', { answer: 500 })
  const [first] = inbox.state.messages!
  await Promise.all([inbox.markMessageOpened(first!), inbox.consumeMessage(first!)])
  expect(inbox.state.messages![0]).toEqual(first)
  expect(inbox.state.unread).toBe(3)
})

test('the only unread message is shown, and counts no more', async () => {
  const { inbox, analytics, reported } = await openInbox('greta@example.com')
  const home = new MobileInboxController(inbox, analytics)
  await home.handled({ type: 'opened' })
  const message = home.state.showMessage!.take()!
  expect(message.read).toBe(false)
  await home.handled({ type: 'messageViewed', message })
  expect(inbox.state.unread).toBe(0)
  expect(reported()).toEqual(['events/trackInAppOpen'])
})

test('several unread messages are told of once, and a failed look changes nothing', async () => {
  const { market, inbox, analytics } = await openInbox()
  const home = new MobileInboxController(inbox, analytics)
  await home.handled({ type: 'opened' })
  expect(home.state.showUnreadPrompt!.take()).toBe(3)
  const homeAnew = new MobileInboxController(inbox, analytics)
  market.control.disturb('GET /sandbox/messaging/*', { answer: 500, times: 1 })
  for (let time = 0; time < 2; time++) {
    await homeAnew.handled({ type: 'opened' })
    expect([homeAnew.state.showUnreadPrompt, inbox.state.unread]).toEqual([null, 3])
  }
})

test('home doesn’t tell of what the customer has seen among the notifications meanwhile', async () => {
  const { market, inbox, analytics } = await openInbox()
  const home = new MobileInboxController(inbox, analytics)
  market.control.disturb('GET /sandbox/messaging/*', { delay: 5000, times: 1 })
  const opened = home.handled({ type: 'opened' })
  await new NotificationsAndOffersController(inbox, analytics).handled({ type: 'load' })
  expect(inbox.state.unread).toBe(3)
  await market.clock.advance(5000)
  await opened
  expect(home.state.showUnreadPrompt).toBeNull()
})

test('a failed load says so instead of showing an empty notification centre', async () => {
  const { market, inbox, analytics } = await openInbox()
  const centre = new NotificationsAndOffersController(inbox, analytics)
  market.control.disturb('GET /sandbox/messaging/*', { answer: 'garbage', times: 1 })
  await centre.handled({ type: 'load' })
  expect(centre.state).toMatchObject({ isLoading: false, hasFailed: true })
  expect(inbox.state.messages).toBeNull()
  await centre.handled({ type: 'load' })
  expect(centre.state).toMatchObject({ isLoading: false, hasFailed: false })
  expect(inbox.state.messages).toHaveLength(10)
})

test('behind ten notifications that are deleted, the next ones come', async () => {
  const { market, inbox, analytics } = await openInbox()
  const centre = new NotificationsAndOffersController(inbox, analytics)
  await centre.handled({ type: 'load' })
  const listed = inbox.state.messages!
  await Promise.all(listed.map((message) => centre.handled({ type: 'deleteNotification', message })))
  await expect.poll(() => inbox.state.messages?.length).toBeGreaterThan(0)
  expect(listed).not.toContainEqual(inbox.state.messages![0])
  await expect.poll(() => centre.state).toMatchObject({ isLoading: false, hasFailed: false })
  expect(market.reported).toEqual([])
})
