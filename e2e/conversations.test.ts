import { beforeEach, expect, test } from 'vitest'
import { addCard } from './card-form.ts'
import { app, begin, page, phone } from './journey.ts'

const button = (name: string | RegExp) => page.getByRole('button', { name })
const choose = (panel: string, row: string, setting: string, choice: string) =>
  app.control('PUT /choice', { panel, row, setting, choice })
const reportsOf = async (service: string) =>
  (await app.control('GET ')).reports.filter((report: { service: string }) => report.service === service)

/** Opens a list of advisors and gives the card of one who is in this state. */
async function findAdvisor(state: string) {
  await page.goto('/topics')
  await button('Psychic Readings').click()
  const name = await page.getByRole('article').first().getByRole('heading').innerText()
  await choose('Advisors', name, 'state', state)
  const card = page.getByRole('article').filter({ has: page.getByRole('button', { name, exact: true }) })
  await card.getByText(state.toUpperCase()).waitFor()
  return { name, card }
}

beforeEach(() => choose('Advisors', 'everybody', 'come and go', 'no'))

test('who gets in line for a busy advisor talks with them when it is their turn', async () => {
  await phone.clock.install()
  await app.signIn(phone, 'customer@example.com')
  const { name, card } = await findAdvisor('busy')
  await card.getByRole('button', { name: 'ChatButton' }).click()
  await button('Arrange Chat').click()
  await button('Enable SMS').click()
  await page.getByRole('heading', { name: 'Your Chat is Arranged' }).waitFor()
  await button('Done').click()
  await button('Leave Waitlist').waitFor()

  await choose('Places in line', `customer@example.com: ${name}`, 'state', 'ready')
  const [message] = await reportsOf('text messages')
  // The customer only watches the list.
  await page.clock.fastForward(15_000)
  await button('Take Chat Now').waitFor()
  await page.goto(message.content.link)
  await button('Chat Now').click()
  await begin('Chat')
  await button('End Chat').waitFor()

  await page.goto('/account/arrangeConversationList')
  await page.getByRole('heading', { name: 'No Arranged Conversations' }).waitFor()
  await page.goto(message.content.link)
  await page.getByText('Your arranged chat was previously accepted or has expired').waitFor()
  await button('Ok').click()
  await page.getByRole('heading', { name: 'Advisor Profile' }).waitFor()
})

test('who has neither a phone nor a card gets both on the way to a call, which rings once', async () => {
  await app.signIn(phone, 'greta@example.com')
  const { card } = await findAdvisor('available')
  await card.getByRole('button', { name: 'CallButton' }).click()
  await page.getByRole('textbox', { name: 'Phone' }).fill('2025550199')
  await button('Continue').click()
  await button('Credit or Debit Card').click()
  await addCard()

  await button('Call Now').click()
  await begin('Call')
  await page.getByRole('heading', { name: 'Please wait for the advisor to join the call.' }).waitFor()
  await expect.poll(() => reportsOf('phone calls')).toMatchObject([{ name: 'Rings +12025550199' }])
  await button('Close').click()
  await page.getByRole('heading', { name: 'Psychic Readings', level: 1 }).waitFor()
})
