import { beforeEach, expect, test } from 'vitest'
import { app, page, phone } from './journey.ts'

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const tab = (name: string) => page.getByRole('tab', { name }).click()
const choose = (panel: string, row: string, setting: string, choice: string) =>
  app.control('PUT /choice', { panel, row, setting, choice })
const offerCard = (title: string) => page.getByRole('article').filter({ hasText: title })
/** As California's calendar has it. */
const today = () =>
  new Date().toLocaleDateString('en-US', {
    ...{ timeZone: 'America/Los_Angeles', year: 'numeric', month: '2-digit', day: '2-digit' },
  })

beforeEach(() => app.signIn(phone, 'customer@example.com'))

test('a customer redeems an offer, finds it among the past ones, and buys a reward with points', async () => {
  await choose('Customers', 'customer@example.com', 'offer to redeem', 'at once')
  await page.goto('/myOffers')
  await button('Redeem').first().click()
  await button('Redeem Now').dblclick()
  await page.getByText('Offer Redeemed!').waitFor()
  await page.getByText('29.50').waitFor()
  await button('Done').click()

  await expect.poll(() => offerCard('$5 on us').count()).toBe(0)
  await tab('Past Offers')
  await offerCard('$5 on us').first().getByText(`Redeemed ${today()}`).waitFor()

  await page.goto('/rewards')
  // Push messages are allowed on this phone, which earns 50 about now.
  await page.getByText(/^12[49]0$/).waitFor()
  await tab('My Rewards')
  await button(/^\$5 for your next reading/).click()
  await button('Redeem').dblclick()
  await page.getByText('Thank you! We have turned 500 points').waitFor()
  await button('Back').click()
  await page.getByText('790').waitFor()
  await tab('History')
  await page.getByRole('row').nth(1).getByText('$5 for your next reading').waitFor()
})

const banner = () => page.getByRole('button', { name: /Add \$20, get \$5 more/ })
async function openProfile() {
  await button('Henrik').first().click()
  await page.waitForURL('**/advisorDetail')
  await page.getByText('My Weekly Schedule').waitFor()
}

/** Home with an offer. Where that is slow to come, home has no place for it before the next visit. */
async function openHome() {
  await choose('Advisors', 'Henrik', 'state', 'available')
  await page.goto('/home')
  // Home tells of unread notifications first.
  await button('NOT NOW').click()
  await openProfile()
  await banner().waitFor()
  await page.goBack()
}

/** From "Add funds" back to home, with an impatient finger. */
async function payWithOffer() {
  await page.getByLabel('Amount').fill('20')
  await button('Add funds').dblclick()
  await page.getByText('Offer Redeemed!').waitFor()
  await page.getByText('49.50').waitFor()
  await button('Done').click()
  await page.waitForURL('**/home')
}

test('an offer is redeemed also by a payment whose page was loaded anew', async () => {
  await openHome()
  await banner().click()
  await button('Redeem Now').click()
  await page.waitForURL('**/addFunds')
  await page.reload()
  await payWithOffer()
})

test('an offer at home is paid for once, and then no page asks for it, but all know what it has brought', async () => {
  await openHome()
  await banner().click()
  await button('Redeem Now').click()
  await payWithOffer()

  await page.getByText('$49.50').waitFor()
  await expect.poll(() => banner().count()).toBe(0)
  await openProfile()
  expect(await banner().count()).toBe(0)
  await page.goBack()

  await button(/Account/).click()
  await page.getByText('$49.50').waitFor()
  await button(/My Offers/).click()
  await page.getByRole('article').first().waitFor()
  expect(await page.getByText('Add $20, get $5 more').count()).toBe(0)
  await tab('Past Offers')
  await offerCard('Add $20, get $5 more').getByText(`Redeemed ${today()}`).waitFor()
})
