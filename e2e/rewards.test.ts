import { beforeEach, expect, test } from 'vitest'
import { app, page, phone } from './journey.ts'

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const tab = (name: string) => page.getByRole('tab', { name }).click()
const offerToRedeem = (choice: string) =>
  app.control('PUT /choice', {
    ...{ panel: 'Customers', row: 'customer@example.com', setting: 'offer to redeem', choice },
  })

beforeEach(() => app.signIn(phone, 'customer@example.com'))

test('a customer redeems an offer, finds it among the past ones, and buys a reward with points', async () => {
  await offerToRedeem('at once')
  await page.goto('/myOffers')
  await button('Redeem').first().click()
  await button('Redeem Now').dblclick()
  await page.getByText('Offer Redeemed!').waitFor()
  await page.getByText('29.50').waitFor()
  await button('Done').click()

  const offer = page.getByRole('article').filter({ hasText: '$5 on us' })
  await expect.poll(() => offer.count()).toBe(0)
  await tab('Past Offers')
  const today = new Date().toLocaleDateString('en-US', {
    ...{ timeZone: 'America/Los_Angeles', year: 'numeric', month: '2-digit', day: '2-digit' },
  })
  await offer.first().getByText(`Redeemed ${today}`).waitFor()

  await page.goto('/rewards')
  await page.getByText('1240').waitFor()
  await tab('My Rewards')
  await button(/^\$5 for your next reading/).click()
  await button('Redeem').dblclick()
  await page.getByText('Thank you! We have turned 500 points').waitFor()
  await button('Back').click()
  await page.getByText('740').waitFor()
  await tab('History')
  await page.getByRole('row').nth(1).getByText('$5 for your next reading').waitFor()
})

test('an offer with a payment is paid for once, and nothing asks for it again', async () => {
  await page.goto('/topics')
  await button(/Add \$20, get \$5 more/).click()
  await button('Redeem Now').click()
  await page.getByLabel('Amount').fill('20')
  await button('Add funds').click()
  await page.getByText('Offer Redeemed!').waitFor()
  await page.getByText('49.50').waitFor()
  await button('Done').click()
  await page.waitForURL('**/topics')
  await expect.poll(() => page.getByText('Add $20, get $5 more').count()).toBe(0)
})
