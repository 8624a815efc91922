import { Dice } from '../../dice.ts'
import type { Advisor } from '../advisor.ts'
import { hours, landscapes, things, type View } from './view.ts'

const keysOf = <Key extends string>(record: Record<Key, unknown>) => Object.keys(record) as Key[]

const anyView = (seed: string): View => {
  const dice = new Dice(seed)
  const [left, right] = dice.shuffle(keysOf(things)) as [View['left'], View['right']]
  const [landscape, hour] = [dice.pick(keysOf(landscapes)), dice.pick(keysOf(hours))]
  return { landscape, hour, left, right, sun: dice.pick([76, 100, 160, 200, 286]) }
}

/** What somebody sees who lives as the background tells. */
const told: [RegExp, View['landscape']][] = [
  [/lake|swim|\bmar\b/, 'sea'],
  [/roofs|city/, 'roofs'],
  [/tomatoes|bees/, 'garden'],
  [/country/, 'forest'],
]

/** The view from an advisor's home, for the text about them. */
export function homeOf({ name, background }: Advisor): View {
  const landscape = told.find(([words]) => words.test(background ?? ''))?.[1]
  return { ...anyView(name), ...(landscape && { landscape }) }
}

/** The same place at another hour, with cards at hand, for the text about how they read. */
export function workplaceOf(advisor: Advisor): View {
  const home = homeOf(advisor)
  return { ...home, hour: home.hour === 'night' ? 'morning' : 'night', left: 'cards', right: 'cup' }
}

export const campaignViews: Record<string, View> = {
  'first-light.svg': { landscape: 'hills', hour: 'morning', left: 'plant', right: 'cup', sun: 180 },
  'love-letters.svg': { landscape: 'garden', hour: 'evening', left: 'flowers', right: 'cards', sun: 180 },
  'your-stars.svg': { landscape: 'mountains', hour: 'night', left: 'books', right: 'cat', sun: 180 },
  'opening-week.svg': { landscape: 'roofs', hour: 'morning', left: 'flowers', right: 'plant', sun: 200 },
}
