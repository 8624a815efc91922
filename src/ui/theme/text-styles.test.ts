import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

const sheets = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.css'))
const text = (file: string) => readFileSync(`src/${file}`, 'utf8')

test('whoever takes a text style takes its letter spacing as well', () => {
  const spaced = new Set(
    [...text('ui/theme/theme.css').matchAll(/--((?:body|title)-\d+)-spacing:/g)].map(([, name]) => name),
  )
  const forgetful = sheets.flatMap((file) =>
    [...text(file).matchAll(/([^{}]+)\{([^{}]*)\}/g)].flatMap(([, selector, rule]) => {
      const style = /font: var\(--((?:body|title)-\d+)/.exec(rule!)?.[1]
      return spaced.has(style!) && !rule!.includes('letter-spacing') ? [`${file}: ${selector!.trim()}`] : []
    }),
  )
  expect(forgetful).toEqual([])
})
