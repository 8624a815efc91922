import { beforeEach, expect, test } from 'vitest'
import { app, page, phone } from './journey.ts'

beforeEach(() => phone.clock.install())

const field = (name: string) => page.getByRole('textbox', { name, exact: true })
const press = (name: string) => page.getByRole('button', { name, exact: true }).click()

async function acceptAgreement() {
  await page.getByRole('dialog').getByRole('checkbox').check()
  await press('Accept')
}

test('a visitor registers on the way to a page for customers', async () => {
  const registrations: string[] = []
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.url().endsWith('/api/users')) registrations.push(request.url())
  })
  await page.goto('/settings')
  await press('Create Account')
  await field('Email').fill('new@example.com')
  await field('Password').fill('battery staple')
  await page.getByRole('checkbox').check()

  await app.control('PUT /offline', { isOffline: true })
  await field('Password').press('Enter')
  await page.getByText('Please check your Internet connection and try again.').waitFor()
  await press('Ok')
  await app.control('PUT /offline', { isOffline: false })
  expect(await field('Email').inputValue()).toBe('new@example.com')

  // Taps that follow sooner count as one.
  await page.clock.fastForward(500)
  await page.getByRole('button', { name: 'Create Account' }).dblclick()
  await page.waitForURL('**/settings')
  expect(registrations).toHaveLength(2)
  // Signing in is for visitors only.
  await page.goto('/auth/signIn')
  await page.waitForURL('**/home')

  const reports = async () => JSON.stringify((await app.control('GET ')).reports)
  await expect.poll(reports).toContain('new@example.com')
  expect(await reports()).not.toContain('battery staple')
})

test('a customer who has only a phone and a PIN gets an e-mail and a password', async () => {
  const signIn = async (pin: string) => {
    await press('phone number')
    await field('Phone').fill('(202) 555-0143')
    await field('PIN').fill(pin)
    await field('PIN').press('Enter')
  }
  const request = page.getByText('Please create an email and a password for your account')
  await page.goto('/auth/signIn')
  await signIn('1234')
  await press('Try Again')
  await field('PIN').fill('4321')
  await page.clock.fastForward(500)
  await press('Sign In')
  await request.waitFor()

  // Whoever ends the app here has left.
  await page.reload()
  await page.getByText('Please Sign In Again').waitFor()
  await press('Sign In')
  await signIn('4321')
  await request.waitFor()
  await field('Email').fill('paul@example.com')
  await field('Password').fill('battery staple')
  await field('Password').press('Enter')
  await acceptAgreement()
  await page.waitForURL('**/home')
})

test('whoever declines the agreement is signed out', async () => {
  await page.goto('/settings')
  await press('sign in')
  await field('Username or Email').fill('olivia@example.com')
  await field('Password').fill('correct horse')
  await field('Password').press('Enter')
  await press('Decline')
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await press('Close')
  await page.goto('/settings')
  await page.waitForURL('**/auth')
})
