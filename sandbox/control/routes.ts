import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Hono } from 'hono'
import { bodyOf } from '../wire.ts'
import type { World } from '../world.ts'
import type { Control } from './control.ts'

const file = (name: string) => readFileSync(join(import.meta.dirname, name), 'utf8')
const text = (name: string, type: string) => () => new Response(file(name), { headers: { 'content-type': type } })

/** The page `/sandbox`, and the same as JSON under `/sandbox/control`. */
export const controlRoutes = (world: World, control: Control) =>
  new Hono({ strict: false })
    .get('/sandbox', text('page.html', 'text/html; charset=utf-8'))
    .get('/sandbox/control/page.js', text('page.js', 'text/javascript; charset=utf-8'))
    .get('/sandbox/control/style.css', text('style.css', 'text/css; charset=utf-8'))

    .get('/sandbox/control', ({ req, json }) =>
      json({
        reports: control.reports.slice(Number(req.query('after') ?? 0)),
        reportCount: control.reports.length,
        isOffline: control.isOffline,
        disturbances: world.line.disturbances,
        calls: [...world.line.calls],
        panels: world.panels.map(({ title, rows }) => ({ title, rows: rows() })),
        remoteEntries: [...control.remoteEntries.keys()],
      }),
    )
    .put('/sandbox/control/offline', async ({ req, json }) => {
      control.isOffline = (await bodyOf(req, { isOffline: 'boolean' })).isOffline
      return json({})
    })
    .post('/sandbox/control/disturbances', async ({ req, json }) => {
      const { call, ...disturbance } = await bodyOf(req, { call: 'string', delay: 'number?', times: 'number?' })
      control.disturb(call, disturbance as object)
      return json({})
    })
    .delete('/sandbox/control/disturbances/:index?', ({ req, json }) => {
      const index = req.param('index')
      if (index === undefined) control.calm()
      else world.line.disturbances.splice(Number(index), 1)
      return json({})
    })
    .put('/sandbox/control/choice', async ({ req, json }) => {
      const chosen = await bodyOf(req, { panel: 'string', row: 'string', setting: 'string', choice: 'string' })
      control.choose(chosen.panel, chosen.row, chosen.setting, chosen.choice)
      return json({})
    })
    .get('/sandbox/control/remote-config/:entry', (context) =>
      context.text(control.remoteEntries.get(context.req.param('entry')) ?? ''),
    )
    .put('/sandbox/control/remote-config/:entry', async ({ req, json }) => {
      control.remoteEntries.set(req.param('entry'), await req.text())
      return json({})
    })
    .delete('/sandbox/control/remote-config/:entry', ({ req, json }) => {
      control.remoteEntries.delete(req.param('entry'))
      return json({})
    })
    .post('/sandbox/control/sign-in', async ({ req, json }) =>
      json(control.signIn((await bodyOf(req, { email: 'string' })).email)),
    )
    .post('/sandbox/control/reset', ({ json }) => {
      control.reset()
      return json({})
    })
