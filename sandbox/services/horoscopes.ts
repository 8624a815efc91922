import { Hono } from 'hono'
import { Dice } from '../dice.ts'
import { agreed } from '../settings.ts'
import { refusal } from '../wire.ts'

const feeds: Record<string, { time: string; sentences: number }> = {
  dailyHoroscope: { time: 'today', sentences: 5 },
  weeklyHoroscope: { time: 'this week', sentences: 11 },
  monthlyHoroscope: { time: 'this month', sentences: 22 },
}

/** Horoscopes of another house. It knows its customers by the account in the address, and nobody else's headers. */
export const horoscopes = () =>
  new Hono().get('/sandbox/horoscopes/us/hfeeds/:feed{\\w+\\.aspx}', ({ req, json }) => {
    const feed = feeds[req.param('feed').replace('.aspx', '')]
    const { user, pass, format, sign = '', ladate = '', ...others } = req.query()
    const { horoscopeAccount } = agreed
    if (user !== horoscopeAccount.user || pass !== horoscopeAccount.password)
      throw refusal(401, { message: 'Unknown account.' })
    if (!feed || format !== 'json' || !signs[Number(sign)] || !/^\d{8}$/.test(ladate) || Object.keys(others).length)
      throw refusal(400, { message: 'There is no such horoscope.' })
    // A browser would ask first whether it may send them.
    if (req.header('x-qrzapi-id') || req.header('content-type'))
      throw refusal(400, { message: 'These headers belong to somebody else.' })
    return json({ item: [horoscopeOf(signs[Number(sign)]!, feed, new Dice(`${sign} ${ladate} ${feed.time}`))] })
  })

function horoscopeOf(sign: string, { time, sentences }: (typeof feeds)[string], dice: Dice) {
  const write = (count: number, about: readonly string[]) => {
    const all = dice.shuffle([...about, ...general]).slice(0, count)
    // The feed writes for web pages.
    return all.map((sentence, i) => sentence.replaceAll('’', '&#39;') + breakAfter(i + 1, all.length)).join('')
  }
  const areas = Object.entries(aboutAreas).map(([category, about], i) => ({
    rating: dice.between(1, 5),
    category,
    // A short one beside long ones.
    description: write(i === 1 ? 3 : sentences + 6, about),
  }))
  return {
    title: `${sign} ${time}`,
    description: write(sentences, [`You may find ${time} that less is asked of you than you feared, ${sign}. `]),
    more_horoscopes: areas,
    sign_matches: Object.keys(aboutAreas).map((category) => ({ category, sign: dice.pick(signs) })),
  }
}

const breakAfter = (place: number, count: number) => {
  if (place === count) return ''
  return place % 4 === 0 ? '<br><br>' : place % 7 === 0 ? '<br>' : ''
}

const signs = [
  ...['Aries', 'Taurus', 'Gemini', 'Cancer', 'Leo', 'Virgo'],
  ...['Libra', 'Scorpio', 'Sagittarius', 'Capricorn', 'Aquarius', 'Pisces'],
]

const aboutAreas: Record<string, readonly string[]> = {
  Love: [
    'Somebody close has waited for a word from you; it needn’t be a long one. ',
    'If you’re looking, look where you usually hurry past. ',
    'Say what you enjoyed before you say what you missed. ',
  ],
  Career: [
    'The task that you’ve put off takes half the time you think. ',
    'A colleague’s question turns out to be an offer. ',
    'Write down what you agree on, and keep a copy. ',
  ],
  Health: [
    'A walk before noon does more for you than a second coffee. ',
    'Go to bed while you still like the day. ',
    'Your shoulders tell you what your calendar won’t. ',
  ],
  Friendship: [
    'Call the friend whose number you know by heart. ',
    'You don’t have to be funny to be welcome. ',
    'An old joke finds a new table. ',
  ],
}

const general = [
  'Take the longer way home, and see what has changed there. ',
  'What looks like a delay is room to think. ',
  'You’re allowed to change your mind, once you’ve made it up. ',
  'An answer that you’ve been waiting for comes from another side. ',
  'Keep the morning for yourself, and the evening for others. ',
  'Somebody remembers a kindness that you’ve long forgotten. ',
  'Spend a little less than you planned, and a little more time than you have. ',
  'It’s easier to ask now than to guess later. ',
  'Old plans fit better than new ones, if you trim them. ',
  'Leave one thing undone on purpose. ',
  'Listen to what isn’t said at the table. ',
  'A small repair saves a large one. ',
  'You’ll know the right moment by how calm you are. ',
  'Trust the second thought, not the first and not the third. ',
  'Let others carry something; they’ve offered. ',
  'The moon favours those who read the letter twice. ',
  'There’s more time than it seems at noon. ',
  'Whatever you lend comes back, if not to the same shelf. ',
  'Open the window before you open the discussion. ',
  'A stranger’s advice is worth the minute that it takes. ',
  'Something you’ve mislaid turns up where it belongs. ',
  'Ask for the price, and then for the reason. ',
  'Begin with the part that you like. ',
  'Rest isn’t a reward; it’s a tool. ',
]
