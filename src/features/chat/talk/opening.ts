import type { BestMatchResultResponse } from '#data/models/best-match.ts'

/** What the advisor should know at first, as the customer has answered it before. */
export interface Opening {
  readonly name: string | null
  readonly birthDate: string | null
  readonly question: string | null
}

export const noOpening: Opening = { name: null, birthDate: null, question: null }

export const openingOf = (response: BestMatchResultResponse | null): Opening => ({
  name: response?.answerTo('name')?.value ?? null,
  birthDate: response?.answerTo('birthday')?.value ?? null,
  question: response?.answerTo('popularquestions')?.answer ?? null,
})

/** Proposed to the customer as the first line. */
export function buildIntroText({ name, birthDate, question }: Opening): string {
  const ask = question ? ` I'd like to ask - ${question} ` : ''
  if (name && birthDate) return `Hi, my name is ${name} and my birthday is ${birthDate}.${ask} `
  if (name) return `Hi, my name is ${name}. ${ask} `
  if (birthDate) return `Hi, my birthday is ${birthDate}. ${ask} `
  return ask
}
