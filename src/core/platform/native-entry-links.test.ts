import { expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { nativeEntryLinks } from './native-entry-links.ts'

test('the link that started the app counts once, however often the phone hands it over', async () => {
  let open = (_: { url: string }) => {}
  const App = {
    getLaunchUrl: async () => ({ url: 'vixo://first' }),
    addListener: async (_: string, listener: unknown) => {
      open = listener as typeof open
      return { remove: async () => {} }
    },
  }
  const entryLinks = nativeEntryLinks(async () => ({ App }))
  const links: string[] = []
  entryLinks.listen((link) => links.push(link))
  await settled()

  expect(await entryLinks.launchLink()).toBe('vixo://first')
  for (const url of ['vixo://first', 'vixo://second', 'vixo://first']) open({ url })
  expect(links).toEqual(['vixo://second', 'vixo://first'])
  expect(await nativeEntryLinks(async () => ({ App })).launchLink()).toBeNull()
})
