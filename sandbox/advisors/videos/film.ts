/**
 * Films the advisors named below: their portraits look around, blink and talk for ten seconds. Needs ffmpeg. Run it
 * again when one of their faces has changed:
 *
 *     node -e "import('vite').then(({ runnerImport }) => runnerImport('./sandbox/advisors/videos/film.ts'))"
 */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { join } from 'node:path'
import { chromium } from 'playwright-core'
import { findBrowser } from '../../../e2e/browser.ts'
import { cast } from '../cast.ts'
import { portrait } from '../pictures/portrait.js'

const filmed = ['Luz', 'Linnea', 'Farid', 'Jun', 'Bernadette', 'Cyrus', 'Josephine', 'Zeke']
const size = { width: 480, height: 494 }
const framesPerSecond = 12
const seconds = 10

const browser = await chromium.launch(findBrowser())
const page = await browser.newPage({ viewport: size })

for (const { name, face } of cast(Date.now()).filter((advisor) => filmed.includes(advisor.name))) {
  const file = join(import.meta.dirname, `${name.toLowerCase()}.mp4`)
  const encode = `-y -f image2pipe -framerate ${framesPerSecond} -i - -c:v libx264 -preset veryslow -crf 30 -pix_fmt yuv420p -movflags +faststart`
  const encoder = spawn('ffmpeg', [...encode.split(' '), file], { stdio: ['pipe', 'ignore', 'ignore'] })
  for (let frame = 0; frame < framesPerSecond * seconds; frame++) {
    await page.setContent(`<style>body { margin: 0 } svg { display: block }</style>${draw(name, face!, frame)}`)
    encoder.stdin.write(await page.screenshot())
  }
  encoder.stdin.end()
  await once(encoder, 'close')
}
await browser.close()

/** All movements come full circle, so that the film can be played on and on. */
function draw(name: string, face: object, frame: number): string {
  const wave = (rounds: number) => Math.sin((frame / framesPerSecond / seconds) * rounds * 2 * Math.PI)
  const isTalking = wave(2) > -0.4
  const svg = portrait(name, {
    ...face,
    turn: wave(2) * 2.2,
    tilt: wave(1) * 2.5 + wave(3),
    sun: 82 + wave(1) * 30,
    smile: !isTalking || Math.floor(frame / 2) % 3 > 0,
    mouth: isTalking ? 0.9 + (frame % 3) * 0.06 : 1,
  })
  const { width, height } = size
  const filling = svg.replace('<svg', `<svg width="${width}" height="${height}" preserveAspectRatio="xMidYMid slice"`)
  const isBlinking = frame % 37 < 2
  return isBlinking ? filling.replace(/( 93\.5\) scale\(-?1) 1\)/g, '$1 .1)') : filling
}
