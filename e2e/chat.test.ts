import { beforeEach, expect, test } from 'vitest'
import { app, begin, page, phone, tapPush } from './journey.ts'

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const reportsOf = async (service: string): Promise<{ name: string }[]> =>
  (await app.control('GET ')).reports.filter((report: { service: string }) => report.service === service)
const ends = async () => (await reportsOf('ledger')).filter(({ name }) => name.endsWith('ends'))

let advisor: string
const choose = (setting: string, choice: string) =>
  app.control('PUT /choice', { panel: 'Advisors', row: advisor, setting, choice })

/** Favorites → the set-up → "Chat Now" → the talk. */
async function startChat(paidTime: string, whileConnecting = async () => {}) {
  await app.signIn(phone, 'customer@example.com')
  await app.control('PUT /choice', { panel: 'Advisors', row: 'everybody', setting: 'come and go', choice: 'no' })
  await page.goto('/favorite')
  const card = page.getByRole('article').first()
  advisor = await card.getByRole('heading').innerText()
  await choose('state', 'available')
  await choose('time left', paidTime)
  await choose('in a chat', 'only reads')
  await card.getByText('AVAILABLE').waitFor()
  await card.getByRole('button', { name: 'ChatButton' }).click()
  await button('Chat Now').click()
  await begin('Chat')
  // The advisor comes soon, and may be quicker than a look at the page on which the customer waits for them.
  await page.waitForURL(/chatConnect|chatConversation/)
  await whileConnecting()
  await button('End Chat').waitFor()
}

const lines = () => page.getByRole('list').getByRole('listitem')
async function write(text: string) {
  await page.getByRole('textbox', { name: `Message ${advisor}` }).fill(text)
  await button('Send').click()
  // Without a text there is nothing to send.
  await page.getByRole('button', { name: 'Send', disabled: true }).waitFor()
}

beforeEach(() => phone.clock.install())

test('a customer talks over a bad network, adds time, ends the chat and reads it again', async () => {
  await startChat('70 s', () => tapPush('Lucia has written to you'))
  await page.getByText(`I’m ${advisor}.`).last().waitFor()
  await write('Two quick')
  await write('lines')
  await lines().filter({ hasText: 'lines' }).last().getByText(/^Read/).waitFor()
  // What the two tell each other is in no recording of the screen.
  const { y } = (await page.getByRole('region', { name: 'Messages' }).boundingBox())!
  const covered = expect.objectContaining({ content: expect.objectContaining({ y0: Math.trunc(y) }) })
  await expect.poll(() => reportsOf('session recording')).toContainEqual(covered)

  await phone.setOffline(true)
  await page.getByText('No Network Connection').waitFor()
  await write('Are you there?')
  const notSent = page.getByText('Not Sent', { exact: true })
  await notSent.waitFor()
  // Who can't see it hears it.
  await page.getByRole('log').getByText('Not Sent: Are you there?').waitFor()
  await choose('now', 'says something')
  await phone.setOffline(false)
  await notSent.waitFor({ state: 'detached' })
  const written = ['Two quick', 'lines', 'Are you there?']
  for (const text of written) expect(await lines().filter({ hasText: text }).count()).toBe(1)

  await page.clock.fastForward(70_000)
  await page.getByRole('heading', { name: 'Add More Time Now' }).waitFor()
  await app.control('POST /disturbances', { call: 'POST /api/users/*/balance', answer: 'lost', times: 1 })
  await button('Confirm').click()
  const payments = async () => (await reportsOf('ledger')).filter(({ name }) => name.includes(' adds $'))
  await expect.poll(payments).toHaveLength(1)
  await page.clock.fastForward(30_000)
  await page.getByRole('heading', { name: 'Add More Time Now' }).waitFor({ state: 'detached' })
  // What was bought lasts for minutes.
  await page.clock.fastForward(60_000)
  await write('And on')
  await page.getByText('And on').waitFor()
  await button('End Chat').click()
  await page.getByRole('dialog').getByRole('button', { name: 'End Chat' }).click()
  const rating = page.getByRole('radio', { name: '5 of 5' })
  await rating.waitFor()
  expect(await ends()).toHaveLength(1)
  expect(await payments()).toHaveLength(1)
  await rating.check()
  await button('Submit Feedback').click()
  await button('Done').click()
  await page.getByRole('button', { name: 'Three small things' }).waitFor()

  await page.goto('/chatTranscript')
  await button(new RegExp(advisor)).first().click()
  await button(/mins/).first().click()
  for (const text of [...written, 'And on']) await lines().filter({ hasText: text }).waitFor()
})

test('a chat that is lost in a reload is over', async () => {
  await startChat('as paid')
  await page.reload()
  await page.waitForURL('**/home')
  await expect.poll(ends).toMatchObject([{ content: { reason: 22 } }])
  // Nor does the phone say any longer that it will end soon.
  await expect.poll(async () => (await reportsOf('notifications')).at(-1)?.name).toBe('cancelChatNotification')
})

test('a chat whose window closes is over as soon as another one is open', async () => {
  await startChat('as paid')
  const other = await phone.newPage()
  await other.goto('/home')
  await other.getByText('Matters of the heart').waitFor()
  expect(await ends()).toEqual([])
  await page.close()
  await expect.poll(ends).toMatchObject([{ content: { reason: 22 } }])
})
