import affirmations from '#assets/pictures/skills/affirmations.svg'
import angelReadings from '#assets/pictures/skills/angel-readings.svg'
import clairaudient from '#assets/pictures/skills/clairaudient.svg'
import clairsentient from '#assets/pictures/skills/clairsentient.svg'
import clairvoyant from '#assets/pictures/skills/clairvoyant.svg'
import dreams from '#assets/pictures/skills/dream-interpretation.svg'
import empath from '#assets/pictures/skills/empath.svg'
import medium from '#assets/pictures/skills/medium.svg'
import remoteViewing from '#assets/pictures/skills/remote-viewing.svg'
import breakup from '#assets/pictures/specialties/breakup.svg'
import career from '#assets/pictures/specialties/career.svg'
import commitment from '#assets/pictures/specialties/commitment.svg'
import family from '#assets/pictures/specialties/family.svg'
import general from '#assets/pictures/specialties/general-readings.svg'
import grief from '#assets/pictures/specialties/grief.svg'
import infidelity from '#assets/pictures/specialties/infidelity.svg'
import lgbtq from '#assets/pictures/specialties/lgbtq.svg'
import lifePath from '#assets/pictures/specialties/life-path.svg'
import lostItems from '#assets/pictures/specialties/lost-items.svg'
import lostPeople from '#assets/pictures/specialties/lost-people.svg'
import love from '#assets/pictures/specialties/love.svg'
import money from '#assets/pictures/specialties/money.svg'
import pastLives from '#assets/pictures/specialties/past-lives.svg'
import pets from '#assets/pictures/specialties/pets.svg'
import spiritGuides from '#assets/pictures/specialties/spirit-guides.svg'
import womensIssues from '#assets/pictures/specialties/womens-issues.svg'

const skills = {
  clairvoyant,
  clairaudient,
  empath,
  medium,
  remoteviewing: remoteViewing,
  clairsentient,
  angelreadings: angelReadings,
  dreaminterpretation: dreams,
  affirmations,
}

const specialties = {
  'love&relationships': love,
  'career&work': career,
  'money&prosperity': money,
  'breakups&divorce': breakup,
  generalreading: general,
  spiritguides: spiritGuides,
  'family&friends': family,
  commitmentphobia: commitment,
  'pets&animals': pets,
  lgbtqissues: lgbtq,
  deceasedlovedones: family,
  infidelity,
  'lostpeople&pets': lostPeople,
  grief,
  "women'sissues": womensIssues,
  lostitems: lostItems,
  'destiny&lifepath': lifePath,
  pastlives: pastLives,
}

const plain = (name: string) => name.replaceAll(' ', '').toLowerCase()
const find = (pictures: Record<string, string>, part: string) =>
  Object.entries(pictures).findLast(([name]) => name.includes(part))?.[1]

export const skillIcon = (name: string) => find(skills, plain(name)) ?? affirmations

/** Advisors word their specialties in more than one way: the first letters tell them apart. */
export const specialtyIcon = (name: string) => find(specialties, plain(name).slice(0, 6)) ?? pastLives
