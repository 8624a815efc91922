import { useCallback } from 'react'
import type { Listing } from '#data/models/listing.ts'
import { watchSight } from '#ui/watch-sight.ts'
import type { CardActions } from './advisor-listing-card.tsx'

/** Tells how much of a card is in sight: give it the answer as `ref`. */
export function useSeen(listing: Listing, { see }: CardActions) {
  return useCallback(
    (card: HTMLElement | null) => {
      if (!card || !see) return
      return watchSight(card, ({ intersectionRatio }) => see(listing, intersectionRatio), { threshold: [0, 0.5, 1] })
    },
    [listing, see],
  )
}
