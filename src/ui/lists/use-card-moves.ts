import { type UIEvent, useRef } from 'react'

/**
 * Tells of a row of cards that scrolls sideways when another card has come to its start. Give the function that it
 * answers to the row as `onScroll`.
 */
export function useCardMoves(count: number, onMoved: () => void) {
  const last = useRef<{ place: number; card: number }>(undefined)
  return ({ currentTarget: { scrollLeft, scrollWidth, clientWidth } }: UIEvent) => {
    const before = last.current
    const way = scrollWidth - clientWidth
    if (!count || way <= 0 || scrollLeft === before?.place) return
    last.current = { place: scrollLeft, card: Math.floor(scrollLeft / (way / count)) }
    if (before && before.card !== last.current.card) onMoved()
  }
}
