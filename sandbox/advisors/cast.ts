import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { day } from '../clock.ts'
import { Dice } from '../dice.ts'
import type { Advisor } from './advisor.ts'
import { manner, strengths } from './content/manner.ts'
import { longestName, namesByOrigin, type Origin } from './content/names.ts'
import { spanish, spanishManner } from './content/spanish.ts'
import { withName } from './content/with-name.ts'
import { weeks } from './hours.ts'
import { type Topic, topics } from './topics.ts'
import { skills, specialties, tools } from './vocabulary.ts'

interface Person {
  name: string
  man: boolean
  family: Origin
}

const videos = readdirSync(join(import.meta.dirname, 'videos'))

/** Everybody who advises here: one person for each title that was written. */
export function cast(now: number): Advisor[] {
  const dice = new Dice('cast')
  const people = dice.shuffle(everybody())
  const offers = topics.flatMap((topic) => (topic.prose.titles[topic.id] ?? []).map((title) => ({ topic, title })))
  const advisors = dice.shuffle(offers).map(({ topic, title }, index) => {
    const place = people.findIndex(({ family }) => topic.origin === undefined || family === topic.origin)
    return portray(people.splice(place, 1)[0]!, topic, title, index, now)
  })
  addOddities(advisors, now)
  return advisors
}

function everybody(): Person[] {
  return Object.entries(namesByOrigin).flatMap(([family, { women, men }]) => [
    ...women.map((name) => ({ name, man: false, family: Number(family) as Origin })),
    ...men.map((name) => ({ name, man: true, family: Number(family) as Origin })),
  ])
}

const prices = [1.99, 2.49, 2.99, 3.49, 3.99, 4.49, 4.99, 5.49, 5.99, 6.99, 7.99, 8.99, 9.99, 11.99, 14.99]

/** What one advisor is like. The name is the seed, so that most of it stays when others join. */
function portray(person: Person, topic: Topic, title: string, index: number, now: number): Advisor {
  const { name, man } = person
  const dice = new Dice(name)
  const { prose } = topic
  const speech = prose === spanish ? spanishManner : manner
  // Taken in turn instead of by chance, so that the same words come back as late as they can.
  const inTurn = <Item>(items: readonly Item[]) => items[index % items.length]!

  const isNew = dice.chance(0.06)
  const years = isNew ? dice.roll() * 0.15 : 0.5 + dice.roll() ** 1.5 * 13
  const readings = Math.round(years * dice.between(isNew ? 0 : 120, 1100))
  const reviewCount = Math.round(readings * (0.12 + dice.roll() * 0.2))
  const fame = Math.min(readings / 6000, 1)
  const background = `${inTurn(speech.pasts)} ${isNew ? speech.beginning : inTurn(speech.presents)}`
  const hasLivedLong = /grand|retired|thirty|forty|twenty|\bsons\b|years (married|of)/i.test(title + background)

  return {
    id: 5001 + index,
    listingId: 20_001 + index,
    name,
    man,
    topic,
    rank: fame * 0.4 + dice.roll(),
    joinedAt: new Date(now - years * 365 * day).toISOString(),
    isNew,
    isChatEnabled: dice.chance(0.94),
    optedIntoOffers: dice.chance(0.65),

    title,
    salespitch: `${inTurn(prose.pitches)} ${inTurn(speech.closings)}`,
    approach: withName(`${inTurn(prose.approaches)} ${inTurn(speech.habits)}`, person),
    background: withName(background, person),
    ...abilities(topic, title, dice),
    languages: languages(topic, person.family, dice),
    communicationStyles: dice.shuffle(speech.communicationStyles).slice(0, dice.between(1, 3)),
    strengths: reviewCount < 20 ? [] : endorsements(reviewCount, dice),
    questions: prose.questions,
    hours: dice.pick(weeks),

    pricePerMinute: prices[Math.min(Math.floor(fame * 7 + dice.roll() * 8), prices.length - 1)]!,
    freeMinutes: dice.chance(0.12) ? 3 : 0,
    readings,
    reviewCount,
    rating: reviewCount === 0 ? 0 : Math.round((5 - dice.roll() ** 2 * 0.9) * 10) / 10,
    face: { man, family: person.family, age: hasLivedLong ? dice.between(1, 2) : dice.between(0, 1) },
    video: videos.find((file) => file === `${name.toLowerCase()}.mp4`) ?? null,
  }
}

const noTools = 4
/** Those that people combine with others: the tarot, reiki, the pendulum, western astrology… */
const usualTools = [1, 2, 3, 6, 7, 9, 12]

/** What the topic asks for, what the title speaks of, and some more. */
function abilities({ mark }: Topic, title: string, dice: Dice) {
  const choose = (known: Map<number, string>, marked: number[] = [], more: number, usual = [...known.keys()]) => {
    const spoken = [...known].filter(([, word]) => title.toLowerCase().includes(word.toLowerCase())).map(([id]) => id)
    const others = dice.shuffle(usual).slice(0, more)
    return [...new Set([...marked, ...spoken, ...others])]
  }
  const chosenTools = choose(tools, mark.tools, dice.between(0, 2), usualTools).filter((id) => id !== noTools)
  const chosenSpecialties = choose(specialties, mark.specialties, dice.between(2, 5))
  return {
    skills: choose(skills, mark.skills, dice.between(1, 3)),
    specialties: chosenSpecialties,
    tools: chosenTools.length > 0 ? chosenTools : [noTools],
    tags: chosenSpecialties.slice(0, 3).map((id) => specialties.get(id)!),
  }
}

function languages({ mark }: Topic, family: Origin, dice: Dice): string[] {
  const others = family === 4 ? ['Spanish', 'Spanish', 'Portuguese', 'Italian'] : ['Spanish', 'French', 'German']
  return [...new Set([...(mark.languages ?? []), 'English', ...(dice.chance(0.25) ? [dice.pick(others)] : [])])]
}

function endorsements(reviewCount: number, dice: Dice) {
  return dice
    .shuffle(strengths)
    .slice(0, dice.between(2, 6))
    .map((item) => ({ item, count: dice.between(3, 3 + Math.floor(reviewCount / 3)) }))
    .sort((a, b) => b.count - a.count)
}

/** Some listings lack what others have. They stand far enough up in the lists to be met. */
function addOddities(advisors: Advisor[], now: number) {
  const oddities: Partial<Advisor>[] = [
    { name: longestName },
    { face: null },
    { pricePerMinute: 0 },
    { title: null },
    {
      readings: 0,
      reviewCount: 0,
      rating: 0,
      strengths: [],
      isNew: true,
      joinedAt: new Date(now - 3 * day).toISOString(),
    },
    { pricePerMinute: null },
    { approach: null, background: null, salespitch: null, hours: [], communicationStyles: [], strengths: [] },
  ]
  const byRank = advisors.toSorted((a, b) => b.rank - a.rank)
  oddities.forEach((oddity, index) => {
    Object.assign(byRank[8 + index * 7]!, oddity)
  })
}
