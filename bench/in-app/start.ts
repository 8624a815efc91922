import type { Page } from 'playwright-core'
import { mostForHome } from '../../build/early-requests.ts'
import { fillBox } from '../../e2e/fill-box.ts'
import { sizeOfStart } from '../../e2e/first-screen.ts'
import type { MeasureApp } from '../bench.ts'

const measureStart: MeasureApp = async (page) => {
  await page.goto('/')
  await page.waitForURL('**/onboarding')
  const welcome = await page.evaluate(() => performance.now())

  const signIn = await page.request.post('/sandbox/control/sign-in', { data: { email: 'customer@example.com' } })
  await fillBox(page.context(), await signIn.json())
  const size = await sizeOfStart(page, '/home')
  await page.goto('/topics/advisorsListBottomNav')
  await page.getByRole('article').first().waitFor()
  const firstRow = await page.evaluate(() => performance.now())
  return {
    'From the address to the first screen': `${welcome.toFixed()} ms`,
    "Home's first JavaScript, gzipped": `${size.toFixed()} KiB (${mostForHome} at most)`,
    "From a customer's start to the first advisor": `${firstRow.toFixed()} ms`,
    'What moves while home loads': await shiftsOf(page, '/home'),
    'What moves while the list loads': await shiftsOf(page, '/topics/advisorsListBottomNav'),
    'What moves while the topics load': await shiftsOf(page, '/topics'),
  }
}

/** The share of the screen that moves, times how far: 0.1 is a tenth of it by its whole height. */
async function shiftsOf(page: Page, address: string) {
  await page.goto(address)
  const shift = await page.evaluate(async () => {
    let sum = 0
    const add = (list: PerformanceObserverEntryList) => {
      for (const entry of list.getEntries()) sum += (entry as PerformanceEntry & { value: number }).value
    }
    new PerformanceObserver(add).observe({ type: 'layout-shift', buffered: true })
    await new Promise((resolve) => setTimeout(resolve, 5_000))
    return sum
  })
  return `${shift.toFixed(3)} (0.000 is best)`
}

export default measureStart
