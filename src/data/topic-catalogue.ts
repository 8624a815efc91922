/** Every advisor is listed under this topic. */
export const generalTopicId = 195

/** The marketplace's topics of advice, by their identifiers. A topic that isn't here can't be opened. */
export const topicTitles: ReadonlyMap<number, string> = new Map([
  [0, 'More Topics'],
  [2, 'Angel Readings'],
  [7, 'Aura Cleansing'],
  [8, 'Cartomancy'],
  [9, 'Chakra Cleansing'],
  [generalTopicId, 'Psychic Readings'],
  [196, 'Astrology Readings'],
  [198, 'Psychics'],
  [200, 'Spiritual Readings'],
  [202, 'Other Psychic Advice'],
  [588, 'Tarot Readers'],
  [589, 'Dream Interpretation'],
  [635, 'Love & Relationships'],
  [636, 'Life Questions'],
  [637, 'Otherworld Connections'],
  [642, 'Pet Psychics'],
  [705, 'Financial Outlook'],
  [754, 'Psychic Mediums'],
  [758, 'Horoscope Insights'],
  [764, 'Astrologers'],
  [765, 'Chinese Astrologers'],
  [867, 'Psiquicos'],
  [15890, 'Mayan Astrology'],
  [15891, 'Vedic Astrology'],
  [15892, 'Feng Shui'],
  [15893, 'Numerology'],
])

export interface TopicEntry {
  readonly id: number
  readonly title: string
}

/** Those of the configuration's topics that can be opened, in its order. */
export const topicEntries = (topics: readonly Pick<TopicEntry, 'id'>[]): readonly TopicEntry[] =>
  topics.flatMap(({ id }) => {
    const title = topicTitles.get(id)
    return title === undefined ? [] : { id, title }
  })
