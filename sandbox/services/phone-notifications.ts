import { Hono } from 'hono'
import type { Advisors } from '../advisors/advisors.ts'
import { Choice, type PanelRow } from '../control/panel.ts'
import { bodyOf } from '../wire.ts'

const site = 'https://www.vixo.example'

/** The part of a push message that the messaging service writes. It comes as text. */
const itbl = (campaignId: number, defaultAction: object) =>
  JSON.stringify({
    templateId: 900 + campaignId,
    messageId: `push-${campaignId}`,
    campaignId,
    defaultAction,
    actionButtons: [],
    isGhostPush: false,
  })

/**
 * The phone's notifications, for browsers: whether the customer allows them, what is shown, and the number on the app's
 * icon. On `/sandbox` there are push messages to tap.
 */
export function phoneNotifications({ all, world }: Advisors) {
  const answer = new Choice('answer', ['allow', 'don’t allow'])
  let isAsked = false
  const given = () => (answer.value === 'allow' ? 'authorized' : 'denied')

  const push = (name: string, hint: string, push: object): PanelRow => ({ name, hint, settings: [], push })
  const [advisor] = all
  const pushes = [
    push('Lucia has written to you', 'opens the mail', {
      itbl: itbl(1, { type: 'openUrl', data: `${site}/app/mail` }),
    }),
    push('Come and see', 'the service’s own link is empty: opens nothing', {
      itbl: itbl(2, { type: 'openUrl' }),
      uri: `${site}/app/mail`,
    }),
    push(`${advisor!.name} is available`, 'opens the profile', {
      url: `${site}/psychics/readings/${advisor!.listingId}`,
    }),
    push('The moon is new tonight', 'an article, which only the web site shows', {
      itbl: itbl(4, { type: 'openUrl', data: `${site}/articles/new-moon` }),
    }),
    push('Thank you for being here', 'has no link', { itbl: itbl(5, { type: 'dismiss' }) }),
    push('Your points are waiting', 'damaged, but with a link: opens the rewards', {
      itbl: '{"templateId":',
      uri: `${site}/app/rewards`,
    }),
  ]
  world.panels.push({
    title: 'Notifications',
    rows: () => [{ name: 'Phone', hint: 'when the app asks to send any', settings: [answer] }, ...pushes],
  })

  return new Hono().post('/sandbox/phone/notifications', async ({ req, json }) => {
    const { call, ...passed } = await bodyOf(req, { call: 'string' })
    if (call === 'authorizationStatus') return json({ status: isAsked ? given() : 'notDetermined' })
    world.reports.add('notifications', call, passed)
    if (call !== 'requestPermission') return json({})
    isAsked = true
    return json({ status: given() })
  })
}
