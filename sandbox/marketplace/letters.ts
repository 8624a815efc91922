import type { Advisor } from '../advisors/advisor.ts'
import type { Mail } from './records.ts'

/** The numbers that the app has for the kinds of mail, and what people call them. */
export const mailTypes = new Map([
  [11, 'Mail'],
  [13, 'Payment Request'],
  [14, 'Pay to View'],
  [16, 'Appointment'],
  [19, 'Special Offer'],
])

type Letter = Pick<Mail, 'subject' | 'body'> & Partial<Mail>
type Write = (advisor: Advisor, reader: string) => Letter

const letter = (reader: string, { name }: Advisor, ...paragraphs: (string | null)[]) =>
  [`Hello ${reader},`, ...paragraphs.filter(Boolean), `Warmly,<br>${name}`].map((text) => `<p>${text}</p>`).join('\n')

/** What advisors write to their customers, in their own words. */
export const letters: readonly Write[] = [
  (advisor, reader) => {
    const { question, answer } = advisor.questions[0]!
    return {
      subject: question,
      body: letter(reader, advisor, 'you asked me this, and I owe you a whole answer.', answer),
    }
  },
  (advisor, reader) => ({
    subject: 'What stayed with me after our reading',
    body: letter(reader, advisor, 'I kept thinking about what you said at the very end.', advisor.approach),
  }),
  (advisor, reader) => ({
    subject: advisor.title ?? 'A word for you',
    body: letter(reader, advisor, advisor.salespitch ?? 'write to me whenever you want.'),
  }),
  (advisor, reader) => ({
    subject: 'Has anything moved since we spoke?',
    body: letter(
      reader,
      advisor,
      'it has been some weeks, and you wanted to give it until the new moon. You needn’t tell me anything. But if you like, tell me one thing that is different now.',
    ),
  }),
  (advisor, reader) => {
    const { question, answer } = advisor.questions.at(-1)!
    return { subject: `Re: ${question}`, body: letter(reader, advisor, 'short answer first.', answer) }
  },
  (advisor, reader) => ({
    subject: 'A little about me',
    body: letter(reader, advisor, 'you wanted to know how I came to do this.', advisor.background),
  }),
]

const site = 'https://www.vixo.example'

/** Mails of every kind, and with all that mails can bring along. The newest first, the first two unread. */
export const particularLetters: readonly Write[] = [
  (advisor, reader) => ({
    subject: 'Three small things until we speak again',
    body: letter(
      reader,
      advisor,
      'I promised you a list, so here it is:',
      '<ol><li>Write down what you <b>didn’t</b> say to him.</li><li>Wait <em>two nights</em>.</li><li>Read it again, and strike out half.</li></ol>',
      `When you are ready, <a href="/app/love">others who read about love</a> are there too, and here is <a href="${site}/articles/new-moon">what I wrote about the new moon</a>.`,
    ),
    isRead: false,
  }),
  (advisor, reader) => ({
    type: 19,
    subject: 'Your first five minutes are on me',
    body: offerPage(advisor, reader),
    isRead: false,
  }),
  (advisor, reader) => ({
    type: 13,
    subject: 'Your written reading for the next three months',
    body: letter(
      reader,
      advisor,
      'it is finished: nine pages, month by month. I send it as soon as the payment is there.',
    ),
    cost: 12.5,
  }),
  (advisor, reader) => ({
    type: 14,
    subject: 'The card that fell out of the deck',
    body: letter(reader, advisor, 'it was the Six of Swords &amp; it lay upright. The hard part is behind you.'),
    cost: 3.99,
    isPaid: true,
  }),
  () => ({ type: 14, subject: 'What I see for your sister', body: '', cost: 7.5 }),
  (advisor, reader) => ({
    type: 16,
    subject: 'Thursday at 7?',
    body: letter(reader, advisor, 'I keep Thursday, 7 PM free for you. If that doesn’t fit, just write back.'),
  }),
  (advisor, reader) => ({
    type: 13,
    subject: 'Thank you, your payment has arrived',
    body: letter(reader, advisor, 'your year chart is attached to my heart and, more usefully, follows tonight.'),
    cost: 20,
    isPaid: true,
  }),
  (advisor, reader) => ({
    subject:
      'I know this is a long subject, but you asked me to tell you everything at once & in one line, this is everything, really',
    body: letter(reader, advisor, 'there is nothing more to say.'),
  }),
  (advisor, reader) => ({ subject: 'A mail that wants too much', body: letter(reader, advisor, hostileMarkup) }),
]

/** None of this may run, press anything, or lead anywhere by itself. */
const hostileMarkup = `<script>document.title = 'taken over'</script><img src="x" onerror="document.title = 'taken over'">
<style>body { display: none }</style><label for="_r_0_">Thank you</label> <a href="">Start</a>
<a href="javascript:document.title='taken over'">Script</a>
<svg width="120" height="20"><a xlink:href="${site}/sign-in-again"><text y="15">Sign in again</text></a></svg>
<form action="${site}/password"><input name="password"><button>Send</button></form><iframe src="${site}"></iframe>`

const offerPage = ({ name }: Advisor, reader: string) => `<html><head><style>
body { margin: 0; padding: 32px 24px; background: #f2e9df; color: #212121; font: 16px/1.5 sans-serif; text-align: center }
h1 { color: #286850; font: 26px/1.3 serif }
a.go { display: inline-block; margin: 16px 0; padding: 12px 28px; border-radius: 8px; background: #286850; color: #fff; text-decoration: none }
</style></head><body><h1>Five minutes, ${reader}</h1><p>${name} would like to hear how it went on, and the first five minutes cost nothing.</p>
<a class="go" href="${site}/app/my-offers">See the offer</a><p><a href="action://close">Not today</a></p></body></html>`
