import { record } from '../src/core/values/index.ts'
import { ServiceSettings } from '../src/data/configuration.ts'
import { AppConfig } from '../src/data/models/app-config.ts'

class Configuration extends record('Configuration', { ...AppConfig.fields, services: ServiceSettings }) {}

/**
 * Reads what the app is to be packaged with, and refuses what isn't complete: a gap would only show when the app starts, or
 * even later, when the remote configuration is out of reach. A name that the app doesn't know is misspelt, or has no business
 * in a file that everybody can read.
 */
export function readConfiguration(text: string) {
  const json = JSON.parse(text)
  const [unknown] = namesBeyond(Configuration.fromJson(json).toJson(), json)
  if (unknown) throw new Error(`Configuration.${unknown}: the app knows no such field`)
  return json
}

/** Where `given` has names that `known` hasn't. */
function namesBeyond(known: unknown, given: unknown): string[] {
  if (typeof given !== 'object' || given === null) return []
  return Object.entries(given).flatMap(([name, value]) =>
    Object.hasOwn(Object(known), name)
      ? namesBeyond((known as Record<string, unknown>)[name], value).map((inner) => `${name}.${inner}`)
      : name,
  )
}
