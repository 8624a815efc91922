import { expect, test } from 'vitest'
import { app, page, phone, tapPush } from './journey.ts'

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const mail = (subject: string) => page.getByRole('button', { name: subject })

async function signIn(name: string) {
  await page.getByLabel('Username or Email').fill(name)
  await page.getByLabel('Password', { exact: true }).fill('correct horse')
  await page.keyboard.press('Enter')
}

test('a customer reads a mail, answers it, deletes the answer, and leaves nothing for the next one', async () => {
  await app.signIn(phone, 'customer@example.com')
  await page.goto('/mail')
  const unread = page.getByRole('img', { name: 'Unread' })
  await mail('Three small things').click()
  await page.getByText('I promised you a list').waitFor()
  // It is neither in the browser's history nor in a recording of the screen.
  expect(await page.title()).toBe('Vixo')
  await expect
    .poll(async () => JSON.stringify((await app.control('GET ')).reports))
    .toContain('occludeRectWithCoordinates')
  await button('View Advisor').click()
  await page.waitForURL('**/advisorDetail')
  await page.getByRole('heading', { name: 'Lucia' }).waitFor()
  await page.goBack()
  await page.goBack()
  await expect.poll(() => unread.count()).toBe(1)

  await mail('Three small things').click()
  await button('Reply').last().click()
  await page.getByLabel('Enter Message').fill('a <b> & "c"\nand a second line')
  await button('Send').click()
  await expect
    .poll(() => page.getByRole('region', { name: 'Message' }).last().innerText())
    .toMatch(/^a <b> & "c"\nand a second line\n/)
  // The browser follows the pages in its own time.
  await page.waitForURL('**/mailDetail')
  await page.goBack()
  await page.getByRole('tab', { name: 'Sent', selected: true }).waitFor()
  await expect.poll(() => page.getByRole('region', { name: 'Sent' }).getByRole('listitem').count()).toBe(4)

  await button('Select messages').click()
  await page.getByRole('checkbox').first().check()
  await button('Delete').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await expect.poll(() => page.getByRole('checkbox').count()).toBe(3)

  // The marketplace ends the sign-in. "Sent" may still be loading.
  await app.control('POST /disturbances', {
    call: 'GET /api/mail/inbox',
    answer: 401,
    body: { url: '/api/login' },
    times: 1,
  })
  await page.getByRole('tab', { name: 'Inbox' }).click()
  await button('Refresh').first().press('Enter')
  await button('sign in').click()
  await signIn('olivia@example.com')
  const agreement = page.getByRole('dialog', { name: 'Updated User Agreement' })
  await agreement.getByRole('checkbox').check()
  await agreement.getByRole('button', { name: 'Accept' }).click()
  await page.waitForURL('**/home')
  await tapPush('Lucia has written')
  await page.getByText('You’re All Caught Up').waitFor()
  await page.getByRole('tab', { name: 'Sent' }).click()
  await page.getByText('No Messages to display').waitFor()
})

test('a visitor who taps a push message signs in and finds its page', async () => {
  await page.goto('/topics')
  await button('Psychic Readings').waitFor()
  // The app listens from half a second after its first page on.
  await expect
    .poll(async () => {
      await tapPush('Lucia has written')
      return page.url()
    })
    .toContain('/signIn')
  await signIn('customer@example.com')
  await mail('Three small things').waitFor()
  const opens = async () => {
    const { reports } = await app.control('GET ')
    return reports.filter(({ name }: { name: string }) => name === 'events/trackPushOpen')
  }
  await expect
    .poll(async () => (await opens())[0]?.content)
    .toMatchObject({ email: 'customer@example.com', campaignId: 1 })
})

test('nothing in a mail runs, presses or restarts anything', async () => {
  await app.signIn(phone, 'customer@example.com')
  await page.goto('/mail')
  await mail('A mail that wants too much').click()
  await page.evaluate(() => {
    document.documentElement.dataset.run = 'the same'
  })
  const text = page.getByRole('region', { name: 'Message' })
  for (const link of ['Thank you', 'Script']) await text.getByText(link).click()
  expect(await text.locator('label, form, input, iframe, svg, style, script').count()).toBe(0)
  expect(await page.title()).not.toContain('taken over')
  expect(page.url()).toContain('/mailDetail')
  expect(await page.evaluate(() => document.documentElement.dataset.run)).toBe('the same')
})

test('a loyalty activity’s links turn on push messages, which earns its points, and open pages of the app', async () => {
  // On this phone nobody has allowed them yet.
  await app.control('POST /reset')
  await app.signIn(phone, 'customer@example.com')
  await page.goto('/rewards')
  await page.getByRole('tab', { name: 'Earn Points' }).click()
  await button(/^Turn on notifications/).click()
  await app.control('POST /disturbances', { call: 'POST /api/loyalty/users/*/events', delay: 500, times: 1 })
  await page.getByRole('link', { name: 'Turn on notifications' }).click()
  await page.getByText('1290').waitFor()
  await button('Back').click()
  await button(/^Talk with an advisor/).click()
  await page.getByRole('link', { name: 'Find an advisor' }).click()
  await page.waitForURL('**/topics?*')
})
