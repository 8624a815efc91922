import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { StarRow } from './stars.tsx'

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
