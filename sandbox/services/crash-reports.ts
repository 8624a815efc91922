import { Hono } from 'hono'
import { checkUserId, jsonOf } from '../wire.ts'
import type { World } from '../world.ts'

interface CrashReport {
  message?: string
  user?: { id?: unknown }
  exception?: { values?: { type?: string; value?: string }[] }
}

/** Crash reports, in envelopes: a header, then for each item its header and its content, one JSON text a line. */
export const crashReports = (world: World) =>
  new Hono().post('/sandbox/crashes/api/:project/envelope', async ({ req, json }) => {
    const [header, ...lines] = (await req.text()).split('\n').filter(Boolean).map(jsonOf)
    for (let at = 0; at + 1 < lines.length; at += 2) {
      const { type } = lines[at] as { type: string }
      const report = lines[at + 1] as CrashReport
      const error = report.exception?.values?.at(-1)
      const name = error ? `${error.type}: ${error.value}` : (report.message ?? type)
      if (report.user?.id !== undefined) checkUserId(report.user.id)
      // Sessions and the client's own statistics say nothing about the app.
      if (type === 'event') world.reports.add('crash reports', name, report)
    }
    return json({ id: (header as { event_id?: string }).event_id })
  })
