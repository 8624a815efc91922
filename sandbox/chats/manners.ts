import type { Advisor } from '../advisors/advisor.ts'
import type { Advisors } from '../advisors/advisors.ts'
import { Choice } from '../control/panel.ts'

/** How an advisor behaves towards customers who want to chat. */
export class Manner {
  readonly request = new Choice('asked for a chat', [
    'accepts',
    'accepts late',
    'declines',
    'never answers',
    'is unavailable',
    'blocks the customer',
    'refuses later payment',
  ])
  readonly talk = new Choice('in a chat', [
    'talks',
    'only reads',
    'falls silent',
    'types without end',
    'loses the network',
    'leaves',
    'ends',
  ])
  readonly time = new Choice('time left', ['as paid', '70 s', '10 s'])
  /** What a running chat does when a person wants something to happen now. */
  doNow: (what: string) => void = () => {}
}

const nothing = '–'

/** Each advisor's manner, to be chosen on `/sandbox`. */
export function manners({ settings }: Advisors) {
  const known = new Map<Advisor, Manner>()
  const mannerOf = (advisor: Advisor) => {
    const manner = known.get(advisor) ?? new Manner()
    known.set(advisor, manner)
    return manner
  }
  settings.push(
    (advisor) => mannerOf(advisor).request,
    (advisor) => mannerOf(advisor).talk,
    (advisor) => mannerOf(advisor).time,
    (advisor) => ({
      name: 'now',
      value: nothing,
      choices: [nothing, 'says something', 'types', 'leaves', 'ends'],
      choose: (what) => mannerOf(advisor).doNow(what),
    }),
  )
  return mannerOf
}
