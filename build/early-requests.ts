import { gzipSync } from 'node:zlib'
import type { Plugin, Rollup } from 'vite'
import { copyName, isFresh, remoteEntries } from '../src/app/configuration/remote-entries.ts'

/** In KiB, gzipped. A journey looks at what a browser really loads. */
export const mostForHome = 150

/** By the path of a route: the files that its screen needs besides the app's first ones, as places in the list of files. */
interface Early {
  files: string[]
  screens: Record<string, number[]>
  configuration: string[]
}

/** Runs in the page, before any other script. */
function ask(early: Early, copy: string | null, isFresh: (copy: string | null) => boolean) {
  const request = (href: string, attributes: object) =>
    document.head.append(Object.assign(document.createElement('link'), { href, crossOrigin: '', ...attributes }))
  const isHere = (path: string) => new RegExp(`^${path.replace(/:\w+/g, '[^/]+')}$`).test(location.pathname)
  const asked = new Set<number>()
  window.askForScreen = (path) => {
    for (const file of early.screens[path] ?? []) {
      if (asked.has(file)) continue
      asked.add(file)
      const href = early.files[file]!
      request(href, href.endsWith('.css') ? { rel: 'preload', as: 'style' } : { rel: 'modulepreload' })
    }
  }
  window.askForScreen(Object.keys(early.screens).find(isHere) ?? '')
  // A phone's calls leave the page by another way, and would find nothing of it.
  const isOnPhone = 'Capacitor' in window
  if (!isOnPhone && !isFresh(copy))
    for (const href of early.configuration) request(href, { rel: 'preload', as: 'fetch' })
}

/**
 * Lets the page ask for the screen that its address names, and for the configuration, together with the app's first script.
 * Otherwise that one would have to arrive before anybody knew of them. The app asks for its other screens in the same way.
 */
export function earlyRequests(configurationAddress: string): Plugin {
  /** Modules of screens, by the paths of their routes. */
  const screens = new Map<string, string>()
  return {
    name: 'early-requests',
    apply: 'build',

    // The first script would name them all once more.
    config: () => ({
      build: {
        modulePreload: {
          resolveDependencies: (file, scripts, { hostId }) =>
            /-screen-[^/]+$/.test(file) && /\/index-[^/]+$/.test(hostId) ? [] : scripts,
        },
      },
    }),

    async transform(code, id) {
      if (!/\/app\/routes\/[\w-]+-routes\.ts$/.test(id)) return
      // A row without a screen of its own ends where the next path begins.
      for (const [, path, module] of code.matchAll(
        /path: ["']([^"']+)["'](?:(?!path: )[\s\S])*?import\(["']([^"']+)["']\)/g,
      )) {
        const screen = await this.resolve(module!, id)
        if (screen) screens.set(path!, screen.id)
      }
    },

    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle = {} }) {
        // Other pages than the app's have no screens.
        if (screens.size === 0) return html
        const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
        const first = filesOf(chunks.find(({ isEntry }) => isEntry)!, bundle)
        const early: Early = {
          files: [],
          screens: {},
          configuration: remoteEntries.map((name) => configurationAddress + name),
        }
        for (const [path, module] of screens) {
          const chunk = chunks.find(({ facadeModuleId }) => facadeModuleId === module)
          if (!chunk) continue
          early.screens[path] = [...filesOf(chunk, bundle)].flatMap((file) => {
            if (first.has(file)) return []
            const place = early.files.indexOf(`/${file}`)
            return place < 0 ? early.files.push(`/${file}`) - 1 : place
          })
        }
        const home = [...first, ...(early.screens['/home'] ?? []).map((file) => early.files[file]!.slice(1))]
        const size = home.reduce((sum, name) => sum + sizeOf(bundle[name]), 0)
        if (size > mostForHome)
          this.warn(`Home starts with ${size.toFixed()} KiB of JavaScript, ${mostForHome} at most.`)

        const call = `(${ask})(${JSON.stringify(early).replaceAll('<', '\\u003c')}, localStorage.getItem('${copyName}'), ${isFresh})`
        // Above the styles, for which scripts below them would wait.
        return html.replace('</title>', () => `</title>\n    <script>${call}</script>`)
      },
    },
  }
}

/** Of a script, gzipped, in KiB. */
const sizeOf = (file?: Rollup.OutputAsset | Rollup.OutputChunk) =>
  file?.type === 'chunk' ? gzipSync(file.code).length / 1024 : 0

/** A script with all that it imports, styles included. */
function filesOf(chunk: Rollup.OutputChunk, bundle: Rollup.OutputBundle): Set<string> {
  const files = new Set([chunk.fileName])
  for (const name of files) {
    const file = bundle[name]
    if (file?.type !== 'chunk') continue
    for (const other of [...file.imports, ...(file.viteMetadata?.importedCss ?? [])]) files.add(other)
  }
  return files
}
