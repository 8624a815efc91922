/** What advisors can do, by the numbers that listing queries send, as their profiles word it. */

export const skills = new Map([
  [1, 'Affirmations'],
  [2, 'Angel Readings'],
  [10, 'Clairaudient'],
  [11, 'Clairsentient'],
  [12, 'Clairvoyant'],
  [13, 'Dream Interpretation'],
  [14, 'Empath'],
  [17, 'Medium'],
  [21, 'Remote Viewing'],
])

/**
 * Numbers count only within their own map: 12 is Clairvoyant among the skills, LGBTQ Issues here
 * and Astrology - Western among the tools. The marks in topics.ts rely on them, so both have to
 * change together.
 */
export const specialties = new Map([
  [1, 'Breakups & Divorce'],
  [2, 'Career & Work'],
  [3, 'Commitment Phobia'],
  [4, 'Deceased Loved Ones'],
  [5, 'Destiny & Life Path'],
  [6, 'Family & Friends'],
  [7, 'Grief'],
  [8, 'Infidelity'],
  [9, 'Lost Items'],
  [10, 'Lost People & Pets'],
  [11, 'Love & Relationships'],
  [12, 'LGBTQ Issues'],
  [13, 'Money & Prosperity'],
  [14, 'Past Lives'],
  [15, 'Pets & Animals'],
  [16, 'Spirit Guides'],
  [17, "Women's Issues"],
  [18, 'General Reading'],
])

/**
 * These labels also feed the keyword search and the search suggestions. A number without an entry
 * adds only an empty string to an advisor's searchable wording.
 */
export const tools = new Map([
  [1, 'Tarot'],
  [2, 'Reiki'],
  [3, 'Chakra Cleansing'],
  [4, 'No Tools'],
  [5, 'Cartomancy'],
  [6, 'Aura Cleansing'],
  [7, 'Pendulum'],
  [8, 'I-Ching'],
  [9, 'Numerology'],
  [10, 'Runes'],
  [11, 'Feng Shui'],
  [12, 'Astrology - Western'],
  [13, 'Astrology - Vedic'],
  [14, 'Astrology - Mayan'],
  [15, 'Astrology - Chinese'],
])
