import { expect, test } from 'vitest'
import { addCard } from './card-form.ts'
import { app, page, phone } from './journey.ts'

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })

/** The payments that the marketplace has booked, with the balance after each. */
const payments = async () =>
  (await app.control('GET ')).reports
    .filter(({ service, name }: { service: string; name: string }) => service === 'ledger' && name.includes(' adds $'))
    .map(({ name, content }: { name: string; content: { balance: number } }) => [
      name.split(' adds ')[1],
      content.balance,
    ])

/** Stands there for three seconds only: wait for it from before it can come. */
const arrival = () => page.getByText('Your payment of $30.00 has arrived.')

async function addFunds(amount: string) {
  await page.getByLabel('Amount').fill(amount)
  await button('Add funds').click()
}

test('a new card pays once for each tap, also when the answer to a payment is lost', async () => {
  await app.signIn(phone, 'customer@example.com')
  await phone.clock.install()
  await page.goto('/account/addFunds')
  await page.getByLabel('Amount').fill('25')
  await button('Change').click()
  await button('Credit or Debit Card').click()

  await addCard({ 'Card Holder': 'Clara Winter', 'Card Number': '5454 5454 5454 5454', 'Zip Code': '00000' })
  await button('Ok').click()
  await addCard({ 'Zip Code': '97201' })

  await page.waitForURL('**/account/addFunds')
  await button('Add funds').dblclick()
  await expect.poll(payments).toEqual([['$25.00', 49.5]])
  await page.waitForURL('**/account')

  await page.goto('/account/addFunds')
  await app.control('POST /disturbances', { call: 'POST /api/users/*/balance', answer: 'lost', times: 1 })
  await addFunds('30')
  await expect.poll(payments).toHaveLength(2)
  await Promise.all([arrival().waitFor(), page.clock.fastForward(60_000)])
  expect(await payments()).toEqual([
    ['$25.00', 49.5],
    ['$30.00', 79.5],
  ])
})

test('a payment that was on its way when the app ended is told of at the next start', async () => {
  await app.signIn(phone, 'customer@example.com')
  await page.goto('/account/addFunds')
  await app.control('POST /disturbances', { call: 'POST /api/users/*/balance', answer: 'lost', times: 1 })
  await addFunds('30')
  await expect.poll(payments).toEqual([['$30.00', 54.5]])
  // It may have been told before all of home's pictures are there.
  await page.goto('/home', { waitUntil: 'commit' })
  await arrival().waitFor()
})

test('a customer turns back at PayPal, comes again, and pays with it', async () => {
  await app.signIn(phone, 'greta@example.com')
  await page.goto('/account/addFunds')
  await button('Add').click()
  for (const answer of ['Cancel and return to Vixo', 'Agree and Continue']) {
    await button('PayPal').click()
    const [payPal] = await Promise.all([phone.waitForEvent('page'), button('Continue to PayPal').click()])
    await Promise.all([payPal.waitForEvent('close'), payPal.getByRole('button', { name: answer }).click()])
  }
  await page.waitForURL('**/account/addFunds')
  await addFunds('5')
  await expect.poll(payments).toEqual([['$5.00', 6.99]])
})
