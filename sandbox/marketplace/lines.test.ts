/*
 * Plays customers who lock an advisor, wait in line or call one, by sending requests to a sandbox.
 * Before each test one customer signs in, and the first listing of a category supplies the advisor
 * that the helpers use. The tests then put this advisor in a state through the control panel and
 * check what the routes answer. A second customer gets a caller of her own on the same sandbox, so
 * that both meet in one world.
 */
import { beforeEach, expect, test } from 'vitest'
import { Caller } from '../test-caller.ts'

let clara: Caller
let advisor: { id: number; listingId: number; name: string }

/**
 * The route compares `listingId` with the advisor's own id, so the id goes into both the path and
 * the body; another number there is answered with 400.
 */
const lock = (caller: Caller, customerId: number) =>
  caller.call(`POST /api/advisors/${advisor.id}/lock`, {
    consumerId: String(customerId),
    listingId: String(advisor.id),
    conversationType: 'chat',
  })
const graphql = async (operationName: string, query: string, variables = {}) =>
  (await clara.call('POST /api/graphql', { operationName, query, variables })).body
const getInLine = () =>
  graphql(
    'Ask',
    `mutation Ask { requestAdvisorConversation(request: { listingId: "${advisor.listingId}", forConversationType: CHAT }) { id queuePosition status } }`,
  )
const setAdvisor = (state: string) => clara.sandbox.control.choose('Advisors', advisor.name, 'state', state)

beforeEach(async () => {
  clara = new Caller()
  await clara.signIn({ userNameEmail: 'customer@example.com', password: 'correct horse' })
  clara.sandbox.control.choose('Advisors', 'everybody', 'come and go', 'no')
  const { data } = (await clara.call('GET /api/v2/listings?categoryId=195&pageNumber=1&limit=1')).body
  advisor = { id: data[0].advisor.id, listingId: data[0].id, name: data[0].advisor.name }
})

test('one customer at a time has an advisor', async () => {
  setAdvisor('available')
  expect((await lock(clara, 1001)).status).toBe(200)
  expect((await lock(clara, 1001)).status).toBe(200)
  // The session is still that of 1001, so naming 1002 as the consumer is refused before the lock
  // itself is looked at.
  expect((await lock(clara, 1002)).status).toBe(403)
  // The sandbox has to be swapped before the sign-in, or her session would belong to another
  // world.
  const olivia = Object.assign(new Caller(), { sandbox: clara.sandbox })
  await olivia.signIn({ userNameEmail: 'olivia@example.com', password: 'correct horse' })
  expect((await lock(olivia, 1002)).status).toBe(409)
})

test('a place in line is the customer’s own, and its turn comes once', async () => {
  setAdvisor('busy')
  const { id } = (await getInLine()).data.requestAdvisorConversation
  expect((await getInLine()).errors[0].message).toBe('You are already in line for this advisor.')
  // Gives the status of the arranged chat, or the HTTP status if the answer holds none, so one
  // helper can check both 'Pending' and 404.
  const statusFor = async (caller: Caller) => {
    const { status, body } = await caller.call(`GET /api/arranged-chats/${id}`)
    return body.arrangedChat?.status ?? status
  }
  expect(await statusFor(clara)).toBe('Pending')

  // The phone has to be there before the place becomes ready: the text message goes to a primary
  // phone that gets texts, and is not sent later.
  await clara.call('POST /api/users/1001/phones', {
    userPhone: { countryCode: '1', number: '2025550101', isPrimary: true, isSmsNotificationEnabled: true },
  })
  clara.sandbox.control.choose('Places in line', `customer@example.com: ${advisor.name}`, 'state', 'ready')
  expect(await statusFor(clara)).toBe('CustomerNotified')
  expect(clara.sandbox.control.reports.at(-1)).toMatchObject({
    service: 'text messages',
    name: 'To +1 2025550101',
    content: { text: expect.stringContaining(`/app/arranged/${id}`) },
  })

  const olivia = Object.assign(new Caller(), { sandbox: clara.sandbox })
  await olivia.signIn({ userNameEmail: 'olivia@example.com', password: 'correct horse' })
  expect(await statusFor(olivia)).toBe(404)
  const left = await graphql('Leave', `mutation Leave { cancelAdvisorConversationRequest(id: "${id}") }`)
  expect(left.data.cancelAdvisorConversationRequest).toBe(true)
  // A place that was left can still be looked up; it just reads as over.
  expect(await statusFor(clara)).toBe('Inactive')
})

test('a call rings the customer’s own phone, and no second one beside it', async () => {
  setAdvisor('available')
  const call = (phoneNumber: string) =>
    clara.call('POST /api/Call', {
      ...{ serviceId: advisor.listingId, phoneNumberType: 'mobile', phoneNumber, phoneCountryCode: '1', webTrackId: 1 },
    })
  expect((await call('12025550199')).status).toBe(400)
  // The answer is set for the next call, so it has to be chosen before the request that it is
  // meant for.
  clara.sandbox.control.choose('Calls', 'next call', 'answer', 'advisor is taken')
  expect((await call('12025550101')).body).toEqual({ message: 'Sorry, that advisor is not available' })
  clara.sandbox.control.choose('Calls', 'next call', 'answer', 'rings')
  expect((await call('12025550101')).body).toMatchObject({ message: 'success' })
  expect((await call('12025550101')).status).toBe(409)
})
