import { createContext } from 'react'

/** The session recording's way of leaving out what nobody but the customer may see. */
export interface OccludedAreas {
  /** Covers a rectangle of the window, in CSS pixels. */
  cover(area: { left: number; top: number; right: number; bottom: number }): void
}

/** Provided above all pages while a session is recorded. */
export const OccludedAreasContext = createContext<OccludedAreas | null>(null)
