import { existsSync, readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import { getRequestListener } from '@hono/node-server'
import react from '@vitejs/plugin-react'
import type { PreviewServer, ViteDevServer } from 'vite'
import { defineConfig } from 'vitest/config'
import { earlyRequests } from './build/early-requests.ts'
import { readConfiguration } from './build/packaged-configuration.ts'
import { createSandbox } from './sandbox/index.ts'

/** The local marketplace lives in the same process as the app's server, in development and in the preview. */
function withSandbox(server: ViteDevServer | PreviewServer) {
  // When the sandbox is told to cut the line, its fetch rejects, and the browser has to see a broken connection.
  const answer = getRequestListener(createSandbox().fetch, { errorHandler: () => {} })
  server.middlewares.use((request, response, next) => {
    // Web servers find these pages without their ending.
    request.url = request.url?.replace(/^(\/paypal\/\w+)(?=\?|$)/, '$1.html')
    if (!/^\/(api|sandbox|hc)([/?]|$)/.test(request.url ?? '')) return next()
    void answer(request, response).then(() => response.headersSent || response.destroy())
  })
}

/**
 * These files are named after what they hold, so a browser keeps them for good: the app is loaded anew when a customer goes.
 * One that isn't there is no page, which the browser would keep in its place.
 */
function keepAssets({ config, middlewares }: PreviewServer) {
  middlewares.use('/assets', ({ url = '' }, response, next) => {
    if (existsSync(resolve(config.root, config.build.outDir, `assets${url.split('?')[0]}`))) {
      response.setHeader('cache-control', 'public, max-age=31536000, immutable')
      return next()
    }
    response.statusCode = 404
    response.end()
  })
}

/** A deployment packages its own: see config/README.md. */
const configuration = resolve(process.env.VIXO_CONFIG ?? 'config/app_config_production.json')
const { services } = readConfiguration(readFileSync(configuration, 'utf8'))

/** Only what is stuck should fail: a busy machine may be many times slower than this one. */
const patience = { expect: { poll: { timeout: 60_000 } }, testTimeout: 300_000, hookTimeout: 300_000 }

export default defineConfig({
  resolve: { alias: [{ find: /^#packaged-config/, replacement: configuration }] },
  // The app can't begin without these, and seldom needs the rest.
  define: { PACKAGED_SERVICES: JSON.stringify(JSON.stringify(services)) },
  plugins: [
    react(),
    earlyRequests(services.remoteConfigURL),
    { name: 'sandbox', configureServer: withSandbox, configurePreviewServer: withSandbox },
    { name: 'kept-assets', configurePreviewServer: keepAssets },
  ],
  build: {
    rolldownOptions: {
      output: {
        // Profiles open with a tap, long after their code has come: nothing of it should be left to compile by then.
        postBanner: ({ moduleIds }) =>
          moduleIds.some((id) => id.includes('/advisors/profile/')) ? '//# allFunctionsCalledOnLoad' : '',
        codeSplitting: {
          groups: [
            // Groups take along what their modules import, so the first script's own comes first.
            { name: 'start', tags: ['$initial'], priority: 2 },
            // Pages without advisors need these as well. Each is so small that a file of its own would be twice as large.
            {
              name: 'common',
              test: /\/src\/(ui\/(money\/dollars|controls\/inline-button|motion\/shimmer-loading|layout\/(top-bar-page|retry-line))|data\/(offer-banner|models\/chat-source))\.tsx?$/,
              priority: 1,
            },
            // Screens with advisors need nearly all of this. In one file it is much smaller than in twelve.
            {
              name: 'advisors',
              test: /\/features\/advisors\/(index|register|banners|cards|explore\/topic-pictures|listings|live|summary)\b/,
            },
          ],
        },
      },
    },
  },
  server: { host: '127.0.0.1' },
  // It would add "vary: origin", with which browsers ask once more for code that they have.
  preview: { host: '127.0.0.1', cors: false },
  test: {
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          environment: 'happy-dom',
          isolate: false,
          unstubGlobals: true,
          restoreMocks: true,
          setupFiles: 'src/test-setup.ts',
          ...patience,
          include: ['{src,sandbox}/**/*.test.{ts,tsx}'],
        },
      },
      {
        extends: true,
        test: { name: 'browser', include: ['e2e/**/*.test.ts'], globalSetup: 'e2e/setup.ts', ...patience },
      },
    ],
  },
})
