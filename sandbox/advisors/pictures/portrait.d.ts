/** What a face is like. Hold single traits to make it fit a person: `{ man: false, age: 2 }`. */
export interface Traits {
  man: boolean
  /** 0 to about 40, 1 to about 60, 2 above. */
  age: number
  /** The traits that go together, by their place in the list of families. */
  family: number
  /** How far the head is turned to the side, and how many degrees it leans. */
  turn: number
  tilt: number
  /** Where the light stands on the wall behind, from the left. */
  sun: number
  smile: boolean
  /** How wide the mouth is; 1 is usual. */
  mouth: number
}

/** The portrait of a seed, as the text of a square SVG picture. The same seed always gives the same text. */
export function portrait(seed: string | number, hold?: Partial<Traits>): string
