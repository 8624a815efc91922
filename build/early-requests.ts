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

declare global {
  interface Window {
    /**
     * Brings files of the app into the browser's cache. What didn't come is asked for again at the next call: with a
     * `NetworkError` it may come then. With a `NotFoundError`, a newer version of the app has taken its place.
     */
    bringFiles?(files: string[]): Promise<unknown>
  }
}

/** Runs in the page, before any other script. */
function ask(early: Early, copy: string | null, isFresh: (copy: string | null) => boolean) {
  const request = (href: string, attributes: object) =>
    document.head.append(Object.assign(document.createElement('link'), { href, crossOrigin: '', ...attributes }))

  // On a phone the files are on board, and its calls leave the page by another way: they would find nothing of it.
  const isOnPhone = 'Capacitor' in window
  if (!isOnPhone && !isFresh(copy))
    for (const href of early.configuration) request(href, { rel: 'preload', as: 'fetch' })

  const bring = async (href: string) => {
    // It has come with the page.
    if (document.querySelector(`[src="${href}"], [href="${href}"]`)) return
    const prepare = () =>
      request(href, href.endsWith('.css') ? { rel: 'preload', as: 'style' } : { rel: 'modulepreload' })
    if (isOnPhone) return prepare()
    // An element that asks for it in vain would spoil every later import. So it is asked for by a call, which ends when nobody
    // answers: everybody who needs the file waits for it.
    const abort = new AbortController()
    const end = () => abort.abort()
    const unanswered = setTimeout(end, 15_000)
    setTimeout(end, 60_000)
    const reply = await fetch(href, { signal: abort.signal }).catch(() => null)
    clearTimeout(unanswered)
    const isWhole = reply?.ok && (await reply.arrayBuffer().catch(() => null))
    if (isWhole) return prepare()
    const isGone = reply?.status === 404
    throw new DOMException(`${href} hasn’t come.`, isGone ? 'NotFoundError' : 'NetworkError')
  }
  const brought = new Map<string, Promise<void>>()
  const bringOnce = (href: string) => {
    const file = brought.get(href) ?? bring(href)
    brought.set(href, file)
    file.catch(() => brought.delete(href))
    return file
  }
  const filesOf = (path?: string) => early.screens[path ?? '']?.map((place) => early.files[place]!) ?? []
  const isHere = (path: string) => new RegExp(`^${path.replace(/:\w+/g, '[^/]+')}$`).test(location.pathname)
  filesOf(Object.keys(early.screens).find(isHere)).forEach(bringOnce)

  const screens = Object.keys(early.screens).map(filesOf)
  const withAllOfScreen = (file: string) => screens.find(([screen]) => screen === `/${file}`) ?? `/${file}`
  window.bringFiles = (files) => Promise.all(files.flatMap(withAllOfScreen).map(bringOnce))
}

/**
 * Stands before Vite's own function for every `import()` of the app. Many browsers never ask again for a module that once
 * didn't come, so nothing is imported before all its files are in their cache.
 */
const importBrought = `export const __vitePreload = async (load, files = []) => {
  await window.bringFiles?.(files)
  return preload(load, files)
}
const preload =`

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

    // An import names all its files, also an only one. Those of screens would make the first script large: the page knows them.
    config: () => ({
      build: {
        modulePreload: {
          resolveDependencies: (file, scripts, { hostId }) =>
            scripts.length === 0 || (/-screen-[^/]+$/.test(file) && /\/index-[^/]+$/.test(hostId)) ? [file] : scripts,
        },
      },
    }),

    async transform(code, id) {
      if (id === '\0vite/preload-helper.js') {
        const start = 'export const __vitePreload ='
        if (!code.includes(start))
          this.error('Vite writes its function for imports in another way: bring their files there.')
        return code.replace(start, () => importBrought)
      }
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
