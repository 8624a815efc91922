import { expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import type { LiveChat } from '../live-chat.ts'
import { UnfinishedChat } from '../session/unfinished-chat.ts'
import { TestChat } from '../test-chat.ts'
import type { ChatSessionController } from './chat-session-controller.ts'

const mine = (talk: ChatSessionController) =>
  talk.state.lines.filter(({ isMe, state }) => isMe && state).map(({ body, state }) => [body, state])
const theirs = (talk: ChatSessionController) =>
  talk.state.lines.filter(({ isMe, timeToken }) => !isMe && timeToken).map(({ body }) => body)
const write = (talk: ChatSessionController, text: string) => talk.add({ type: 'sendMessage', text })
const funds = { switchedToPostPay: false, addedSeconds: 0, endReason: null }

/** Time passes, a second at each look, until it is so. */
const eventually = <T>(chat: TestChat, look: () => T | Promise<T>) =>
  expect.poll(async () => {
    await chat.pass(1)
    return look()
  })

/** The customer talks until their time is over. */
async function useUp(chat: TestChat, talk: ChatSessionController) {
  for (let left = chat.live!.availableSeconds; left > 0; left -= 100) {
    talk.add({ type: 'resetInactivity' })
    await chat.pass(Math.min(left, 100))
  }
}

test('lines arrive once and in order, though an answer gets lost', async () => {
  const chat = await TestChat.begin({ 'in a chat': 'only reads' })
  const talk = await chat.talk()
  // That the customer doesn't type any more goes out beside the first line.
  chat.marketplace.control.disturb('POST /sandbox/realtime/publish/*', { answer: 'lost', times: 2 })
  write(talk, ' First ')
  write(talk, 'Second')
  write(talk, '   ')
  const both = [
    ['First', 'read'],
    ['Second', 'read'],
  ]
  // The client itself waits for an answer for 15 seconds.
  await expect.poll(() => chat.pass(1).then(() => mine(talk)), { timeout: 10_000 }).toEqual(both)
  talk.add({ type: 'endSession', reason: 'consumerEnded' })
  expect(await chat.destination(talk)).toMatchObject({ type: 'feedback', isUnpaid: false })
  expect(await chat.written()).toEqual(['First', 'Second'])
  const log = chat.logged.join('\n')
  expect(log).toContain('Successfully set new chat state: Ended')
  expect(log).not.toMatch(/First|Hello|"authKey"/)
})

test.each([
  ['slowly', { delay: 1_500 }],
  ['at the second try', { answer: 500, times: 2 }],
])('the last line still goes out %s when the customer ends the chat right after it, at no cost', async (_, trouble) => {
  const chat = await TestChat.begin({ 'in a chat': 'only reads' })
  const talk = await chat.talk()
  await chat.pass(59)
  chat.marketplace.control.disturb('POST /sandbox/realtime/publish/*', trouble)
  chat.marketplace.control.disturb('GET /api/users/*/chat/sessions/*', { delay: 4_000 })
  write(talk, 'Thank you, bye!')
  talk.add({ type: 'endSession', reason: 'consumerEnded' })
  await chat.destination(talk)
  expect(await chat.written()).toEqual(['Thank you, bye!'])
  expect(chat.bills).toMatchObject([{ minutes: 0 }])
})

test('the end of a chat overtakes no step that is still on its way', async () => {
  const chat = await TestChat.begin()
  const { live } = (await chat.outcome(chat.connect())) as { live: LiveChat }
  chat.live = live
  chat.marketplace.control.disturb('PUT /api/users/*/chat/sessions/*', { delay: 3_000, times: 1 })
  const talk = chat.open()
  await chat.pass(1)
  talk.add({ type: 'endSession', reason: 'consumerEnded' })
  await chat.destination(talk)
  expect(chat.logged.join('\n')).toMatch(/Successfully set new chat state: ConsumerJoined.*attempt .* state: Ended/s)
})

test('what a customer couldn’t send begins the next chat with the same advisor', async () => {
  const chat = await TestChat.begin({ 'in a chat': 'only reads' })
  const talk = await chat.talk()
  write(talk, 'My sister is back.')
  await eventually(chat, () => mine(talk)).toEqual([['My sister is back.', 'read']])
  chat.setOnline(false)
  write(talk, 'Are you there?')
  talk.add({ type: 'messageTextChanged', text: 'Will she' })
  await chat.pass(61)
  expect(await chat.destination(talk)).toMatchObject({ why: 'connectionProblems' })
  talk.close()

  const talkAnew = async () => {
    await eventually(chat, async () => (await chat.session()).status).toBe('ended')
    chat.choose('state', 'available')
    return chat.talk()
  }
  chat.setOnline(true)
  await eventually(chat, () => chat.ends).toEqual([7])
  expect(await chat.written()).toEqual(['My sister is back.'])
  // The advisor ends the next one before the customer has touched it.
  const short = await talkAnew()
  await expect.poll(() => short.state.initialScript).toBe('Are you there?\nWill she')
  chat.choose('now', 'ends')
  await chat.destination(short)
  short.close()
  const second = await talkAnew()
  await expect.poll(() => second.state.initialScript).toBe('Are you there?\nWill she')
  write(second, 'Will she stay?')
  await eventually(chat, () => mine(second)).toEqual([['Will she stay?', 'read']])
  second.add({ type: 'messageTextChanged', text: 'I' })
  second.add({ type: 'endSession', reason: 'consumerEnded' })
  await chat.destination(second)
  second.close()
  const third = await talkAnew()
  await expect.poll(() => theirs(third)).toHaveLength(1)
  expect(third.state.initialScript).toBeNull()
})

test('so does what waited for the network while the advisor ended the chat, but not what had arrived', async () => {
  const chat = await TestChat.begin({ 'in a chat': 'only reads' })
  const talk = await chat.talk()
  const { control } = chat.marketplace
  // The channel brings nothing back any more.
  control.disturb('GET /sandbox/realtime/v2/subscribe/*', { answer: 'silence' })
  chat.choose('now', 'says something')
  await expect.poll(() => theirs(talk)).toHaveLength(2)
  control.disturb('POST /sandbox/realtime/publish/*', { answer: 'lost', times: 2 })
  write(talk, 'My sister is back.')
  await chat.pass(1)
  chat.setOnline(false)
  write(talk, 'Are you there?')
  await chat.pass(1)
  chat.choose('now', 'ends')
  chat.setOnline(true)
  await chat.destination(talk)
  talk.close()
  control.calm()
  chat.choose('state', 'available')
  const next = await chat.talk()
  await expect.poll(() => next.state.initialScript).toBe('Are you there?')
})

test.each([
  ['advisor', 'the lines come late', 'POST /sandbox/realtime/publish/*', 800],
  ['advisor', 'their end comes late', 'GET /sandbox/realtime/v2/subscribe/*', 800],
  ['customer', 'the lines come later than last words may', 'POST /sandbox/realtime/publish/*', 3_000],
])('so does what crosses the end of the chat, where the %s ends it and %s', async (who, _, slowCall, delay) => {
  const chat = await TestChat.begin({ 'in a chat': 'only reads' })
  const talk = await chat.talk()
  chat.marketplace.control.disturb(slowCall, { delay })
  chat.choose('now', 'says something')
  await eventually(chat, () => theirs(talk)).toHaveLength(2)
  write(talk, 'Are you there?')
  write(talk, 'Hello?')
  if (who === 'advisor') chat.choose('now', 'ends')
  else talk.add({ type: 'endSession', reason: 'consumerEnded' })
  await chat.destination(talk)
  expect(mine(talk).map(([, state]) => state)).toEqual(['fail', 'fail'])
  talk.close()
  chat.marketplace.control.calm()
  chat.choose('state', 'available')
  const next = await chat.talk()
  await expect.poll(() => next.state.initialScript).toBe('Are you there?\nHello?')
})

test.each(['advisor', 'customer'])(
  'that the %s has ended the chat isn’t told as a connection problem, though the phone still sees no network',
  async (who) => {
    const chat = await TestChat.begin({ 'in a chat': 'only reads' })
    const talk = await chat.talk()
    chat.marketplace.phone.connectivity.happen('none')
    await expect.poll(() => chat.marketplace.connectivity.isOffline).toBe(true)
    if (who === 'advisor') chat.choose('now', 'ends')
    else talk.add({ type: 'endSession', reason: 'consumerEnded' })
    expect(await chat.destination(talk)).not.toHaveProperty('why')
  },
)

test('what is written without a network goes out later, and what the advisor writes meanwhile comes in once', async () => {
  const chat = await TestChat.begin({ 'in a chat': 'only reads' })
  const talk = await chat.talk()
  chat.setOnline(false)
  await expect.poll(() => chat.marketplace.connectivity.isOffline).toBe(true)
  write(talk, 'Are you there?')
  await expect.poll(() => mine(talk)).toEqual([['Are you there?', 'fail']])
  write(talk, 'Hello?')
  const both = (state: string) => ['Are you there?', 'Hello?'].map((text) => [text, state])
  await expect.poll(() => mine(talk)).toEqual(both('fail'))
  chat.choose('now', 'says something')
  await chat.pass(5)
  // The first look at the new network gets lost.
  chat.marketplace.control.disturb('GET /api/', { answer: 'silence', times: 1 })
  chat.setOnline(true)
  for (let second = 0; second < 15; second++) await chat.pass(1)
  expect(mine(talk)).toEqual(both('read'))
  expect(theirs(talk)).toHaveLength(2)
  expect(new Set(theirs(talk)).size).toBe(2)
})

test('a line that somebody on the way answers with 408 goes out again, and what is written until then isn’t sent either', async () => {
  const chat = await TestChat.begin({ 'in a chat': 'only reads' })
  const talk = await chat.talk()
  chat.marketplace.control.disturb('POST /sandbox/realtime/publish/*', { answer: 408, times: 2 })
  write(talk, 'Are you there?')
  await expect.poll(() => mine(talk)).toEqual([['Are you there?', 'fail']])
  // The second try takes its time.
  chat.marketplace.control.disturb('POST /sandbox/realtime/publish/*', { delay: 5_000, times: 1 })
  await chat.pass(2)
  write(talk, 'Hello?')
  await settled()
  const both = (state: string) => ['Are you there?', 'Hello?'].map((text) => [text, state])
  expect(mine(talk)).toEqual(both('fail'))
  await eventually(chat, () => mine(talk)).toEqual(both('read'))
})

test.each([
  ['a network has forgotten the connection', 1],
  ['a network lets none through', undefined],
])('what the advisor says is heard within seconds where %s', async (_, times) => {
  const chat = await TestChat.begin({ 'in a chat': 'only reads' })
  const talk = await chat.talk()
  chat.marketplace.control.disturb('GET /sandbox/realtime/v2/subscribe/*', { answer: 'silence', times })
  chat.choose('now', 'says something')
  await expect.poll(() => theirs(talk)).toHaveLength(2)
  chat.choose('now', 'says something')
  await chat.pass(10)
  expect(theirs(talk)).toHaveLength(2)
  await chat.pass(10)
  await expect.poll(() => theirs(talk)).toHaveLength(3)
})

test('a line that is refused because the chat is over ends it', async () => {
  const chat = await TestChat.begin({ 'in a chat': 'only reads' })
  const talk = await chat.talk()
  chat.marketplace.control.disturb('GET /sandbox/realtime/v2/subscribe/*', { answer: 'silence' })
  chat.choose('now', 'says something')
  await expect.poll(() => theirs(talk)).toHaveLength(2)
  chat.choose('now', 'ends')
  await chat.pass(6)
  expect(talk.state.isLoading).toBe(false)
  write(talk, 'Are you there?')
  expect(await chat.destination(talk)).toMatchObject({ type: 'transactions' })
  expect(chat.ends).toEqual([2])
})

test('the time is announced, the meter stands while funds are added, and only minutes that were had are paid', async () => {
  const chat = await TestChat.begin({ 'time left': '70 s' })
  const talk = await chat.talk()
  await chat.pass(9)
  expect(talk.state.showRemainingMinuteBanner).toBeNull()
  await chat.pass(2)
  expect(talk.state).toMatchObject({ elapsedSeconds: 11, showRemainingMinuteBanner: { isTaken: false } })
  await chat.pass(60)
  await expect.poll(() => talk.state.navigateToMidChatFund?.isTaken).toBe(false)
  expect(talk.state.isLoading).toBe(true)
  expect((await chat.session()).status).toBe('paused')

  await chat.pass(50)
  chat.setBalance('$100.00')
  talk.add({ type: 'fundsReturned', result: { ...funds, addedSeconds: 600 } })
  await expect.poll(async () => (await chat.session()).status).toBe('unPaused')
  await chat.pass(60)
  expect(talk.state).toMatchObject({ isLoading: false, elapsedSeconds: 130 })
  talk.add({ type: 'endSession', reason: 'consumerEnded' })
  expect(await chat.destination(talk)).toMatchObject({ type: 'feedback', isUnpaid: false })
  expect(chat.bills).toMatchObject([{ minutes: 2 }])
  expect(chat.ends).toEqual([1])
})

test.each([
  ['the sheet is left', undefined, 12],
  ['its minute is over', { ...funds, endReason: 'consumerEndedRechargeTimeout' as const }, 5],
  ['nothing was bought', funds, 9],
])('when %s, the chat ends unpaid', async (_, result, reason) => {
  const chat = await TestChat.begin({ 'time left': '10 s' })
  const talk = await chat.talk()
  await chat.pass(11)
  talk.add({ type: 'fundsReturned', result })
  expect(await chat.destination(talk)).toMatchObject({ type: 'feedback', isUnpaid: true })
  expect(chat.ends).toEqual([reason])
})

test('who ends the chat just as its time is over isn’t asked for funds any more', async () => {
  const chat = await TestChat.begin({ 'time left': '10 s' })
  const talk = await chat.talk()
  chat.marketplace.control.disturb('PUT /api/users/*/chat/sessions/*', { delay: 2_000, times: 1 })
  await chat.pass(11)
  expect(talk.state.isLoading).toBe(true)
  talk.add({ type: 'endSession', reason: 'consumerEnded' })
  expect(await chat.destination(talk)).toMatchObject({ type: 'feedback', isUnpaid: false })
  expect(talk.state.navigateToMidChatFund).toBeNull()
})

test('whoever is silent is asked, and then only their own answer counts', async () => {
  const chat = await TestChat.begin({ 'in a chat': 'falls silent' })
  chat.setBalance('$100.00')
  const talk = await chat.talk()
  await chat.pass(170)
  talk.add({ type: 'messageTextChanged', text: 'Well' })
  await chat.pass(175)
  expect(talk.state.idleUntil).toBeNull()
  await chat.pass(10)
  expect(talk.state.idleUntil).not.toBeNull()
  talk.add({ type: 'continueAfterInactivity' })
  await chat.pass(170)
  expect(talk.state.idleUntil).toBeNull()

  await chat.pass(15)
  expect(talk.state.idleUntil).not.toBeNull()
  chat.choose('now', 'types')
  await chat.pass(180)
  expect(chat.ends).toEqual([10])
})

test('in another app the chat goes on for a minute, and longer only for somebody who pays', async () => {
  const chat = await TestChat.begin({ 'time left': '70 s' })
  const talk = await chat.talk()
  const { lifeCycle } = chat.marketplace.phone
  lifeCycle.happen('paused')
  await chat.pass(30)
  lifeCycle.happen('resumed')
  await chat.pass(30)
  lifeCycle.happen('paused')
  await chat.pass(15)
  await expect.poll(() => talk.state.navigateToMidChatFund?.isTaken).toBe(false)
  await chat.pass(90)
  lifeCycle.happen('resumed')
  chat.setBalance('$100.00')
  talk.add({ type: 'fundsReturned', result: { ...funds, addedSeconds: 600 } })
  await chat.pass(1)
  expect(chat.ends).toEqual([])

  lifeCycle.happen('paused')
  await chat.pass(61)
  expect(chat.ends).toEqual([10])
  expect(chat.notifications).toEqual([
    ...['Chat will end soon', 'Chat Session Ended Due to Your Inactivity', 'cancelled'],
    ...['Chat will end soon', 'Chat Session Ended Due to Your Inactivity', 'cancelled'],
    ...['Chat will end soon', 'Chat Session Ended Due to Your Inactivity', 'cancelled'],
    'Chat Session Ended Due to Your Inactivity',
  ])
})

test('a chat that begins while its customer is in another app waits for them, and costs nothing if they stay away', async () => {
  const away = async () => {
    const chat = await TestChat.begin({ 'in a chat': 'only reads' })
    const connecting = chat.connect()
    await expect.poll(() => connecting.state.waitDuration).toBe(90)
    chat.marketplace.phone.lifeCycle.happen('paused')
    const { live } = (await chat.outcome(connecting)) as { live: LiveChat }
    chat.live = live
    return { chat, talk: chat.open() }
  }
  const back = await away()
  await back.chat.pass(50)
  back.chat.marketplace.phone.lifeCycle.happen('resumed')
  await expect.poll(async () => (await back.chat.session()).status).toBe('consumerJoined')
  await back.chat.pass(70)
  back.talk.add({ type: 'endSession', reason: 'consumerEnded' })
  expect(await back.chat.destination(back.talk)).toMatchObject({ type: 'feedback' })
  expect(back.chat.bills).toMatchObject([{ minutes: 1 }])

  const gone = await away()
  await gone.chat.pass(61)
  expect(await gone.chat.destination(gone.talk)).toEqual({ type: 'home', why: 'unseen' })
  expect([gone.chat.ends, gone.chat.bills]).toEqual([[10], []])
})

test('without a network for a minute the chat is over, and the marketplace hears of it as soon as it can', async () => {
  const chat = await TestChat.begin()
  const talk = await chat.talk()
  chat.setOnline(false)
  await chat.pass(50)
  chat.setOnline(true)
  await chat.pass(5)
  chat.setOnline(false)
  await chat.pass(59)
  expect(talk.state.destination).toBeNull()
  await chat.pass(2)
  expect(talk.state.destination?.take()).toEqual({ type: 'home', why: 'connectionProblems' })
  expect(chat.ends).toEqual([])
  chat.setOnline(true)
  await eventually(chat, () => chat.ends).toEqual([7])
})

test.each([
  ['without a network', true],
  ['while nobody has noticed that the network is gone', false],
])('who ends the chat %s soon gets away, and the marketplace hears of it later', async (_, isNoticed) => {
  const chat = await TestChat.begin()
  const talk = await chat.talk()
  if (isNoticed) chat.setOnline(false)
  else chat.marketplace.control.isOffline = true
  await chat.pass(5)
  talk.add({ type: 'endSession', reason: 'consumerEnded' })
  await chat.pass(2)
  expect(talk.state.destination?.take()).toEqual({ type: 'home', why: 'connectionProblems' })
  expect(talk.state.hasEnded).toBe(true)
  chat.setOnline(true)
  await eventually(chat, () => chat.ends).toEqual([1])
})

test('an advisor who ends the chat while the customer is cut off has ended it, also if the first look fails', async () => {
  const chat = await TestChat.begin({ 'in a chat': 'only reads' })
  const talk = await chat.talk()
  await chat.pass(5)
  chat.setOnline(false)
  chat.choose('now', 'ends')
  await chat.pass(10)
  chat.marketplace.control.disturb('GET /api/users/*/chat/sessions/*', { answer: 500, times: 1 })
  chat.setOnline(true)
  for (let second = 0; second < 15; second++) await chat.pass(1)
  expect(talk.state.destination?.take()).toMatchObject({ type: 'feedback' })
  expect(chat.ends).toEqual([2])
})

test('who is back only after the marketplace has given them up hears why the chat is over', async () => {
  const chat = await TestChat.begin()
  const talk = await chat.talk()
  await chat.endBy('consumerDisconnect')
  expect(await chat.destination(talk)).toEqual({ type: 'home', why: 'connectionProblems' })
})

test.each(['gets lost', 'is cut off'])('who pays later is charged once for more time whose answer %s', async (how) => {
  const chat = await TestChat.begin()
  chat.payLater()
  const talk = await chat.talk()
  chat.marketplace.control.disturb('POST /api/users/*/post-pay-extension', { answer: 'lost', times: 1 })
  await useUp(chat, talk)
  await expect.poll(() => chat.charges).toHaveLength(2)
  if (how === 'is cut off') chat.setOnline(false)
  await chat.pass(2)
  chat.setOnline(true)
  for (let second = 0; second < 60; second++) await chat.pass(1)
  expect(talk.state).toMatchObject({ isLoading: false, showRemainingMinuteBanner: null, destination: null })
  expect(chat.charges).toHaveLength(2)
})

test('who wants to pay later in the middle of a chat, and can’t, is asked for funds again', async () => {
  const chat = await TestChat.begin({ 'time left': '10 s' })
  const talk = await chat.talk()
  await chat.pass(11)
  await expect.poll(() => talk.state.navigateToMidChatFund?.take()).toBeDefined()
  talk.add({ type: 'fundsReturned', result: { ...funds, switchedToPostPay: true } })
  await eventually(chat, () => talk.state.navigateToMidChatFund?.isTaken).toBe(false)
  expect(talk.state).toMatchObject({ isLoading: true, destination: null })
  expect(chat.ends).toEqual([])
})

test('the meter stands while the call for more time is answered late, which is charged once', async () => {
  const chat = await TestChat.begin()
  chat.payLater()
  const talk = await chat.talk()
  chat.marketplace.control.disturb('POST /api/users/*/post-pay-extension', { delay: 20_000, times: 1 })
  await useUp(chat, talk)
  for (let second = 0; second < 12; second++) await chat.pass(1)
  expect(talk.state.isLoading).toBe(true)
  await chat.pass(40)
  await eventually(chat, () => talk.state.isLoading).toBe(false)
  expect(talk.state.destination).toBeNull()
  expect(chat.charges).toHaveLength(2)
  talk.add({ type: 'endSession', reason: 'consumerEnded' })
  await chat.destination(talk)
  expect(chat.bills).toMatchObject([{ minutes: chat.live!.availableSeconds / 60 }])
})

test.each([500, 'silence'] as const)(
  'more time whose call ends in %s isn’t asked for again: the customer adds funds',
  async (answer) => {
    const chat = await TestChat.begin()
    chat.payLater()
    const talk = await chat.talk()
    const charged = chat.charges.length
    chat.marketplace.control.disturb('POST /api/users/*/post-pay-extension', { answer, times: 1 })
    await useUp(chat, talk)
    await eventually(chat, () => talk.state.navigateToMidChatFund?.isTaken).toBe(false)
    expect(chat.charges).toHaveLength(charged)
  },
)

test('no time is asked for once the chat has ended', async () => {
  const chat = await TestChat.begin()
  chat.payLater()
  const talk = await chat.talk()
  chat.marketplace.control.disturb('POST /api/users/*/post-pay-extension', { delay: 4_000, times: 1 })
  await useUp(chat, talk)
  talk.add({ type: 'endSession', reason: 'consumerEnded' })
  await chat.destination(talk)
  await chat.pass(10)
  expect(chat.logged.filter((line) => line.endsWith('search PostPayExtension'))).toHaveLength(1)
})

test('a chat whose page comes too late is over', async () => {
  const chat = await TestChat.begin()
  const { live } = (await chat.outcome(chat.connect())) as { live: LiveChat }
  chat.live = live
  await chat.pass(16)
  expect(await chat.destination(chat.open())).toEqual({ type: 'error' })
  expect(chat.bills).toEqual([])
})

test('a chat ends with its page, and one that was left open when the app is started again', async () => {
  const chat = await TestChat.begin()
  const talk = await chat.talk()
  chat.marketplace.control.disturb('PUT /api/users/*/chat/sessions/*', { answer: 'silence', times: 1 })
  talk.close()
  await chat.pass(8)
  await expect.poll(() => chat.ends).toEqual([12])

  await chat.talk()
  await chat.unfinished.finishLeftOver()
  expect(chat.ends).toEqual([12, 22])
  await chat.unfinished.finishLeftOver()
  expect(chat.ends).toEqual([12, 22])
})

test('what a chat has cost is gone from the balance, also where it ends only after home has asked for that', async () => {
  const chat = await TestChat.begin()
  await chat.talk()
  await chat.pass(120)
  const balance = chat.marketplace.services.get(customerBalance)
  const { monetary } = await balance.refresh()
  await chat.unfinished.finishLeftOver()
  await expect.poll(() => balance.state?.monetary).toBeLessThan(monetary!)
})

test('a chat that was open when the sign-in ended is over once its customer is back', async () => {
  const chat = await TestChat.begin()
  await chat.talk()
  const { marketplace } = chat
  await marketplace.beVisitor()
  const finished = chat.unfinished.finishLeftOver()
  for (const email of ['olivia@example.com', 'customer@example.com']) {
    expect(chat.ends).toEqual([])
    await marketplace.signIn(email)
    await marketplace.services.get(storedUser).getStoredUser()
    await settled()
  }
  await finished
  expect(chat.ends).toEqual([22])
})

test('a chat that gave way to another one, and hears of it late, leaves that one to the next start', async () => {
  const chat = await TestChat.begin()
  await chat.talk()
  const { userId, id: sessionId } = chat.live!.parts.running
  await chat.talk()
  await chat.unfinished.finish(new UnfinishedChat({ userId, sessionId, reason: 'advisorEnded' }), async () => {})
  await chat.unfinished.finishLeftOver()
  expect(chat.ends).toEqual([22, 22])
})
