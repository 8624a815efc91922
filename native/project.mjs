// What the scripts that make the phones' projects share.
import { execSync } from 'node:child_process'
import { globSync, readFileSync, rmSync, writeFileSync } from 'node:fs'

/** The one that the app is packaged with: see config/README.md. */
export const configuration = JSON.parse(
  readFileSync(process.env.VIXO_CONFIG ?? 'config/app_config_production.json', 'utf8'),
)
export const { version } = JSON.parse(readFileSync('package.json', 'utf8'))
const [major, minor, patch] = version.split('.').map(Number)
/** Stores want a whole number that grows with each version. */
export const buildNumber = (major * 1000 + minor) * 1000 + patch

const links = [...(configuration.services.entryLinks ?? []), configuration.signup.redirectUrl]
/** The web sites whose links open the installed app. A customer comes back from the identity provider by one as well. */
export const entrySites = new Set(links.filter((link) => URL.canParse(link)).map((link) => new URL(link).hostname))

/** Generates a platform's project from the installed Capacitor. */
export function generate(platform) {
  rmSync(platform, { recursive: true, force: true })
  execSync(`cap add ${platform}`, { stdio: ['inherit', 'ignore', 'inherit'] })
}

/** Replaces each text wherever it stands, and fails where a newer Capacitor has changed it. */
export function edit(file, replacements) {
  let text = readFileSync(file, 'utf8')
  for (const [from, to] of replacements) {
    if (!text.includes(from)) throw new Error(`${file} no longer holds ${from}`)
    text = text.replaceAll(from, () => to)
  }
  writeFileSync(file, text)
}

/** Tells what the project is, and what a build of it still needs. */
export function report(platform, name, missing) {
  const has = (plugin) => globSync(`native/${platform}/**/${plugin}Plugin.*`).length > 0
  console.log(`\n${platform}/ holds ${name} ${version}.`)
  const needs = [
    ...missing,
    !has('SessionRecording') &&
      "the plug-ins SessionRecording and sift_plugin, around their services' own kits: the app does without them",
    !has('DeviceFingerprint') &&
      `the plug-in fraudforce/device_fingerprint, without which no card can be stored, and those that payments do without: CardScanner and ${name}/risk`,
    configuration.network.apiURL.startsWith('/') &&
      "a deployment's configuration, named by VIXO_CONFIG: the packaged one leads to the local marketplace, which no phone reaches",
  ].filter(Boolean)
  if (needs.length)
    console.log(`To build and run it, this is missing:\n${needs.map((what) => `  - ${what}`).join('\n')}`)
}
