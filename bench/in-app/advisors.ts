import type { Locator } from 'playwright-core'
import type { MeasureApp } from '../bench.ts'

/** Taps a button and waits until what the selector names is painted. */
const open = (button: Locator, awaited: string, atMost: number) =>
  button.evaluate(
    async (button, [awaited, atMost]) => {
      const start = performance.now()
      ;(button as HTMLElement).click()
      while (!document.querySelector(awaited)) await new Promise(requestAnimationFrame)
      // The frame that has just begun paints it. What the app has put off until then comes later.
      await scheduler.postTask(() => {}, { priority: 'user-blocking' })
      return `${(performance.now() - start).toFixed()} ms (${atMost} at most)`
    },
    [awaited, atMost] as const,
  )

const measureAdvisors: MeasureApp = async (page) => {
  await page.goto('/topics')
  const topic = (name: string) => page.getByRole('button', { name })
  await topic('Psychic Readings').waitFor()
  /** As long as somebody reads before the next tap. */
  const read = () => page.waitForTimeout(2000)
  const leave = async () => {
    await read()
    await page.getByRole('button', { name: 'Back Button' }).last().click()
    await read()
  }

  await read()
  const first = await open(topic('Psychic Readings'), 'article', 300)
  await leave()
  const second = await open(topic('Tarot Readers'), 'article', 300)
  await read()

  const advisor = (place: number) => page.getByRole('article').nth(place).getByRole('heading').getByRole('button')
  const name = '[aria-label="Advisor Profile"] h2'
  const profile = await open(advisor(0), name, 100)
  await leave()
  const line = await page.context().newCDPSession(page)
  const slow = { offline: false, latency: 400, downloadThroughput: 50_000, uploadThroughput: 50_000 }
  await line.send('Network.emulateNetworkConditions', slow)
  const profileOnSlowLine = await open(advisor(1), name, 100)
  await line.detach()

  await leave()
  await leave()
  return {
    'From the first topic to its first advisor': first,
    'From another topic to its first advisor': second,
    "From a tap on an advisor to the profile's name": profile,
    'The same with another advisor, on a slow line': profileOnSlowLine,
    'From a tap on "Home" to the first advisor': await open(page.getByRole('button', { name: 'Home' }), 'article', 300),
  }
}

export default measureAdvisors
