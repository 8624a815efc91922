/*
 * Supplies the lines that advisors write in chats, running or past, and hands them out one by one.
 * `greetingOf` opens a chat; `conversationist` then returns a function that keeps its own stock of
 * answers, and each call takes the customer's line, finds its main word with `wordOf` and uses up
 * one answer. The stock lives in that function, so a chat has to keep the same one from line to
 * line. Once it is empty the result is undefined, and the caller decides: a running chat stays
 * silent, a past one starts over with a new stock.
 */
import type { Advisor } from '../advisors/advisor.ts'
import { everyday } from '../advisors/content/everyday.ts'
import { insight } from '../advisors/content/insight.ts'
import { love } from '../advisors/content/love.ts'
import type { Prose } from '../advisors/content/prose.ts'
import { spanish } from '../advisors/content/spanish.ts'
import { spirit } from '../advisors/content/spirit.ts'
import { stars } from '../advisors/content/stars.ts'
import { tarot } from '../advisors/content/tarot.ts'
import type { Dice } from '../dice.ts'

/** What advisors answer in their field. `{word}` stands for a word that the customer has just used. */
const byField = new Map<Prose, readonly string[]>([
  [
    love,
    [
      'When you write “{word}” I feel more hope than fear. Is that right?',
      'He is slower than you, not colder. Has he always needed a day to answer?',
      'There is something that neither of you has said out loud. Who would have to begin?',
      'I see warmth, and a door that stands ajar. Don’t push it. Knock.',
      'Let’s leave the other person aside for a moment. What would you like to hear yourself say?',
      'They think about “{word}” more often than they admit. Give it until the weekend.',
      'You already know the answer to that one. What makes it hard to say? ❤️',
    ],
  ],
  [
    tarot,
    [
      'I’m shuffling now. Think of “{word}”, and tell me when to stop.',
      'The Two of Cups. That is a good card to begin with: two people who look at each other.',
      'The Tower, reversed. What you dread is smaller than it was last week. Does that fit?',
      'Three cards: what was, what is, what you can still change. Shall we turn the last one?',
      'The Page of Swords is somebody young who talks faster than they think. Who comes to mind?',
      'This card lies across your question. It doesn’t say no, it says not like this.',
      'The Star came up twice now. 🌟 I wouldn’t ignore that.',
    ],
  ],
  [
    stars,
    [
      'Saturn stands opposite your sun until March. That is why “{word}” feels so heavy.',
      'At what hour were you born, more or less? Morning or evening is enough.',
      'Venus helps you from the 14th on. Until then I would listen more than I talk.',
      'Your moon likes things settled, your sun likes them new. Which of the two asks today?',
      'Mercury does what it does. Read the contract twice and send the message once.',
      'The next new moon is a good day to begin, not to decide. What would the first step be?',
    ],
  ],
  [
    spirit,
    [
      'Somebody older stands behind you, with flour on their hands. Do you know who that is?',
      'Take a slow breath before you answer. Where in your body do you feel “{word}”?',
      'I get a song, not a name. Something that was sung in a kitchen.',
      'Your light is bright at the edges and tired in the middle. When did you last sleep well?',
      'They don’t ask you to hold on. They ask you to laugh about it again.',
      'I see the colour green, and water. Is there a place that this belongs to?',
    ],
  ],
  [
    everyday,
    [
      'In a dream “{word}” is seldom the thing itself. What did it remind you of when you woke up?',
      'Your number is a 7 this year: fewer people, better ones. Does that ring a bell?',
      'Move the bed away from the window first. Then we’ll talk about the desk.',
      'Animals don’t worry about tomorrow. Yours worries about the new sofa.',
      'Was the house in your dream one that you have lived in?',
      'Write the date of that day as one sum, and tell me what you get.',
    ],
  ],
  [
    insight,
    [
      'I notice that you wrote “{word}” before you wrote how you are. How are you?',
      'There are two ways, and you have been looking at a third one for weeks. Which is it?',
      'The money comes, but late. Plan as if it came in spring.',
      'That colleague isn’t against you. She is afraid of the same thing. Have you two ever talked?',
      'I see a move, or a change of rooms. Boxes in any case.',
      'It gets easier once you have told one person. Who could that be?',
    ],
  ],
  [
    spanish,
    [
      'Cuando escribes «{word}» siento que algo ya está decidido. ¿Me equivoco?',
      'Las cartas hablan de paciencia, no de renuncia. ¿Desde cuándo esperas?',
      'Veo a una mujer mayor que te quiere bien. ¿Hablas con ella?',
      'Respira. Lo que viene en febrero llega sin ruido.',
      '¿Y tú qué quieres, cuando nadie te pregunta?',
      'No cierres esa puerta todavía: déjala entornada.',
    ],
  ],
])

/** They fit everywhere. Some are as awkward as what people really write. */
const anywhere: readonly string[] = [
  'Tell me a little more about “{word}”.',
  'Yes.',
  'Hmm, give me a second. I want to get this right.',
  'That makes sense. What happened next?',
  'I’m glad that you ask.',
  'You write “{word}”, and I hear a question behind it. What is it?',
  'Let’s take one thing at a time. What is the most urgent one?',
  'I had the same feeling before you wrote it. 😊',
  'Somebody keeps a promise this month. Who owes you one?',
  'Not everything has to be settled today. Which part can wait?',
  'A friend of mine always says: “Mañana será otro día.” Tomorrow is another day.',
  'My grandmother had a saying for this: כל התחלות קשות. All beginnings are hard.',
  'If it were a title, I’d write it in <b>bold</b>: you are allowed to change your mind.',
  'You & me both. Some forms would spell that &amp;, but we don’t have to.',
  'If you like, read this before you go to sleep: https://example.com/evening-calm',
  '🌙✨👩‍👧',
  'Here is how I see it, and please stop me where it doesn’t fit. You have spent a long time making sure that everybody around you is fine, and you are good at it: people come to you with their worries and leave a little lighter. But nobody has asked what it costs you, and so you have stopped asking yourself. What I see for the coming weeks isn’t a storm and isn’t a miracle either. It is a quiet stretch, with one conversation in it that you have put off since the summer. It will be shorter than you fear, and the other person is more nervous than you are. Don’t prepare a speech. Begin with the one sentence that you would say if you only had ten seconds. After that conversation a decision that looks difficult today will look almost silly, because only one way will be left that you really want to go. Write that sentence down tonight, and put the paper where you’ll find it by chance.',
]

export const greetingOf = (customer: string | null, { name, topic }: Advisor) =>
  topic.prose === spanish
    ? `¡Hola${customer ? `, ${customer}` : ''}! Soy ${name}. ¿Qué te trae por aquí?`
    : `Hello${customer ? ` ${customer}` : ''}, I’m ${name}. What is on your mind today?`

/** Answers to what a customer writes. None comes twice, and those of the field come first. */
export function conversationist({ topic }: Advisor, dice: Dice) {
  // The two lists are shuffled apart and then joined, which keeps the field's answers ahead of the
  // general ones. For love that makes 7 + 17 = 24 answers. A prose without an entry in the map
  // leaves just the 17. The spread builds a new array, so taking answers out below doesn't shorten
  // the shared lists for other chats.
  const left = [...dice.shuffle(byField.get(topic.prose) ?? []), ...dice.shuffle(anywhere)]
  return (line: string): string | undefined => {
    const word = wordOf(line)
    // With a word, the first answer left always fits, so the place is 0. Without one, answers that
    // need a word are passed over and stay in stock for a later line. If “Tell me a little more
    // about “{word}”.” is followed by “That makes sense. What happened next?”, a customer's “ok”
    // gets the second, and the first is still next in line.
    const place = left.findIndex((answer) => word || !answer.includes('{word}'))
    // `splice` takes the answer out and returns it in one step, which is what keeps it from coming
    // twice. With nothing left, `[0]` is undefined and `?.` passes that on. `replace` with a
    // string fills only the first `{word}`, so an answer should hold no more than one. The word
    // consists of letters alone, so it can't contain the `$` patterns that `replace` treats
    // specially.
    return left.splice(place, 1)[0]?.replace('{word}', word ?? '')
  }
}

/** The longest word is mostly the one that matters. */
const wordOf = (line: string) =>
  (line.match(/\p{L}{4,}/gu) ?? []).toSorted((a, b) => b.length - a.length)[0]?.toLowerCase()
