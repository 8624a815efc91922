import { readdirSync, readFileSync } from 'node:fs'
import { basename, extname, join } from 'node:path'

export interface InstalledPlugin {
  readonly name: string
  readonly methods: readonly { readonly name: string; readonly rtype?: string }[]
}

const kernel = 'node_modules/@capacitor/android/capacitor/src/main'
const plugin = /@CapacitorPlugin\b(?:\([\s\S]*?name = "([^"]+)")?/
const method = /@PluginMethod(?:\(returnType = PluginMethod\.RETURN_(\w+)\))?[\s\S]*?(?:public void|fun) (\w+)\(/g

/** Reads from the sources of what is installed which plug-ins the Android app has, and what they can do. */
export function installedPlugins(): InstalledPlugin[] {
  const packages = Object.keys(readJson('package.json').dependencies).filter(
    (name) => readJson(`node_modules/${name}/package.json`).capacitor?.android,
  )
  const folders = [`${kernel}/java/com/getcapacitor/plugin`, 'native/android/app/src/main/java']
  folders.push(...packages.map((name) => `node_modules/${name}/android/src/main`))
  const inherited = methodsOf(readFileSync(`${kernel}/java/com/getcapacitor/Plugin.java`, 'utf8'))
  return folders.flatMap(sourcesIn).flatMap((file) => {
    const text = readFileSync(file, 'utf8')
    const [isPlugin, name = basename(file, extname(file))] = plugin.exec(text) ?? []
    return isPlugin ? [{ name, methods: [...inherited, ...methodsOf(text)] }] : []
  })
}

const readJson = (file: string) => JSON.parse(readFileSync(file, 'utf8'))

const sourcesIn = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(java|kt)$/.test(file))
    .map((file) => join(folder, file))

const methodsOf = (text: string) =>
  [...text.matchAll(method)].map(([, type = 'PROMISE', name]) => ({
    name: name!,
    ...(type !== 'NONE' && { rtype: type.toLowerCase() }),
  }))

/** What Capacitor puts into the app's page before any other script. */
export const bridgeScript = (plugins: readonly InstalledPlugin[]) => `if (location.origin === 'https://localhost') {
  window.Capacitor = { DEBUG: false, isLoggingEnabled: false, Plugins: {} }
  window.WEBVIEW_SERVER_URL = 'https://localhost'
  window.androidBridge = { postMessage: (text) => void window.callAndroid(text) }
  window.CapacitorHttpAndroidInterface = { isEnabled: () => true }
  window.CapacitorCookiesAndroidInterface = { isEnabled: () => false }
  ${readFileSync(`${kernel}/assets/native-bridge.js`, 'utf8')}
  window.Capacitor.PluginHeaders = ${JSON.stringify(plugins)}
  for (const { name } of window.Capacitor.PluginHeaders) window.Capacitor.Plugins[name] = {}
}`
