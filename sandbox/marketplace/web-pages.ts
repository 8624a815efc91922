import { Hono } from 'hono'
import { html } from 'hono/html'
import { webPage } from '../web-page.ts'

/** The marketplace's web pages that the app leads to: title, then paragraphs. */
const pages: Record<string, string[]> = {
  'user-agreement': [
    'User Agreement',
    'Advisors on Vixo are independent. You pay for the time you talk or write with them, at the price per minute that their profile shows, and nothing before a conversation has begun.',
    'You must be 18 or older. Readings are for reflection and entertainment; they replace no medical, legal or financial advice.',
    'You can close your account at any time. What is left of your balance is paid back.',
  ],
  'privacy-policy': [
    'Privacy Policy',
    'We keep what we need to connect you with advisors and to bill you rightly: your account, your conversations and your payments.',
    'Advisors see your display name, never your e-mail address, phone number or card.',
    'You can ask for a copy of your data, or have it deleted, in the account settings.',
  ],
  'payment-policy': [
    'Payment Policy',
    'A conversation is billed by the minute. The price is shown before it begins and does not change while it lasts.',
    'When your balance runs out, the conversation pauses until you add funds. We never go into debt in your name.',
  ],
  'feedback-policy': [
    'Feedback Policy',
    'Only customers who talked with an advisor can rate the conversation. Ratings are published as they are, unless they hold names, contact details or insults.',
  ],
  'leaving-feedback': [
    'Leaving Feedback for Advisors',
    'After a conversation you have 7 days to rate it and to say a few words. Your display name is never shown in full.',
    'You can also endorse what an advisor is strong in, such as being insightful or kind. Their profile shows how many customers did.',
  ],
  'satisfaction-guarantee': [
    'Satisfaction Guarantee',
    'If your first reading wasn’t for you, tell us within three days and get the amount back as credit for another advisor.',
  ],
  'full-disclaimer': [
    'Disclaimer',
    'Vixo doesn’t employ the advisors and doesn’t check what they predict. Decisions stay yours.',
  ],
  'learn-more': [
    'How Vixo Works',
    'Find an advisor who is available, choose chat or call, and pay by the minute. Leave whenever you want.',
  ],
  rewards: [
    'Vixo Rewards',
    'Every dollar you spend on readings earns a point. Points lead to tiers, and tiers to benefits.',
  ],
  'tavel-pay': ['Tavel Pay', 'Talk first and pay afterwards, from the payment method that you chose.'],
  'free-minutes': [
    'Free Minutes',
    'Some advisors offer new customers their first minutes for free. Look for the ribbon.',
  ],
  'introductory-offers': [
    'Introductory Offers',
    'New here? Your first conversation costs less. The price you see is the price you pay.',
  ],
  'tell-a-friend': ['Tell a Friend', 'Send a friend to Vixo, and you both get ten dollars for your next reading.'],
  messages: ['Messages', 'Advisors answer your messages when they are back. You find the answers in the app.'],
  horoscopes: ['Horoscopes', 'Every sign, every day.'],
  zodiac: ['The Zodiac', 'Twelve signs, and who gets on with whom.'],
  videos: ['Videos', 'Advisors introduce themselves.'],
  help: ['Help', 'Most questions are about billing: every minute you paid for is listed in your account’s history.'],
  support: [
    'Customer Support Team',
    'Write to support@vixo.example, or call +1 800 555 0199: Monday to Friday, 6:00 AM to 4:00 PM Pacific Time.',
    'To close your account, write to us from its e-mail address. We close it within two working days and pay back what is left of your balance.',
  ],
  store: ['Vixo in the Store', 'This is where the phone’s app store would open.'],
}

/** Addresses of the help centre hold more than the name, such as "360060613533-Feedback-Policy". */
const pageNamed = (name: string) => Object.entries(pages).find(([page]) => name.toLowerCase().includes(page))?.[1]

const addresses = ['/sandbox/pages/:page', '/sandbox/pages/:locale/:page', '/hc/:locale/:kind/:page']

export const webPages = () =>
  new Hono().on('GET', addresses, (context) => {
    const [title, ...paragraphs] = pageNamed(context.req.param('page')!) ?? []
    if (!title) return context.notFound()
    return context.html(webPage(title, ...paragraphs.map((paragraph) => html`<p>${paragraph}</p>`)))
  })
