import type { Slots } from './hours.ts'
import type { Traits } from './pictures/portrait.js'
import type { Topic } from './topics.ts'

/** An advisor with the one listing that each has. Whether they can be reached now is kept by `Attendance`. */
export interface Advisor {
  /** Of the person. Events and conversations name this one. */
  id: number
  /** Of what the person offers. Lists and profiles name this one. */
  listingId: number
  name: string
  man: boolean
  topic: Topic
  /** The higher, the sooner the advisor is shown. */
  rank: number
  joinedAt: string
  isNew: boolean
  isChatEnabled: boolean
  optedIntoOffers: boolean

  title: string | null
  salespitch: string | null
  approach: string | null
  background: string | null
  tags: string[]
  skills: number[]
  specialties: number[]
  tools: number[]
  languages: string[]
  communicationStyles: string[]
  strengths: { item: string; count: number }[]
  questions: { question: string; answer: string }[]
  /** By day of the week, from Sunday. */
  hours: readonly Slots[]

  /** Dollars. */
  pricePerMinute: number | null
  freeMinutes: number
  readings: number
  reviewCount: number
  rating: number
  /** What the portrait has to look like; without it there is no picture. */
  face: Pick<Traits, 'man' | 'family' | 'age'> | null
  /** A file's name. */
  video: string | null
}
