/*
 * Answers the search field with two lists, one of topic and vocabulary words and one of advisors,
 * both matched by `answers` and cut to the same count.
 */
import { Hono } from 'hono'
import type { Advisors } from './advisors.ts'
import { answers, sort } from './selection.ts'
import { topics } from './topics.ts'
import { skills, specialties, tools } from './vocabulary.ts'

/** What the search field offers while somebody types. Everything it suggests finds somebody. */
export const searchSuggestions = ({ all }: Advisors) =>
  new Hono().get('/api/search-suggestions', ({ req, json }) => {
    const query = req.query('query') ?? ''
    const count = Number(req.query('count') ?? 5)
    // The set drops labels that occur twice, such as Feng Shui, which is a topic and a tool. It
    // keeps insertion order, so topics come first when the list is cut.
    const texts = new Set([
      ...topics.map(({ name }) => name),
      ...[skills, specialties, tools].flatMap((map) => [...map.values()]),
    ])
    // An empty query has no word that could fail, so it matches everybody.
    const named = all.filter(({ name }) => answers(name, query))
    return json({
      query,
      domainId: Number(req.query('domainId') ?? 1),
      suggestions: [...texts]
        .filter((text) => answers(text, query))
        .slice(0, count)
        .map((suggestion) => ({ suggestion })),
      advisors: sort(named, 0)
        .slice(0, count)
        .map(({ name, id, listingId, topic }) => ({
          advisorName: name,
          advisorId: id,
          listingId,
          listingUrl: `/psychics/${topic.id}/${listingId}`,
        })),
    })
  })
