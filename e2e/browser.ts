import { execSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import type { LaunchOptions } from 'playwright-core'

const onPath = (...names: string[]) =>
  names
    .flatMap((name) => (process.env.PATH ?? '').split(delimiter).map((dir) => join(dir, name)))
    .find((file) => existsSync(file))

/** How to start this machine's Chromium. On Debian it is installed when it is missing. */
export function findBrowser(): LaunchOptions {
  const find = () => process.env.CHROMIUM ?? onPath('chromium', 'chromium-browser', 'google-chrome')
  if (process.platform === 'linux' && !find()) {
    if (process.getuid?.() !== 0 || !onPath('apt-get'))
      throw new Error(
        'The browser tests need Chromium or Chrome: install it (on Debian: sudo apt-get install chromium), or set CHROMIUM to its path.',
      )
    console.log('Installing Chromium…')
    const packages = 'chromium fonts-liberation fonts-dejavu-core fonts-noto-color-emoji'
    execSync(`apt-get update -qq && apt-get install -yqq --no-install-recommends ${packages}`, {
      stdio: 'ignore',
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
  }
  const executablePath = find()
  const args = [
    // Without this, Chromium looks up its maker's hosts at every start.
    '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1, EXCLUDE localhost',
    // Many customers' browsers never ask again for a module that once didn't come. Only the newest do.
    '--disable-blink-features=ModuleMapDoNotCacheFailedFetch',
  ]
  return executablePath ? { args, executablePath } : { args, channel: 'chrome' }
}
