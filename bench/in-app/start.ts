import { gzipSync } from 'node:zlib'
import type { Page } from 'playwright-core'
import type { MeasureApp } from '../bench.ts'

const measureStart: MeasureApp = async (page) => {
  await page.goto('/')
  await page.waitForURL('**/onboarding')
  const firstScreen = await page.evaluate(() => performance.now())
  await page.waitForLoadState('networkidle')

  const scripts = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name))
  const size = await sizeWithImports(
    page,
    scripts.filter((name) => /\/(index|[\w-]+-screen)-[\w-]+\.js$/.test(name)),
  )
  return {
    'Start-up JavaScript, gzipped': `${size.toFixed()} KiB (150 at most)`,
    'From the address to the first screen': `${firstScreen.toFixed()} ms`,
  }
}

/** In KiB. What these scripts import only while they run comes after the first paint. */
async function sizeWithImports(page: Page, scripts: readonly string[]) {
  let size = 0
  const known = new Set(scripts)
  for (const script of known) {
    const code = await (await page.request.get(script)).text()
    size += gzipSync(code).length / 1024
    for (const [, file] of code.matchAll(/(?:from|import)\s*"(\.\/[^"]+\.js)"/g)) known.add(new URL(file!, script).href)
  }
  return size
}

export default measureStart
