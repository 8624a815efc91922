import { beforeEach, expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { DateTime } from '#core/values/index.ts'
import { registerCustomerServices } from '#data/customer/register.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { type AvailabilityChannelManager, listings, registerAdvisorsServices } from '#features/advisors/index.ts'
import { AdvisorStatusesController } from './advisor-statuses-controller.ts'
import { AdvisorTranscriptsController } from './advisor-transcripts-controller.ts'
import { ChatTranscriptsController } from './chat-transcripts-controller.ts'
import { transcriptArgsOf } from './transcript-args.ts'
import { TranscriptController } from './transcript-controller.ts'
import { Transcripts } from './transcripts.ts'

let marketplace: TestMarketplace
let transcripts: Transcripts
let failures: unknown[]

beforeEach(async () => {
  failures = []
  marketplace = new TestMarketplace()
  marketplace.services.load(registerCustomerServices)
  await marketplace.signIn()
  transcripts = new Transcripts(marketplace.api, marketplace.services.get(storedUser))
})

async function open() {
  const analytics = { trackEvent: (...event: [string]) => void marketplace.events.push(event) }
  const controller = new ChatTranscriptsController(transcripts, analytics, (error) => void failures.push(error))
  controller.add({ type: 'opened' })
  await expect.poll(() => controller.state.type).not.toBe('loading')
  return controller
}

async function loaded() {
  const { state } = await open()
  if (state.type !== 'loaded') throw new Error(`Past chats are ${state.type}.`)
  return state
}

test('advisors stand in the order of their newest chats, each with the number of all', async () => {
  const { sessions, summaries } = await loaded()
  expect(sessions).toHaveLength(45)
  expect(sessions.at(-1)).toMatchObject({ chatDate: null })
  expect(summaries[0]).toMatchObject({ advisorId: sessions[0]!.advisorId, chatDate: sessions[0]!.chatDate, count: 22 })
  expect(summaries.reduce((sum, { count }) => sum + count, 0)).toBe(45)
})

test('a refused opt-out deletes nothing and says so, and one that is taken shows no chat any more', async () => {
  const controller = await open()
  marketplace.control.disturb('PUT /api/users/*/settings/*', { answer: 500, times: 1 })
  await controller.handled({ type: 'optOut' })
  expect(failures).toMatchObject([{ code: 500 }])
  expect(controller.state).toMatchObject({ type: 'loaded', isOptingOut: false })
  controller.add({ type: 'optOut' })
  await expect.poll(() => controller.state).toEqual({ type: 'optedOut' })
  expect((await open()).state).toEqual({ type: 'optedOut' })
  const reported = marketplace.events.map(([name]) => name)
  expect(reported).toEqual(['Transcript Viewed', 'Chat Transcripts Disabled', 'Transcript Viewed'])
})

test('no chat comes back after the opt-out, also where a list was on its way', async () => {
  const controller = await open()
  marketplace.control.disturb('GET /api/users/*/chat/sessions', { delay: 1_000, times: 1 })
  const late = controller.handled({ type: 'load' })
  await settled()
  await controller.handled({ type: 'optOut' })
  await marketplace.clock.advance(1_000)
  await late
  expect(controller.state).toEqual({ type: 'optedOut' })
})

/** The statuses of advisors whose rows are in sight, and the word that some may have come or gone unheard. */
function followAdvisors(...listingIds: number[]) {
  marketplace.services.load(registerAdvisorsServices)
  const watcher = { watchListingsAvailability() {}, close() {} }
  const heard = { missed() {} }
  const createWatcher = (_: unknown, missed: () => void) => {
    heard.missed = missed
    return watcher
  }
  const channels = { createWatcher } as unknown as AvailabilityChannelManager
  const statuses = new AdvisorStatusesController(marketplace.services.get(listings), channels)
  const look = () => {
    for (const listingId of listingIds) statuses.add({ type: 'seen', listingId })
  }
  look()
  return { statuses, look, heard }
}

test('nobody is called offline before that is known', async () => {
  marketplace.control.disturb('GET /api/Listing', { answer: 'silence', times: 1 })
  const { statuses } = followAdvisors(20001, 20002)
  await expect.poll(() => [...statuses.state.keys()]).toEqual([20002])
})

test('an advisor isn’t offline for good because an answer was lost', async () => {
  marketplace.control.choose('Advisors', 'everybody', 'come and go', 'no')
  marketplace.control.disturb('GET /api/Listing', { answer: 500, times: 1 })
  const { statuses, look, heard } = followAdvisors(20001)
  await expect.poll(() => statuses.state.get(20001)).toBe('offline')
  look()
  await expect.poll(() => statuses.state.get(20001)).toBe('available')
  marketplace.control.disturb('GET /api/Listing', { answer: 500, times: 1 })
  heard.missed()
  await settled()
  expect(statuses.state.get(20001)).toBe('available')
})

test('two days choose among the chats with an advisor, the last one included', async () => {
  const { sessions } = await loaded()
  const { advisorId } = sessions[0]!
  const chats = sessions.filter((chat) => chat.advisorId === advisorId && chat.chatDate).map(transcriptArgsOf)
  const controller = new AdvisorTranscriptsController(transcripts, { advisorId, advisorName: '', chats })
  const dayOf = (index: number) => DateTime.fromJson(chats[index]!.chatDate!.slice(0, 10))
  controller.add({ type: 'changeDates', fromDate: dayOf(5) })
  await settled()
  expect(controller.state.transcripts).toHaveLength(chats.length)
  controller.add({ type: 'changeDates', tillDate: dayOf(3) })
  await expect
    .poll(() => controller.state.transcripts.map(({ sessionId }) => sessionId))
    .toEqual(chats.slice(3, 6).map(({ sessionId }) => sessionId))
})

test('a transcript comes whole, also where its last page is full, and can be tried again', async () => {
  const { sessions } = await loaded()
  const lengths: number[] = []
  for (const chat of sessions.slice(0, 8)) {
    marketplace.control.disturb('GET /api/users/*/chat/transcripts', { answer: 500, times: 1 })
    const controller = new TranscriptController(
      transcripts,
      marketplace.services.get(storedUser),
      transcriptArgsOf(chat),
    )
    controller.add({ type: 'load' })
    await expect.poll(() => controller.state.hasFailed).toBe(true)
    controller.add({ type: 'load' })
    await expect.poll(() => controller.state.lines).not.toBeNull()
    lengths.push(controller.state.lines!.length)
  }
  expect(lengths).toEqual(expect.arrayContaining([200, 5000]))
})
