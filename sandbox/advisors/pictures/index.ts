import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { Hono } from 'hono'
import type { Advisors } from '../advisors.ts'
import { portrait } from './portrait.js'

const videoFolder = join(import.meta.dirname, '../videos')

/** What the listings show: portraits, drawn when asked for, and introduction videos. */
export const pictures = (advisors: Advisors) =>
  new Hono()
    .get('/sandbox/pictures/advisors/:file', (context) => {
      const { name, face } = advisors.withListing(context.req.param('file').replace('.svg', ''))
      if (!face) return context.notFound()
      const headers = { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=3600' }
      return new Response(portrait(name, face), { headers })
    })

    // Players ask for a part of the file to jump to a place in it.
    .get('/sandbox/videos/:file{[a-z]+\\.mp4}', async (context) => {
      const bytes = await readFile(join(videoFolder, context.req.param('file'))).catch(() => undefined)
      if (!bytes) return context.notFound()
      const headers = { 'content-type': 'video/mp4', 'accept-ranges': 'bytes' }
      const range = /^bytes=(\d+)-(\d*)$/.exec(context.req.header('range') ?? '')
      if (!range) return new Response(bytes, { headers })
      const from = Number(range[1])
      const to = Math.min(range[2] ? Number(range[2]) : Infinity, bytes.length - 1)
      const part = { ...headers, 'content-range': `bytes ${from}-${to}/${bytes.length}` }
      return new Response(bytes.subarray(from, to + 1), { status: 206, headers: part })
    })
