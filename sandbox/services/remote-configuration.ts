import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Hono } from 'hono'
import type { World } from '../world.ts'

const folder = join(import.meta.dirname, '../../config')
const read = (file: string) => readFileSync(join(folder, file), 'utf8')

/** The entries there are from the start: the packaged configuration, and whatever lies in `config/remote`. */
export const firstEntries = () =>
  new Map([
    ['app_configuration_production', read('app_config_production.json')],
    ...readdirSync(join(folder, 'remote')).map((file): [string, string] => [
      file.replace('.json', ''),
      read(`remote/${file}`),
    ]),
  ])

/** Remote configuration: entries by name, as text. */
export const remoteConfiguration = (world: World) =>
  new Hono().get('/sandbox/remote-config/:entry', (context) => {
    const text = world.remoteEntries.get(context.req.param('entry'))
    return text === undefined ? context.notFound() : context.text(text)
  })
