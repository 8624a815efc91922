import { expect, test } from 'vitest'
import { addCard } from './card-form.ts'
import { app, begin, closeMessage, page, phone } from './journey.ts'

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })

test('a newcomer finds an advisor, pays once, talks, rates, and finds the reading in the history', async () => {
  // On this phone nobody has allowed push messages yet: after a first reading the app asks for them.
  await app.control('POST /reset')
  await app.control('PUT /choice', { panel: 'Advisors', row: 'everybody', setting: 'come and go', choice: 'no' })
  await app.signIn(phone, 'greta@example.com')
  await page.goto('/home')
  await closeMessage()
  await button('Get Matched').click()
  await button('Next').click()
  for (const answer of ['Love', 'Tarot', 'No']) await button(answer).click()
  await page.getByText('Is this the one?').click()
  await button('Show Results').click()
  await button('Not right now').click()

  await button('ChatButton').first().click()
  await button('Credit or Debit Card').click()
  await addCard()
  await button('Add Minutes').click()
  await page.getByText('$10', { exact: true }).click()
  await button('Confirm').dblclick()
  await button('Chat Now').dblclick()
  await begin('Chat')
  await button('End Chat').waitFor()
  const advisor = await page.getByRole('heading').first().innerText()
  for (const line of ['Is this the one?', 'I think so.']) {
    await page.getByRole('textbox').fill(line)
    await button('Send').click()
  }
  await page.getByText('Read').last().waitFor()
  await button('End Chat').click()
  await page.getByRole('dialog').getByRole('button', { name: 'End Chat' }).click()
  await button('NOT NOW').click()
  await page.getByRole('radio', { name: '5 of 5' }).check()
  await button('Submit Feedback').click()
  await button('Done').click()

  await button(new RegExp(`Chat With ${advisor}`)).waitFor()
  await page.goto('/home')
  await page.getByText('$11.99').waitFor()
  const { reports } = await app.control('GET ')
  const bookings = reports.filter(({ service }: { service: string }) => service === 'ledger')
  expect(bookings.map(({ name }: { name: string }) => name.split(': ')[1])).toEqual([
    'adds $10.00',
    `chat with ${advisor} begins`,
    `chat with ${advisor} ends`,
  ])
})
