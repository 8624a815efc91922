import type { BrowserContextOptions } from 'playwright-core'
import { builtPages } from './built-pages.ts'

const newPage = builtPages({ build: { rolldownOptions: { input: 'gallery.html' } } })

/** Shows a piece of the kit's gallery on a phone, or, without one, the index. */
export async function openPiece(piece = '', options?: BrowserContextOptions) {
  const page = await newPage(options)
  await page.goto(`/gallery.html#${piece}`)
  if (piece) await page.getByRole('heading').first().waitFor()
  return page
}
