/*
 * Fills a customer's notification centre with made-up news. `bringNotifications` goes through the
 * list in order, starting over at its end, and turns each item into a record with a page of HTML,
 * dates counted back from `now` and a mark for whether it was read.
 */
import { day } from '../clock.ts'
import type { Customer } from './customers.ts'
import type { Notification } from './records.ts'

const site = 'https://www.vixo.example'

interface News {
  title: string
  subtitle: string
  text: string
  /** Where its button leads, and what it says. */
  link?: [address: string, label: string]
}

/**
 * The order shows: the first item becomes the newest notification. An item without a link gets no
 * button, and its notification never expires.
 */
const news: readonly News[] = [
  {
    title: 'Three free minutes with somebody new',
    subtitle: 'Choose an advisor you haven’t met',
    text: 'Until Sunday the first three minutes with any new advisor are a present.',
    link: [`${site}/app/my-offers`, 'See my offers'],
  },
  {
    title: 'The moon is new tonight',
    subtitle: 'A good evening for a beginning',
    text: 'Write down one thing that you would like to begin. Our advisors have put together how.',
    link: [`${site}/articles/new-moon`, 'Read the article'],
  },
  {
    title: 'Your month in the stars',
    subtitle: 'All twelve signs, freshly written',
    text: 'What the next four weeks have in store for love, work and quiet hours.',
    link: [`${site}/app/horoscopes`, 'Read mine'],
  },
  {
    title: 'Chat or call: you choose',
    subtitle: 'More advisors answer by phone now',
    text: 'Some questions are easier to ask aloud. Look for the green phone.',
    link: [`${site}/app/topics`, 'Find an advisor'],
  },
  {
    title: 'Points for every reading',
    subtitle: 'Have a look at what yours are worth',
    text: 'Every dollar that you spend on readings counts. You may have enough for a reward already.',
    link: [`${site}/app/rewards`, 'Go to my points'],
  },
  {
    title: 'We have updated our help pages',
    subtitle: 'Payments, refunds and how to reach us',
    text: 'Short answers to what customers ask us most.',
  },
]

/**
 * The ampersand has to go first, or the one in a fresh `&lt;` would be escaped again. 'a < b & c'
 * becomes 'a &lt; b &amp; c'.
 */
const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')

/** A page as the marketing people build it: with a look of its own, and a link that closes it. */
const pageOf = ({ title, text, link }: News) => `<html><head><style>
body { margin: 0; padding: 40px 24px; border-radius: 16px; background: #e2f2ee; color: #212121; font: 16px/1.5 sans-serif; text-align: center }
h1 { color: #286850; font: 26px/1.3 serif }
a { color: #286850 }
.go { display: inline-block; margin: 12px 0; padding: 12px 28px; border-radius: 8px; background: #286850; color: #fff; text-decoration: none }
</style></head><body><h1>${escaped(title)}</h1><p>${escaped(text)}</p>
${link ? `<p><a class="go" href="${link[0]}">${link[1]}</a></p>` : ''}<p><a href="action://close">Close</a></p></body></html>`

/** Fills a customer's notification centre, the newest first. `unread` are places in it, from 0. */
export function bringNotifications(customer: Customer, now: number, count: number, unread: readonly number[]) {
  // Replaces whatever the customer had before; a count of 0 leaves the centre empty.
  customer.notifications = Array.from({ length: count }, (_, index): Notification => {
    // With a count of 8 the six items run out, and places 6 and 7 show the first two again.
    const item = news[index % news.length]!
    // Ids count down while places count up, so of 8 the newest ends in 8 and the oldest in 1.
    // Place 2 came 6.5 days ago and, having a link, expires in 28 days; older ones expire sooner.
    return {
      id: `${customer.id}-news-${count - index}`,
      title: item.title,
      subtitle: item.subtitle,
      html: pageOf(item),
      at: now - (index * 3 + 0.5) * day,
      // Some are always true.
      expiresAt: item.link ? now + (30 - index) * day : null,
      isRead: !unread.includes(index),
    }
  })
}
