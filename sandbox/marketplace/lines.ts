/*
 * Serves the lock on an advisor and the places in line, and adds a panel on which a person can
 * move a place on. The ledger keeps the state: routes and panel ask it to reserve, make ready or
 * leave, and it calls back through `whenReady`, upon which the customer gets a text message.
 */
import { Hono } from 'hono'
import { bodyOf, refusal } from '../wire.ts'
import { nameOf } from './customers.ts'
import type { Ledger } from './ledger.ts'
import type { PlaceInLine } from './records.ts'

const states = ['waiting', 'ready', 'talking', 'over'] as const

/** Lines: advisors who are kept free, and places whose turn has come. */
export function lines(ledger: Ledger) {
  const { advisors, world } = ledger
  const requests = () => world.customers.all.flatMap((customer) => customer.requests)

  // Each run of `lines` adds a listener and a panel, so a second run on the same ledger would send
  // every text twice.
  ledger.whenReady.push(({ id, customer, advisor }) => {
    const phone = customer.phones.find(({ isPrimary }) => isPrimary)
    if (!phone?.getsTexts) return
    world.reports.add('text messages', `To +${phone.countryCode} ${phone.number}`, {
      text: `${advisor.name} is ready for you: https://www.vixo.example/app/arranged/${id}`,
      // Where a phone opens the app.
      link: `/confirmConversation?isDeepLink=true&param=${id}`,
    })
  })

  world.panels.push({
    title: 'Places in line',
    rows: () =>
      requests().map((request) => ({
        name: `${nameOf(request.customer)}: ${request.advisor.name}`,
        hint: `${request.kind}, request ${request.id}, ${request.ahead} before`,
        settings: [
          {
            name: 'state',
            value: request.state,
            choices: states,
            // Only 'ready' and 'over' act; the other two choices leave the request as it is.
            choose: (choice) => {
              if (choice === 'ready') ledger.makeReady(request)
              if (choice === 'over') ledger.leaveLine(request)
            },
          },
        ],
      })),
  })

  /** The customer's own. Nobody learns of those of others. */
  const find = (request: Request, id: string) => {
    // Ids are numbers here but text in the path, hence the comparison as strings.
    const found = world.signedIn(request).requests.find((each) => String(each.id) === id)
    if (!found) throw refusal(404, { message: 'There is no such request.' })
    return arrangedChatOf(found, world.clock.now())
  }

  return (
    new Hono()
      .post('/api/advisors/:id/lock', async ({ req, json }) => {
        const sent = await bodyOf(req, { consumerId: 'string', listingId: 'string', conversationType: 'string' })
        const customer = world.signedIn(req.raw, sent.consumerId)
        const advisor = advisors.withId(req.param('id'))
        if (sent.listingId !== String(advisor.id) || sent.conversationType !== 'chat')
          throw refusal(400, { message: 'This is no lock of that advisor.' })
        // Comes after the checks because it changes the ledger: a malformed request must not take
        // the advisor. The customer who already holds the lock may ask again.
        if (!ledger.reserve(customer, advisor)) throw refusal(409, { message: 'Somebody else has this advisor.' })
        return json({
          id: advisor.id,
          consumerId: customer.id,
          listingId: advisor.id,
          conversationType: 'chat',
          result: 'Locked',
        })
      })
      .get('/api/arranged-chats/:id', ({ req, json }) => json({ arrangedChat: find(req.raw, req.param('id')) }))
      // Its chat has made it one that is taken already.
      .put('/api/arranged-chats/:id', ({ req, json }) => json(find(req.raw, req.param('id'))))
  )
}

const statuses = { waiting: 'Pending', ready: 'CustomerNotified', talking: 'InProgress', over: 'Inactive' }

/**
 * Expiry is worked out on reading, and the record keeps its state: a waiting place with
 * `expiresAt` 1000 reads as 'Inactive' from 1000 on. A ready one stays 'CustomerNotified' however
 * late it is. Without a session `chatId` is 0.
 */
const arrangedChatOf = ({ id, customer, advisor, state, expiresAt, session }: PlaceInLine, now: number) => ({
  id,
  consumerId: customer.id,
  advisorId: advisor.id,
  listingId: advisor.listingId,
  status: state === 'waiting' && expiresAt <= now ? 'Inactive' : statuses[state],
  chatId: session?.id ?? 0,
})
