/**
 * Photographs the advisors: a phone scrolls past finished pictures as fast as past a real marketplace's, while drawings
 * cost it a lot. Run it again when faces have changed:
 *
 *     node -e "import('vite').then(({ runnerImport }) => runnerImport('./sandbox/advisors/pictures/photograph.ts'))"
 */
import { mkdir, rm, writeFile } from 'node:fs/promises'
import { chromium } from 'playwright-core'
import { findBrowser } from '../../../e2e/browser.ts'
import { cast } from '../cast.ts'
import { photographOf, photographs } from './photographs.ts'
import { portrait } from './portrait.js'

/** As large as cards show them on phones with three pixels to a point. */
const size = 300

const browser = await chromium.launch(findBrowser())
const page = await browser.newPage()
await rm(photographs, { recursive: true, force: true })
await mkdir(photographs)

for (const { name, face } of cast(Date.now())) {
  if (!face) continue
  const picture = await page.evaluate(
    async ({ svg, size }) => {
      const drawing = new Image(size, size)
      drawing.src = `data:image/svg+xml,${encodeURIComponent(svg)}`
      await drawing.decode()
      const canvas = Object.assign(document.createElement('canvas'), { width: size, height: size })
      canvas.getContext('2d')!.drawImage(drawing, 0, 0, size, size)
      return canvas.toDataURL('image/webp', 0.7).split(',')[1]!
    },
    { svg: portrait(name, face), size },
  )
  await writeFile(photographOf(name), picture, 'base64')
}
await browser.close()
