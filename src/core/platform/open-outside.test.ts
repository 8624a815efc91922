import { expect, test, vi } from 'vitest'
import { openOutside } from './open-outside.ts'

test.each([
  ['https://vixo.example/help', true],
  ['mailto:help@vixo.example?subject=Hi', true],
  ['tel:+18005550100', true],
  ['market://details?id=com.malvora.vixo', true],
  ['javascript:alert(1)', false],
  [' JavaScript:alert(1)', false],
  ['data:text/html,<script>alert(1)</script>', false],
  ['intent://scan/#Intent;scheme=zxing;end', false],
  ['/account', false],
])('%s is opened: %s', (link, isOpened) => {
  const open = vi.fn()
  vi.stubGlobal('open', open)
  expect(openOutside(link)).toBe(isOpened)
  expect(open).toHaveBeenCalledTimes(isOpened ? 1 : 0)
})
