import { render, screen } from '@testing-library/react'
import { userEvent } from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { NavigationContext, PageStack, PageStackView } from '#core/navigation/index.ts'
import { Failure, Waiting } from './failure.tsx'

let isBroken = true

function Home() {
  if (isBroken) throw new Error('No advisor has a name')
  return <p>Welcome home</p>
}

function openHome(screen: unknown, arrival = Promise.resolve()) {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const home = { path: '/home', load: () => arrival.then(() => ({ default: screen })) }
  const navigation = new PageStack({ home }, 'home') as unknown as PageStack
  navigation.startOver()
  render(
    <NavigationContext value={navigation}>
      <PageStackView Bar={() => null} Failure={Failure} Waiting={Waiting} />
    </NavigationContext>,
  )
}

test('when home itself fails, "Go Home" opens a new one', async () => {
  openHome(Home)
  await screen.findByText('Something went wrong...')
  isBroken = false
  await userEvent.click(screen.getByRole('button', { name: 'Go Home' }))
  expect(await screen.findByText('Welcome home')).toBeDefined()
})

test('a screen whose script arrives empty can be asked for again', async () => {
  openHome(undefined)
  expect(await screen.findByRole('button', { name: 'Try Again' })).toBeDefined()
})

test('a page whose script is slow to come has a way back until it is there', async () => {
  let arrive = () => {}
  const arrival = new Promise<void>((done) => {
    arrive = done
  })
  isBroken = false
  openHome(Home, arrival)
  expect(await screen.findByRole('button', { name: 'Back Button' }, { timeout: 3000 })).toBeDefined()
  arrive()
  expect(await screen.findByText('Welcome home')).toBeDefined()
  expect(screen.queryByRole('button', { name: 'Back Button' })).toBeNull()
})
