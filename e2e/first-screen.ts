import { gzipSync } from 'node:zlib'
import type { Page } from 'playwright-core'

/** What a page has loaded until its screen has its content, and how many bytes of it came over the network. */
export const loadedForStart = (page: Page) =>
  page.evaluate(async () => {
    const calm = () => performance.getEntriesByName('calm')[0]
    while (!calm()) await new Promise((resolve) => setTimeout(resolve, 50))
    return (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .filter(({ startTime }) => startTime < calm()!.startTime)
      .map(({ name, transferSize }) => ({ name, transferSize }))
  })

/** How much JavaScript an address loads until its screen has its content: gzipped, in KiB. */
export async function sizeOfStart(page: Page, address: string) {
  await page.goto(address)
  // What is brought early is named once more when it is imported.
  const scripts = new Set((await loadedForStart(page)).map(({ name }) => name).filter((name) => name.endsWith('.js')))
  const files = await Promise.all([...scripts].map(async (name) => (await page.request.get(name)).body()))
  return files.reduce((sum, file) => sum + gzipSync(file).length / 1024, 0)
}
