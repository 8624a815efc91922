/*
 * Serves the sandbox's images and videos. Portraits come from a prepared photograph if there is
 * one and are drawn otherwise; homes, workplaces and campaign views are drawn as SVG for each
 * request. Videos are read from disk, whole or in the part that was asked for.
 */
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { Hono, type HonoRequest } from 'hono'
import type { Advisors } from '../advisors.ts'
import { photographOf } from './photographs.ts'
import { portrait } from './portrait.js'
import { drawView } from './view.ts'
import { campaignViews, homeOf, workplaceOf } from './views.ts'

const videoFolder = join(import.meta.dirname, '../videos')

const picture = (content: string | Uint8Array<ArrayBuffer>, type = 'image/svg+xml') =>
  new Response(content, { headers: { 'content-type': type, 'cache-control': 'max-age=3600' } })

/** What the listings and campaigns show: photographs, other pictures, drawn when asked for, and introduction videos. */
export function pictures(advisors: Advisors) {
  // The file name carries the listing id, so `123.webp` is looked up as `123`; the extension has
  // no say in the format sent.
  const advisorOf = (request: HonoRequest) => advisors.withListing(request.param('file')!.replace(/\.\w+$/, ''))
  return (
    new Hono()
      .get('/sandbox/pictures/advisors/:file', async (context) => {
        const { name, face } = advisorOf(context.req)
        if (!face) return context.notFound()
        // A failed read counts as "no photograph yet" and falls through to the drawing, which is
        // why the content type differs between the two answers.
        const photograph = await readFile(photographOf(name)).catch(() => undefined)
        return photograph ? picture(photograph, 'image/webp') : picture(portrait(name, face))
      })
      .get('/sandbox/pictures/homes/:file', ({ req }) => picture(drawView(homeOf(advisorOf(req)))))
      .get('/sandbox/pictures/workplaces/:file', ({ req }) => picture(drawView(workplaceOf(advisorOf(req)))))
      .get('/sandbox/pictures/campaigns/:file', (context) => {
        const view = campaignViews[context.req.param('file')]
        return view ? picture(drawView(view)) : context.notFound()
      })
      // The cloud storage names a file by its whole path in one step.
      .get('/sandbox/storage/o/:path', (context) => {
        const view = campaignViews[context.req.param('path').split('/').at(-1)!]
        return view && context.req.query('alt') === 'media' ? picture(drawView(view)) : context.notFound()
      })

      // Players ask for a part of the file to jump to a place in it.
      .get('/sandbox/videos/:file{[a-z]+\\.mp4}', async (context) => {
        const bytes = await readFile(join(videoFolder, context.req.param('file'))).catch(() => undefined)
        if (!bytes) return context.notFound()
        const headers = { 'content-type': 'video/mp4', 'accept-ranges': 'bytes' }
        // Reads one range with a start. Other forms, such as `bytes=-500`, don't match and get the
        // whole file with status 200.
        const range = /^bytes=(\d+)-(\d*)$/.exec(context.req.header('range') ?? '')
        if (!range) return new Response(bytes, { headers })
        const from = Number(range[1])
        // The end is inclusive and optional. For a file of 1000 bytes, `bytes=900-` ends at 999,
        // and so does `bytes=900-5000`.
        const to = Math.min(range[2] ? Number(range[2]) : Infinity, bytes.length - 1)
        const part = { ...headers, 'content-range': `bytes ${from}-${to}/${bytes.length}` }
        // `subarray` excludes its end, hence the 1: `bytes=100-199` sends 100 bytes.
        return new Response(bytes.subarray(from, to + 1), { status: 206, headers: part })
      })
  )
}
