import type { Prose } from './prose.ts'

/** Dreams, animals, houses and numbers: readings that begin with something at hand. */
export const everyday: Prose = {
  titles: {
    589: [
      'The dream that keeps coming back',
      'Write it down before breakfast, tell me at lunch',
      'Falling, flying, late for the exam: what your nights repeat',
      'Dream interpretation without the dictionary',
      'Why your ex walks through your dreams',
      'Nightmares, taken seriously and taken apart',
      'The house in your dream has a room you’ve never entered',
      'For light sleepers with heavy dreams',
    ],
    642: [
      'Your cat has opinions. I translate',
      'What your old dog would like for his last summers',
      'Pet psychic, raised on a farm, early riser',
      'Missing pets: let’s look calmly and quickly',
      'New rescue, old fears: getting to know each other',
      'Horses tell me where the saddle pinches',
      'Goodbye to a good friend with four legs',
      'The parrot isn’t angry, he’s bored',
    ],
    15892: [
      'Feng shui for rented flats and small budgets',
      'Move the bed first, then we’ll talk',
      'Why nobody sits in your living room',
      'A desk that helps you think',
      'From hallway to bedroom: a walk through your home by phone',
    ],
    15893: [
      'Your numbers, added up kindly',
      'Life path, name number and the year you’re in',
      'Why you keep waking at 3:33',
      'Numerology for names: babies, brands and second marriages',
      'A nine year ends things. Let’s end them well',
      'Birthdays don’t lie, they just mumble',
      'House numbers, phone numbers, lucky numbers: what’s worth keeping',
    ],
  },
  pitches: [
    'We start with something concrete, and it is surprising how quickly a small thing leads to the big one. You’ll get an explanation you can check against your own life.',
    'Tell me what you noticed, however odd. I take the small details seriously, because that’s where the message usually hides.',
    'I ask a few simple questions, then I tell you what I see and what I’d try first. Everything I suggest can be done this week with what you have at home.',
    'No riddles. You get a clear picture, two or three ideas, and the feeling that it wasn’t silly to ask.',
    'People apologize before they tell me their question. Please don’t. I’ve built my life around questions like yours.',
    'I like to work in two short sessions: one to look, and one a week later to see what has changed.',
  ],
  approaches: [
    'You describe, I ask about colors, sounds and who else was there. Out of that comes a picture, and the picture nearly always has a point. I say it in one sentence, and then we look at what to do with it.',
    'I work from the outside in: first what can be seen, then what can be felt, then what has not been said yet. You can interrupt me at any time, most good things happen in the interruptions.',
    'I explain where each part of my reading comes from, so you can use it again without me. My favorite clients are the ones who need me less and less.',
    'I keep it light and exact. When a matter belongs with a vet, a doctor or a lawyer, I say so at once and don’t charge you for guessing.',
  ],
  questions: [
    {
      question: 'What do you need from me?',
      answer: 'A quiet corner, and the details you think don’t matter.',
    },
    {
      question: 'Is my question too small?',
      answer: 'Small questions are the ones you live with every day. They’re worth ten minutes.',
    },
    {
      question: 'Can I call again with news?',
      answer: 'Please do. I love to hear how it went.',
    },
  ],
  reviews: [
    'Haven’t had the elevator dream since. Seriously.',
    'My cat now sleeps in the bedroom again. I moved one chair.',
    'Found Biscuit two streets away, near water, like {name} said. Thank you thank you thank you',
    'We rearranged the whole flat by phone. My back hurts but it feels like a different home.',
    'Explained the numbers so well that I did my sister’s on my own.',
    'I felt silly for asking. {She} never let me feel silly.',
    'The dog is 14 and I needed someone to tell me I’m doing it right.',
    '★★★★ Interesting, though I’d have liked a bit more on the second dream.',
    'Three notes, three changes, one good night’s sleep.',
    'My toddler’s name adds up nicely apparently, phew!',
  ],
}
