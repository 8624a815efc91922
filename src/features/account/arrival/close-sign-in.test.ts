import { expect, test } from 'vitest'
import { optional, PageStack } from '#core/navigation/index.ts'
import { closeSignIn } from './close-sign-in.ts'

const load = async () => ({ default: null })
const routes = {
  home: { path: '/home', load },
  settings: { path: '/settings', load },
  auth: { path: '/auth', result: optional<boolean>(), load },
  signIn: { path: '/auth/signIn', load },
  phoneSignIn: { path: '/auth/signIn/phoneSignIn', load },
  document: { path: '/document', load },
}

function open(location: string) {
  const navigation = new PageStack(routes, 'home')
  navigation.goToLocation(location)
  return navigation
}

test('the page that asked for a customer hears of one, and nothing else is shown on the way', async () => {
  const navigation = open('/settings')
  const answer = navigation.pushNamedRoute('auth')
  void navigation.pushNamedRoute('signIn')
  void navigation.pushNamedRoute('phoneSignIn')
  const page = navigation.top
  void navigation.pushNamedRoute('document')
  const shown = new Set<string>()
  navigation.listen(() => shown.add(navigation.top.name))

  closeSignIn(navigation as never, page, true)
  expect(await answer).toBe(true)
  expect([...shown]).toEqual(['document', 'settings'])
})

test('home opens where nobody has asked', () => {
  const navigation = open('/auth/signIn')
  closeSignIn(navigation as never, navigation.top, true)
  expect(navigation.pages.map(({ name }) => name)).toEqual(['home'])
})
