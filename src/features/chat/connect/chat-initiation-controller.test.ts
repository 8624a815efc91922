import { expect, test } from 'vitest'
import { TestChat } from '../test-chat.ts'

test.each([
  ['declines', { type: 'notConnected', isCancelledChat: true }],
  ['is unavailable', { type: 'notConnected', isCancelledChat: false }],
  ['blocks the customer', { type: 'blocked' }],
  ['refuses later payment', { type: 'fundsFailed' }],
])('an advisor who %s costs nothing', async (manner, outcome) => {
  const chat = await TestChat.begin({ 'asked for a chat': manner })
  chat.payLater()
  expect(await chat.outcome(chat.connect())).toEqual(outcome)
  await chat.pass(200)
  expect([...chat.bills, ...chat.charges]).toEqual([])
})

test.each(['lost', 502, 'garbage'] as const)('an advisor is asked though the first answer is "%s"', async (answer) => {
  const chat = await TestChat.begin()
  const call = 'POST /api/users/*/chat/sessions'
  chat.marketplace.control.disturb(call, { answer, times: 1 })
  expect(await chat.outcome(chat.connect())).toMatchObject({ type: 'accepted' })

  chat.payLater()
  chat.marketplace.control.disturb(call, { answer, times: 1 })
  expect(await chat.outcome(chat.connect())).toMatchObject({ type: 'notConnected' })
})

test('who is blocked hears it at once, whatever the status of the answer', async () => {
  const chat = await TestChat.begin()
  const blocked = { answer: 500, body: { Message: 'ConsumerBlocked' } }
  chat.marketplace.control.disturb('POST /api/users/*/chat/sessions', blocked)
  const connecting = chat.connect()
  await expect.poll(() => connecting.state.outcome?.take()).toEqual({ type: 'blocked' })
})

test.each([500, 'lost', 'silence'] as const)(
  'whose turn it is talks though the first step is answered by "%s"',
  async (answer) => {
    const chat = await TestChat.begin()
    const place = await chat.arrange()
    chat.marketplace.control.disturb('PUT /api/arranged-chats/*', { answer, times: 1 })
    expect(await chat.outcome(chat.connect(place))).toMatchObject({ type: 'accepted' })
  },
)

test.each([500, 'silence'] as const)(
  'an advisor comes though "%s" keeps others from seeing the customer',
  async (answer) => {
    const chat = await TestChat.begin()
    chat.marketplace.control.disturb('GET /sandbox/realtime/v2/presence/*/data', { answer })
    expect(await chat.outcome(chat.connect())).toMatchObject({ type: 'accepted' })
  },
)

test('the greeting of an advisor who is quicker than the page stands below the last chat', async () => {
  const chat = await TestChat.begin()
  const talk = await chat.talk()
  await expect.poll(() => talk.state.lines.at(-1)?.body).toMatch(/^Hello Clara, I’m /)
  expect(talk.state.lines.length).toBeGreaterThan(1)
  expect(talk.state.initialScript).toBeNull()
})

test('an advisor who accepts is heard within seconds, though a network has swallowed the first request for their answer', async () => {
  const chat = await TestChat.begin()
  chat.marketplace.control.disturb('GET /sandbox/realtime/v2/subscribe/*', { answer: 'silence', times: 1 })
  const connecting = chat.connect()
  await expect.poll(() => connecting.state.waitDuration).toBe(90)
  await chat.pass(15)
  await chat.pass(10)
  await expect.poll(() => connecting.state.outcome?.take()).toMatchObject({ type: 'accepted' })
})

test('a chat that is cancelled while it is being created runs on nowhere', async () => {
  const chat = await TestChat.begin()
  chat.marketplace.control.disturb('POST /api/users/*/chat/sessions', { delay: 2000 })
  const connecting = chat.connect()
  connecting.add({ type: 'cancel', timedOut: false })
  expect(await chat.outcome(connecting)).toEqual({ type: 'cancelled' })
  await expect
    .poll(async () => {
      await chat.pass(1)
      return chat.ends
    })
    .toEqual([12])
})

test('who goes to another app before there is a session doesn’t pay for a chat that nobody sees', async () => {
  const chat = await TestChat.begin()
  const connecting = chat.connect()
  chat.marketplace.phone.lifeCycle.happen('paused')
  const outcome = await chat.outcome(connecting)
  expect(outcome).toMatchObject({ type: 'accepted', live: { isAway: true } })
})

test('who is given up because their phone slept isn’t told that the advisor refused', async () => {
  const chat = await TestChat.begin({ 'asked for a chat': 'never answers' })
  const connecting = chat.connect()
  await expect.poll(() => connecting.state.waitDuration).toBe(90)
  chat.marketplace.phone.lifeCycle.happen('paused')
  chat.marketplace.control.disturb('GET /sandbox/realtime/*', { answer: 'silence' })
  await chat.pass(400)
  expect(await chat.outcome(connecting)).toEqual({ type: 'givenUp', why: 'unseen' })
  expect([chat.ends, chat.bills]).toEqual([[7], []])
})

test('what can’t be read beside it doesn’t prevent a chat, and what fails in it ends it', async () => {
  const chat = await TestChat.begin()
  chat.marketplace.control.disturb('GET /api/users/*/chat/transcripts', { answer: 'garbage' })
  chat.marketplace.control.disturb('GET /api/v2/best-match/*', { answer: 500 })
  await chat.talk()

  const other = await TestChat.begin()
  other.marketplace.control.disturb('PUT /api/users/*/chat/sessions/*', { answer: 403, times: 1 })
  expect(await other.outcome(other.connect())).toEqual({ type: 'notConnected', isCancelledChat: false })
  await expect.poll(() => other.ends).toEqual([21])
  const reported = ['Chat Initiate Failed', { platform: 'android', country: 'US' }]
  await expect.poll(() => other.marketplace.events).toEqual([reported])
})
