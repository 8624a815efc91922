import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Hono } from 'hono'

/** The card processor's script. */
export const cardForm = () =>
  new Hono().get('/sandbox/payments/card-form.js', (context) =>
    context.body(readFileSync(join(import.meta.dirname, 'card-form.js'), 'utf8'), 200, {
      'content-type': 'text/javascript; charset=utf-8',
    }),
  )
