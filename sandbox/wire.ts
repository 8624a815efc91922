import type { HonoRequest } from 'hono'
import { HTTPException } from 'hono/http-exception'

/** Some clients look for the header's name as it is written here, also where no HTTP comes between. */
export const answer = (value: unknown, status = 200) =>
  new Response(JSON.stringify(value), { status, headers: { 'content-type': 'application/json' } })

/** An answer to throw from wherever a request turns out to be wrong. */
export const refusal = (status: 400 | 401 | 403 | 404 | 409 | 422, body: object) =>
  new HTTPException(status, { res: answer(body, status) })

interface Kinds {
  string: string
  number: number
  boolean: boolean
  object: Record<string, unknown>
}
type Kind = keyof Kinds | `${keyof Kinds}?`
type Field<K> = K extends `${infer Of extends keyof Kinds}?`
  ? Kinds[Of] | null | undefined
  : K extends keyof Kinds
    ? Kinds[K]
    : never

/** The object as one with these fields; a "?" after the kind lets a field be missing or null. Refuses any other object. */
export function fieldsOf<const Fields extends Record<string, Kind>>(value: unknown, fields: Fields) {
  const object = Object(value) as Record<string, unknown>
  for (const [name, kind] of Object.entries<string>(fields)) {
    const isMissing = object[name] === null || object[name] === undefined
    if (isMissing ? !kind.endsWith('?') : typeof object[name] !== kind.replace('?', ''))
      throw refusal(400, { message: `Expected in "${name}": ${kind.replace('?', '')}.` })
  }
  return object as { [Name in keyof Fields]: Field<Fields[Name]> }
}

export function jsonOf(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    throw refusal(400, { message: 'The body should be JSON.' })
  }
}

/** The request's JSON body, read by `fieldsOf`. */
export const bodyOf = async <const Fields extends Record<string, Kind>>(request: HonoRequest, fields: Fields) =>
  fieldsOf(jsonOf(await request.text()), fields)

/** Reports name customers by their id as decimal text. An empty one or "0" means that the app mixed something up. */
export function checkUserId(id: unknown) {
  if (typeof id !== 'string' || !/^[1-9]\d*$/.test(id))
    throw refusal(400, { message: 'A user id is a decimal text, and not "0".' })
}
