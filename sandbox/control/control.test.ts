import { expect, test } from 'vitest'
import { Caller, origin } from '../test-caller.ts'

test('a call can fail, come back garbled, or never, while others go on', async () => {
  const caller = new Caller()
  const { control } = caller.sandbox
  control.disturb('GET /api/countries', { answer: 500, times: 1 })
  expect((await caller.call('GET /api/countries')).status).toBe(500)
  expect((await caller.call('GET /api/countries')).status).toBe(200)

  control.disturb('/api/users/*', { answer: 'garbage' })
  expect(await caller.call('GET /api/users/1001/phones')).toMatchObject({
    status: 200,
    body: expect.stringMatching(/^</),
  })
  expect((await caller.call('GET /api/countries')).status).toBe(200)
  control.calm()
  expect((await caller.call('GET /api/users/1001/phones')).status).toBe(401)
})

test('offline, calls under way are lost too, but a person at the switches stays connected', async () => {
  const caller = new Caller()
  caller.sandbox.control.disturb('/api/countries', { answer: 'silence', times: 1 })
  const underWay = expect(caller.call('GET /api/countries')).rejects.toThrow(TypeError)
  await caller.call('PUT /sandbox/control/offline', { isOffline: true })
  await underWay
  await expect(caller.call('GET /api/countries')).rejects.toThrow(TypeError)
  await caller.call('PUT /sandbox/control/offline', { isOffline: false })
  expect((await caller.call('GET /api/countries')).status).toBe(200)
})

test('a call whose reply gets lost was carried out', async () => {
  const caller = new Caller()
  const { control } = caller.sandbox
  await caller.signIn({ userNameEmail: 'customer@example.com', password: 'correct horse' })
  control.disturb('PUT /api/user/*', { answer: 'lost', times: 1 })
  const waiting = expect(caller.call('PUT /api/user/1001', { id: 1001, lastName: 'Summer' })).rejects.toThrow(TypeError)
  await expect.poll(async () => (await caller.call('GET /api/users/current')).body.user.lastName).toBe('Summer')
  control.isOffline = true
  await waiting
})

test('a call that was given up before it began never arrives', async () => {
  const { sandbox } = new Caller()
  const call = new Request(`${origin}/sandbox/phone/attribution`, {
    method: 'POST',
    body: '{"call":"start"}',
    signal: AbortSignal.abort(),
  })
  await expect(sandbox.fetch(call)).rejects.toMatchObject({ name: 'AbortError' })
  expect(sandbox.control.reports).toEqual([])
})

test('a remote entry can be broken, and a reset brings everything back', async () => {
  const caller = new Caller()
  const read = async () => (await caller.call('GET /sandbox/remote-config/app_configuration_production')).body
  const atFirst = await read()
  expect(JSON.parse(atFirst)).toHaveProperty('network')
  await caller.call('PUT /sandbox/control/remote-config/app_configuration_production', '{ "broken')
  expect(await read()).toBe('{ "broken')

  await caller.signIn({ userNameEmail: 'customer@example.com', password: 'correct horse' })
  await caller.call('POST /sandbox/control/reset')
  expect(await read()).toBe(atFirst)
  expect((await caller.call('GET /api/users/current')).status).toBe(401)
})
