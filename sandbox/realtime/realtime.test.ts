import PubNub from 'pubnub'
import { expect, test, vi } from 'vitest'
import { systemClock } from '../clock.ts'
import { RealTime, realTimeKeys } from './index.ts'

/** The official client, talking to a service in the same process. */
function clientOf(service: RealTime, userId: string) {
  vi.stubGlobal('fetch', (input: RequestInfo, init: RequestInit) => service.routes.fetch(new Request(input, init)))
  return new PubNub({ ...realTimeKeys, userId, origin: 'local.test/sandbox/realtime', ssl: false })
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

test('whoever lacks the keys that the marketplace handed out hears nothing', async () => {
  const { routes } = new RealTime(systemClock)
  const subscribe = async (key: string, auth: string) =>
    (await routes.request(`/sandbox/realtime/v2/subscribe/${key}/chat-7/0?uuid=customer&auth=${auth}`)).status
  expect(await subscribe('sandbox-subscribe', 'sandbox-auth')).toBe(200)
  expect(await subscribe('sandbox-subscribe', 'guessed')).toBe(403)
  expect(await subscribe('other', 'sandbox-auth')).toBe(400)
})
