import { expect, test } from 'vitest'
import { TestPhone } from '#core/platform/test-phone.ts'
import { withoutAnswers } from './without-answers.ts'

test('the provider’s answer is no link into the app, not even when it starts the app', async () => {
  const phone = new TestPhone()
  const links = withoutAnswers(phone.entryLinks, 'vixo://signed-in')
  const heard: string[] = []
  links.listen((link) => heard.push(link))
  for (const link of ['vixo://signed-in?code=secret', 'https://vixo.example/mail']) phone.entryLinks.happen(link)
  expect(heard).toEqual(['https://vixo.example/mail'])

  phone.entryLinks.launchLink = async () => 'vixo://signed-in?code=secret'
  expect(await links.launchLink()).toBeNull()
})
