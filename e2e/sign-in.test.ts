import { beforeEach, expect, test } from 'vitest'
import { app, page, phone } from './journey.ts'

/** Everything that the app has said, to anybody. */
let said: string[]

beforeEach(async () => {
  await phone.clock.install()
  said = []
  phone.on('console', (message) => said.push(message.text()))
  phone.on('request', (request) => {
    const isLogin = request.url().endsWith('/api/login')
    said.push(request.url(), request.headers().referer ?? '', isLogin ? '' : (request.postData() ?? ''))
  })
})

const button = (name: string) => page.getByRole('button', { name, exact: true })
const userName = () => page.getByLabel('Username or Email')
const password = () => page.getByLabel('Password', { exact: true })

/** The app takes taps in quick succession for one. */
const pause = () => page.clock.fastForward(500)

async function signIn(name: string, secret: string) {
  await userName().fill(name)
  await password().fill(secret)
  await page.keyboard.press('Enter')
}

const lock = (row: string, choice: 'locked' | 'open') =>
  app.control('PUT /choice', { panel: 'Customers', row, setting: 'account', choice })

const reports = async (): Promise<{ service: string; content: { link: string } }[]> =>
  (await app.control('GET ')).reports

/** Chooses an account in the provider's window; none cancels. */
async function chooseAccount(open: Promise<void>, account: string) {
  const [provider] = await Promise.all([phone.waitForEvent('page'), open])
  await Promise.all([provider.waitForEvent('close'), provider.getByRole('button', { name: account }).click()])
}

test('a customer guesses, waits, accepts the agreement and is home for good', async () => {
  await page.goto('/')
  await button('sign in').click()
  await page.waitForURL('**/auth/signIn')
  await signIn('olivia@example.com', 'wrong horse')
  await page.getByText("You've entered an incorrect email, username, or password.").waitFor()

  await lock('olivia@example.com', 'locked')
  await pause()
  await signIn('olivia@example.com', 'correct horse')
  await page.getByText('Too many attempts. Please try again in 10 minutes.').waitFor()
  await button('Ok').click()

  await lock('olivia@example.com', 'open')
  await pause()
  await button('Sign In').click()
  const agreement = page.getByRole('dialog', { name: 'Updated User Agreement' })
  await agreement.getByRole('checkbox').check()
  await agreement.getByRole('button', { name: 'Accept' }).click()
  await page.waitForURL('**/home')

  await page.goto('/auth/signIn')
  await page.waitForURL('**/home')
  const reported = JSON.stringify(await reports())
  expect(reported, 'the recording leaves out the password').toContain('occludeRectWithCoordinates')
  said.push(reported, await page.evaluate(() => JSON.stringify([localStorage, sessionStorage])))
  expect(said.filter((text) => /horse/.test(text))).toEqual([])
})

test('a page for customers waits until somebody has come in with a Google account', async () => {
  await page.goto('/resetPassword')
  await button('Close').click()
  await page.waitForURL('**/home')
  await page.goto('/resetPassword')
  await button('sign in').click()
  const google = button('continue with google')
  await chooseAccount(google.click(), 'Cancel')
  await pause()
  await chooseAccount(google.click(), 'customer@example.com')
  await page.getByRole('dialog', { name: 'Sign In With Email' }).getByRole('button').click()
  await pause()
  await chooseAccount(google.click(), 'greta@example.com')
  await page.waitForURL('**/resetPassword')
  await expect.poll(() => page.getByLabel('Email', { exact: true }).inputValue()).toBe('greta@example.com')
})

test('a new password takes the place of a forgotten one', async () => {
  await page.goto('/auth/signIn')
  await userName().fill('customer@example.com')
  await button('Forgot Password?').click()
  await button('Send').dblclick()
  await page.getByRole('dialog', { name: 'Reset Password Email Sent' }).getByRole('button').click()
  const mails = (await reports()).filter(({ service }) => service === 'mail')
  expect(mails).toHaveLength(1)

  const link = await phone.newPage()
  await link.goto(mails[0]!.content.link)
  await link.getByLabel('New password').fill('battery staple')
  await link.getByRole('button').click()
  await link.getByText('Saved.').waitFor()

  await button('Close').click()
  await signIn('customer@example.com', 'battery staple')
  await page.waitForURL('**/home')
})

test('whoever has no password to forget is led to the account that they sign in with', async () => {
  await page.goto('/auth/signIn')
  await userName().fill('adam@example.com ')
  await button('Forgot Password?').click()
  await button('Send').click()
  await chooseAccount(button('Sign In With Apple').click(), 'adam@example.com')
  await page.waitForURL('**/home')
})

test('neither a failing marketplace nor a lost connection costs what was typed, and declining the agreement lets nobody in', async () => {
  await page.goto('/auth/signIn')
  await app.control('POST /disturbances', { call: 'POST /api/login', answer: 500, times: 1 })
  await signIn('olivia@example.com', 'correct horse')
  await button('Ok').click()
  await phone.setOffline(true)
  await pause()
  await button('Sign In').click()
  await page.getByText('Please check your Internet connection and try again.').waitFor()
  await button('Ok').click()
  expect([await userName().inputValue(), await password().inputValue()]).toEqual([
    'olivia@example.com',
    'correct horse',
  ])

  await phone.setOffline(false)
  await pause()
  await button('Sign In').click()
  await button('Decline').click()
  await button('Decline').waitFor({ state: 'detached' })
  expect(new URL(page.url()).pathname).toBe('/auth/signIn')
  await page.goto('/mail')
  await page.waitForURL('**/auth')
})
