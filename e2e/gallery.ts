import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type Browser, type BrowserContextOptions, chromium } from 'playwright-core'
import { build, type PreviewServer, preview } from 'vite'
import { inject } from 'vitest'

/** The kit's gallery, which the app's own build leaves out, and a browser. */
export class Gallery {
  private constructor(
    private readonly files: string,
    private readonly server: PreviewServer,
    private readonly browser: Browser,
  ) {}

  static async start() {
    const files = await mkdtemp(join(tmpdir(), 'gallery-'))
    await build({ logLevel: 'error', build: { outDir: files, rolldownOptions: { input: 'gallery.html' } } })
    const server = await preview({ build: { outDir: files }, preview: { port: 0 } })
    return new Gallery(files, server, await chromium.launch(inject('browser')))
  }

  async close() {
    await this.browser.close()
    await this.server.close()
    await rm(this.files, { recursive: true })
  }

  /** Shows a piece on a phone, or, without one, the index. */
  async open(piece = '', options?: BrowserContextOptions) {
    const page = await this.browser.newPage({
      viewport: { width: 390, height: 844 },
      reducedMotion: 'reduce',
      ...options,
    })
    await page.goto(`${this.server.resolvedUrls!.local[0]}gallery.html#${piece}`)
    if (piece) await page.getByRole('heading').first().waitFor()
    return page
  }
}
