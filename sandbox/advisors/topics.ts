/*
 * Defines the topics that advisors are listed under and decides who belongs to which. A topic's
 * mark holds the vocabulary numbers or languages that an advisor must have, and `isListedUnder`
 * compares the two, so membership follows from abilities and isn't stored. `select` looks topics
 * up here by id, while reviews and chat answers choose their texts by a topic's prose.
 */
import type { Advisor } from './advisor.ts'
import { everyday } from './content/everyday.ts'
import { insight } from './content/insight.ts'
import { love } from './content/love.ts'
import type { Origin } from './content/names.ts'
import type { Prose } from './content/prose.ts'
import { spanish } from './content/spanish.ts'
import { spirit } from './content/spirit.ts'
import { stars } from './content/stars.ts'
import { tarot } from './content/tarot.ts'

/** What an advisor needs to be listed under a topic. Whoever has the topic as their own gets it all. */
type Mark = Partial<Pick<Advisor, 'skills' | 'specialties' | 'tools' | 'languages'>>

export interface Topic {
  id: number
  name: string
  /**
   * The topics 195, 200 and 196 name themselves here; the others name one of those three.
   */
  parentName: string
  /**
   * Compared by identity elsewhere, as in `prose === spanish`, and used as a map key for chat
   * answers. A copy with the same content would not match.
   */
  prose: Prose
  mark: Mark
  /** Where the advisors come from who speak of their own tradition. */
  origin?: Origin
}

const topic = (id: number, name: string, parentName: string, prose: Prose, mark: Mark, origin?: Origin): Topic => ({
  id,
  name,
  parentName,
  prose,
  mark,
  origin,
})

/** Everybody is listed under this one. */
export const generalTopicId = 195

/**
 * Ids have to differ, because `select` takes the first match. A longer mark narrows a topic: 764
 * needs tool 12 and specialty 5, so whoever is listed there also appears under 196, which needs
 * only tool 12.
 */
export const topics: readonly Topic[] = [
  topic(generalTopicId, 'Psychic Readings', 'Psychic Readings', insight, {}),
  topic(635, 'Love & Relationships', 'Psychic Readings', love, { specialties: [11] }),
  topic(588, 'Tarot Readers', 'Psychic Readings', tarot, { tools: [1] }),
  topic(754, 'Psychic Mediums', 'Psychic Readings', spirit, { skills: [17] }),
  topic(636, 'Life Questions', 'Psychic Readings', insight, { specialties: [5] }),
  topic(200, 'Spiritual Readings', 'Spiritual Readings', spirit, { specialties: [16] }),
  topic(198, 'Psychics', 'Psychic Readings', insight, { skills: [12] }),
  topic(202, 'Other Psychic Advice', 'Psychic Readings', insight, { skills: [21] }),
  topic(705, 'Financial Outlook', 'Psychic Readings', insight, { specialties: [13] }),
  topic(8, 'Cartomancy', 'Psychic Readings', tarot, { tools: [5] }),
  topic(589, 'Dream Interpretation', 'Psychic Readings', everyday, { skills: [13] }),
  topic(642, 'Pet Psychics', 'Psychic Readings', everyday, { specialties: [15] }),
  topic(637, 'Otherworld Connections', 'Spiritual Readings', spirit, { specialties: [4] }),
  topic(2, 'Angel Readings', 'Spiritual Readings', spirit, { skills: [2] }),
  topic(7, 'Aura Cleansing', 'Spiritual Readings', spirit, { tools: [6] }),
  topic(9, 'Chakra Cleansing', 'Spiritual Readings', spirit, { tools: [3] }),
  topic(196, 'Astrology Readings', 'Astrology Readings', stars, { tools: [12] }),
  topic(764, 'Astrologers', 'Astrology Readings', stars, { tools: [12], specialties: [5] }),
  topic(758, 'Horoscope Insights', 'Astrology Readings', stars, { tools: [12], specialties: [18] }),
  topic(765, 'Chinese Astrologers', 'Astrology Readings', stars, { tools: [15] }, 2),
  topic(15890, 'Mayan Astrology', 'Astrology Readings', stars, { tools: [14] }, 4),
  topic(15891, 'Vedic Astrology', 'Astrology Readings', stars, { tools: [13] }, 3),
  topic(15892, 'Feng Shui', 'Astrology Readings', everyday, { tools: [11] }),
  topic(15893, 'Numerology', 'Astrology Readings', everyday, { tools: [9] }),
  topic(867, 'Psiquicos', 'Psychic Readings', spanish, { languages: ['Spanish'] }, 4),
]

/** Whether somebody looking at the topic sees the advisor. */
export function isListedUnder({ mark }: Topic, advisor: Advisor): boolean {
  // A kind that the mark leaves out becomes an empty list, which `every` accepts. That is how the
  // empty mark of the general topic lets everybody in.
  const has = <Item>(known: readonly Item[], needed: readonly Item[] = []) =>
    needed.every((item) => known.includes(item))
  // Everything in the mark is needed, unlike a customer's wishes in selection.ts, where one match
  // of each kind is enough.
  return (
    has(advisor.skills, mark.skills) &&
    has(advisor.specialties, mark.specialties) &&
    has(advisor.tools, mark.tools) &&
    has(advisor.languages, mark.languages)
  )
}
