import { expect, test } from 'vitest'
import { app, page, phone } from './journey.ts'

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const heading = (name: string) => page.getByRole('heading', { name, exact: true })

test('a customer rates a conversation over a bad network, and tells what went wrong in another one', async () => {
  await app.signIn(phone, 'customer@example.com')
  await page.goto('/feedbackCenter')
  await button('Feedback').first().click()
  await page.getByRole('radio', { name: '2 of 5' }).check()
  await page.getByText('Advisor issue').click()
  const comment = page.getByRole('textbox', { name: 'Feedback' })
  await comment.fill('She was in a hurry.')
  await app.control('POST /disturbances', { call: 'POST /api/*/feedback', answer: 500, times: 1 })
  for (const isOffline of [false, true]) {
    await phone.setOffline(isOffline)
    await button('Submit Feedback').click()
    await page.getByRole('dialog').getByRole('button').click()
  }
  await phone.setOffline(false)
  expect(await comment.inputValue()).toBe('She was in a hurry.')
  await button('Submit Feedback').click()
  await heading('Thank You for Your Feedback!').waitFor()
  await button('Done').click()

  await heading('Transactions History').waitFor()
  const lastMonth = new Date()
  lastMonth.setDate(0)
  await button(/^[A-Z][a-z]+ \d{4}$/).click()
  if (lastMonth.getMonth() === 11) await button('Previous Year').click()
  await page.getByText(lastMonth.toLocaleString('en-US', { month: 'short' })).click()
  await button('Ok').click()
  const list = page.getByRole('list')
  await list.hover()
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 2000)
      return list.locator('[aria-setsize="43"]').count()
    })
    .toBeGreaterThan(0)

  const drawn = list.getByRole('button', { name: /Chat With/ }).last()
  const chat = list.getByRole('button').filter({ hasText: (await drawn.innerText()).match(/.+[AP]M/)![0] })
  await chat.scrollIntoViewIfNeeded()
  const place = (await chat.boundingBox())!.y
  await chat.click()
  await button('I Had an Issue').click()
  await page.getByRole('textbox', { name: 'Comments' }).fill('Lines came late.')
  await button('Submit Feedback').click()
  await page.locator('button[aria-pressed="true"]', { hasText: 'I Had an Issue' }).waitFor()
  await button('Back Button').click()
  await chat.getByRole('img', { name: 'You had an issue' }).waitFor()
  await expect.poll(async () => (await chat.boundingBox())?.y).toBe(place)
})

test('a customer reads today’s horoscope, tomorrow’s and somebody else’s', async () => {
  await app.signIn(phone, 'customer@example.com')
  await page.goto('/horoscopes')
  await button("Today's Horoscope").click()
  await heading('Aries Horoscope').waitFor()
  await page.getByText('Tomorrow').click()
  await heading('Your Matches:').waitFor()
  await button(/^Leo/).click()
  await heading('Leo Matches:').waitFor()
  await button('Get A Personalized Reading').click()
  await heading('Astrology Readings').waitFor()
})
