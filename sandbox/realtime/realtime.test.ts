import PubNub from 'pubnub'
import { expect, test, vi } from 'vitest'
import { systemClock } from '../clock.ts'
import { TestClock } from '../test-clock.ts'
import { RealTime } from './index.ts'

/** The official client, talking to a service in the same process. */
function clientOf(service: RealTime, userId: string) {
  vi.stubGlobal('fetch', async (...call: ConstructorParameters<typeof Request>) =>
    service.routes.fetch(new Request(...call)),
  )
  return new PubNub({ ...service.grant(['chat-7']), userId, origin: 'local.test/sandbox/realtime', ssl: false })
}

test('two clients talk, mark a message and read it again later', async () => {
  const service = new RealTime(systemClock)
  const customer = clientOf(service, 'customer')
  const heard = new Promise<PubNub.Subscription.Message>((message) => customer.addListener({ message }))
  customer.subscribe({ channels: ['chat-7'] })
  await new Promise((connected) => customer.addListener({ status: connected }))

  const advisor = clientOf(service, 'advisor')
  const text = 'Hello? 100 % “sure”, and/or #1 & more'
  const { timetoken } = await advisor.publish({ channel: 'chat-7', message: { text } })
  expect(await heard).toMatchObject({ channel: 'chat-7', publisher: 'advisor', message: { text }, timetoken })

  const action = { type: 'receipt', value: 'read' }
  const mark = () => customer.addMessageAction({ channel: 'chat-7', messageTimetoken: `${timetoken}`, action })
  await mark()
  await expect(mark()).rejects.toThrow()
  const { channels } = await advisor.fetchMessages({ channels: ['chat-7'], includeMessageActions: true })
  expect(channels['chat-7']).toMatchObject([
    { message: { text }, actions: { receipt: { read: [{ uuid: 'customer' }] } } },
  ])
  customer.stop()
})

test('a key opens the channels that the marketplace named with it, and no others', async () => {
  const service = new RealTime(systemClock)
  const { authKey } = service.grant(['chat-7'])
  service.grant(['chat-8'])
  const ask = async (call: string, auth: string = authKey) =>
    (await service.routes.request(`/sandbox/realtime/${call}?uuid=customer&auth=${auth}`)).status
  expect(await ask('v2/subscribe/sandbox-subscribe/chat-7,chat-7-pnpres/0')).toBe(200)
  expect(await ask('v2/subscribe/sandbox-subscribe/chat-7/0', 'guessed')).toBe(403)
  expect(await ask('v2/subscribe/sandbox-subscribe/chat-7,chat-8/0')).toBe(403)
  expect(await ask('v3/history/sub-key/sandbox-subscribe/channel/chat-8')).toBe(403)
  expect(await ask('publish/sandbox-publish/sandbox-subscribe/0/chat-8/0/5')).toBe(403)
})

test('the marketplace hears everything; what only it may say, nobody else can, and nobody speaks under another name', async () => {
  const service = new RealTime(systemClock)
  const keys = service.grant(['system-7', 'chat-7'], { readOnly: ['system-7'] })
  const say = async (channel: string, uuid = 'customer') => {
    const publish = `publish/sandbox-publish/sandbox-subscribe/0/${channel}/0/5`
    return (await service.routes.request(`/sandbox/realtime/${publish}?uuid=${uuid}&auth=${keys.authKey}`)).status
  }
  const heard: unknown[] = []
  service.listen('chat-7', ({ payload, sender }) => heard.push([sender, payload]))
  expect([await say('chat-7'), await say('system-7'), await say('chat-7', 'advisor')]).toEqual([200, 403, 403])
  expect(heard).toEqual([['customer', 5]])
  service.revoke(keys)
  expect(await say('chat-7')).toBe(403)
})

test('who was away hears of the last 100 events and the last 20 minutes, and finds the rest in the history', async () => {
  const clock = new TestClock()
  const service = new RealTime(clock)
  const { authKey } = service.grant(['chat-7'])
  const ask = async (call: string) => {
    const reply = await service.routes.request(`/sandbox/realtime/${call}&uuid=customer&auth=${authKey}`)
    return reply.json()
  }
  const say = (text: number) => ask(`publish/sandbox-publish/sandbox-subscribe/0/chat-7/0/${text}?`)
  const { t } = await ask('v2/subscribe/sandbox-subscribe/chat-7/0?')
  const missed = async () =>
    (await ask(`v2/subscribe/sandbox-subscribe/chat-7/0?tt=${t.t}`)).m.map(({ d }: { d: number }) => d)

  for (let text = 1; text <= 120; text++) await say(text)
  expect(await missed()).toEqual(Array.from({ length: 100 }, (_, index) => index + 21))
  clock.pass(20 * 60_000 + 1)
  await say(121)
  expect(await missed()).toEqual([121])
  const history = await ask('v3/history/sub-key/sandbox-subscribe/channel/chat-7?max=200')
  expect(history.channels['chat-7']).toHaveLength(121)
})
