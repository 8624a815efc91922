import { gzipSync } from 'node:zlib'
import type { MeasureApp } from '../bench.ts'

const measureStart: MeasureApp = async (page) => {
  await page.goto('/')
  await page.waitForURL('**/onboarding')
  const firstScreen = await page.evaluate(() => performance.now())
  await page.waitForLoadState('networkidle')

  const scripts = await page.evaluate(() =>
    performance
      .getEntriesByType('resource')
      .map(({ name }) => name)
      .filter((name) => name.endsWith('.js')),
  )
  // From here on, scripts load after the first paint.
  const later = scripts.findIndex((name) => name.includes('outside-services'))
  const sizes = scripts.slice(0, later).map(async (name) => {
    const reply = await page.request.get(name)
    return gzipSync(await reply.body()).length / 1024
  })
  const size = (await Promise.all(sizes)).reduce((sum, size) => sum + size)
  return {
    'Start-up JavaScript, gzipped': `${size.toFixed()} KiB (150 at most)`,
    'From the address to the first screen': `${firstScreen.toFixed()} ms`,
  }
}

export default measureStart
