import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type Browser, type BrowserContextOptions, chromium } from 'playwright-core'
import { build, type InlineConfig, type PreviewServer, preview } from 'vite'
import { afterAll, beforeAll, inject } from 'vitest'

/** Builds pages that the app's own build leaves out, for the tests of one file. The answer gives a phone for them. */
export function builtPages(config: InlineConfig) {
  let files: string
  let server: PreviewServer
  let browser: Browser

  beforeAll(async () => {
    files = await mkdtemp(join(tmpdir(), 'pages-'))
    await build({ logLevel: 'error', ...config, build: { ...config.build, outDir: files } })
    server = await preview({ build: { outDir: files }, preview: { port: 0 } })
    browser = await chromium.launch(inject('browser'))
  })
  afterAll(async () => {
    await browser?.close()
    await server?.close()
    await rm(files, { recursive: true })
  })

  return (options?: BrowserContextOptions) =>
    browser.newPage({
      baseURL: server.resolvedUrls!.local[0]!,
      viewport: { width: 390, height: 844 },
      reducedMotion: 'reduce',
      ...options,
    })
}
