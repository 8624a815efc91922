import type { MeasureApp } from '../bench.ts'

const measureTopic: MeasureApp = async (page) => {
  await page.goto('/topics')
  await page.getByRole('button', { name: 'Psychic Readings' }).waitFor()
  // As long as somebody reads before the first tap.
  await page.waitForTimeout(2000)

  /** Taps a topic, or a tab, and waits until the first advisor is painted. */
  const open = (name: string) =>
    page.evaluate(async (name) => {
      const button = [...document.querySelectorAll('button')].find(({ textContent }) => textContent === name)!
      const start = performance.now()
      button.click()
      while (!document.querySelector('article')) await new Promise(requestAnimationFrame)
      // The frame that has just begun paints it, before any other task runs.
      await new Promise((resolve) => setTimeout(resolve))
      return `${(performance.now() - start).toFixed()} ms (300 at most)`
    }, name)

  const leave = async () => {
    await page.waitForTimeout(2000)
    await page.getByRole('button', { name: 'Back Button' }).click()
    await page.getByRole('article').first().waitFor({ state: 'detached' })
  }

  const first = await open('Psychic Readings')
  await leave()
  const second = await open('Tarot Readers')
  await leave()
  return {
    'From the first topic to its first advisor': first,
    'From another topic to its first advisor': second,
    'From a tap on "Home" to the first advisor': await open('Home'),
  }
}

export default measureTopic
