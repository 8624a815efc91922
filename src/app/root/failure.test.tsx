import { render, screen } from '@testing-library/react'
import { userEvent } from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { NavigationContext, PageStack, PageStackView, usePage } from '#core/navigation/index.ts'
import { Failure, Waiting } from './failure.tsx'

const Home = () => <p>Welcome home</p>

/** Fails on the first page that shows it. */
let failing: unknown
function FailingOnce() {
  const page = usePage()
  failing ??= page
  if (page === failing) throw new Error('No advisor has a name')
  return <Home />
}

function openHome(screen: unknown, arrival = Promise.resolve()) {
  const reported = vi.spyOn(console, 'error').mockImplementation(() => {})
  const home = { path: '/home', load: () => arrival.then(() => ({ default: screen })) }
  const navigation = new PageStack({ home }, 'home') as unknown as PageStack
  navigation.startOver()
  render(
    <NavigationContext value={navigation}>
      <PageStackView Bar={() => null} Failure={Failure} Waiting={Waiting} />
    </NavigationContext>,
  )
  return reported
}

test('when home itself fails, "Go Home" opens a new one, and the failure isn’t reported again', async () => {
  const reported = openHome(FailingOnce)
  await screen.findByText('Something went wrong...')
  await userEvent.click(screen.getByRole('button', { name: 'Go Home' }))
  expect(await screen.findByText('Welcome home')).toBeDefined()
  expect(reported).toHaveBeenCalledTimes(1)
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
  openHome(Home, arrival)
  expect(await screen.findByRole('button', { name: 'Back Button' })).toBeDefined()
  arrive()
  expect(await screen.findByText('Welcome home')).toBeDefined()
  expect(screen.queryByRole('button', { name: 'Back Button' })).toBeNull()
})

test('where a newer version has taken the place of this one, the app begins anew, but ends no chat', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})
  const replaced = () => Promise.reject(new DOMException('', 'NotFoundError'))
  const routes = {
    home: { path: '/home', load: async () => ({ default: Home }) },
    chatConversation: { path: '/chatConversation', load: async () => ({ default: () => 'How are you?' }) },
    settings: { path: '/settings', load: replaced },
  }
  const navigation = new PageStack(routes, 'home') as unknown as PageStack
  navigation.startOver()
  render(
    <NavigationContext value={navigation}>
      <PageStackView Bar={() => null} Failure={Failure} Waiting={Waiting} />
    </NavigationContext>,
  )
  const tryAgain = async () => userEvent.click(await screen.findByRole('button', { name: 'Try Again' }))

  void navigation.pushNamedRoute('chatConversation', { extra: { live: {} as never } })
  void navigation.pushNamedRoute('settings')
  await tryAgain()
  await expect.poll(() => navigation.top.name).toBe('chatConversation')
  expect(reload).not.toHaveBeenCalled()

  navigation.startOver()
  void navigation.pushNamedRoute('settings')
  await tryAgain()
  await expect.poll(() => reload.mock.calls).toHaveLength(1)
})
