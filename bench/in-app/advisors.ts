import type { MeasureApp } from '../bench.ts'

const measureTopic: MeasureApp = async (page) => {
  await page.goto('/topics')
  await page.getByRole('button', { name: 'Psychic Readings' }).waitFor()
  // As long as somebody reads before the first tap.
  await page.waitForTimeout(2000)

  /** Taps a topic, and waits until the first advisor is painted. */
  const openTopic = (name: string) =>
    page.evaluate(async (name) => {
      const topic = [...document.querySelectorAll('button')].find(({ textContent }) => textContent === name)!
      const start = performance.now()
      topic.click()
      while (!document.querySelector('article')) await new Promise(requestAnimationFrame)
      // The frame that has just begun paints it, before any other task runs.
      await new Promise((resolve) => setTimeout(resolve))
      return `${(performance.now() - start).toFixed()} ms (300 at most)`
    }, name)

  const first = await openTopic('Psychic Readings')
  await page.waitForTimeout(2000)
  await page.getByRole('button', { name: 'Back Button' }).click()
  await page.getByRole('article').first().waitFor({ state: 'detached' })
  return {
    'From the first topic to its first advisor': first,
    'From another topic to its first advisor': await openTopic('Tarot Readers'),
  }
}

export default measureTopic
