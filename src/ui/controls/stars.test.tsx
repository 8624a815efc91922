import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { StarRow, StarView } from './stars.tsx'

function Rating() {
  const [rating, setRating] = useState(0)
  return <StarRow rating={rating} onRate={setRating} />
}

test('five stars that are tapped twice are five, and a later tap takes one away', () => {
  render(<Rating />)
  const filled = () => screen.queryByRole('radio', { checked: true })?.getAttribute('aria-label')
  const tap = (timeStamp: number) => {
    const event = new MouseEvent('click', { bubbles: true })
    Object.defineProperty(event, 'timeStamp', { value: timeStamp })
    fireEvent(screen.getByRole('radio', { name: '5 of 5' }), event)
  }
  tap(1_000)
  tap(1_200)
  expect(filled()).toBe('5 of 5')
  tap(2_000)
  expect(filled()).toBe('4 of 5')
})

test.each([
  [-1, '0%'],
  [2.5, '50%'],
  [7, '100%'],
])('a rating of %d fills %s of the stars', (rating, share) => {
  render(<StarView rating={rating} label="Rating" />)
  const filled = screen.getByRole('img').lastElementChild as HTMLElement
  expect(filled.style.inlineSize).toBe(share)
})
