import { gzipSync } from 'node:zlib'
import type { Page } from 'playwright-core'

/** How much JavaScript an address loads until its screen has its content: gzipped, in KiB. */
export async function sizeOfStart(page: Page, address: string) {
  await page.goto(address)
  const scripts = await page.evaluate(async () => {
    const calm = () => performance.getEntriesByName('calm')[0]
    while (!calm()) await new Promise((resolve) => setTimeout(resolve, 50))
    return performance
      .getEntriesByType('resource')
      .filter(({ name, startTime }) => name.endsWith('.js') && startTime < calm()!.startTime)
      .map(({ name }) => name)
  })
  const files = await Promise.all(scripts.map(async (script) => (await page.request.get(script)).body()))
  return files.reduce((sum, file) => sum + gzipSync(file).length / 1024, 0)
}
