import { Hono } from 'hono'
import { Choice } from '../control/panel.ts'
import { bodyOf, refusal } from '../wire.ts'
import type { Customer } from './customers.ts'
import { nameOf } from './customers.ts'
import type { Ledger } from './ledger.ts'
import type { Session } from './records.ts'

const ringingTime = 8_000
const longestCall = 3 * 60_000
const advisorHungUp = 2
const customerHungUp = 1

/** Call-backs: the marketplace rings the customer, then the advisor. A person hangs up on `/sandbox`. */
export function calls(ledger: Ledger) {
  const { advisors, world } = ledger
  const next = new Choice('answer', ['rings', 'advisor is taken'])
  const running = () =>
    world.customers.all.flatMap(({ sessions }) => sessions).filter(({ kind, endedAt }) => kind === 'call' && !endedAt)

  world.panels.push({
    title: 'Calls',
    rows: () => [{ name: 'next call', settings: [next] }, ...running().map((call) => rowOf(call))],
  })

  const rowOf = (call: Session) => ({
    name: `${nameOf(call.customer)}: ${call.advisor.name}`,
    settings: [
      {
        name: 'call',
        value: call.meter.ran(world.clock.now()) > 0 ? 'talking' : 'ringing',
        choices: ['ringing', 'talking', 'hang up'],
        choose: (choice: string) => {
          if (choice === 'talking') call.meter.run(world.clock.now())
          if (choice === 'hang up') ledger.end(call, customerHungUp)
        },
      },
    ],
  })

  const isTheirs = ({ phones }: Customer, phoneNumber: string) =>
    phones.some(({ countryCode, number }) => countryCode + number === phoneNumber)

  return new Hono().post('/api/Call', async ({ req, json }) => {
    const customer = world.signedIn(req.raw)
    const { serviceId, phoneNumber, phoneCountryCode } = await bodyOf(req, {
      serviceId: 'number',
      phoneNumberType: 'string',
      phoneNumber: 'string',
      phoneCountryCode: 'string',
      webTrackId: 'number',
    })
    if (!phoneNumber.startsWith(phoneCountryCode) || !isTheirs(customer, phoneNumber))
      throw refusal(400, { message: 'This is none of the customer’s phones.' })
    if (running().some((call) => call.customer === customer))
      throw refusal(409, { message: 'Your phone rings already.' })
    const advisor = advisors.withListing(String(serviceId))
    if (next.value !== 'rings' || !ledger.reserve(customer, advisor))
      throw refusal(409, { message: 'Sorry, that advisor is not available' })

    const call = ledger.begin(customer, advisor, 'call')
    world.reports.add('phone calls', `Rings +${phoneNumber}`, { advisor: advisor.name, call: call.id })
    world.clock.after(ringingTime, () => {
      if (call.endedAt === null) call.meter.run(world.clock.now())
    })
    const paidTime = ledger.minutesFor(customer, advisor) * 60_000
    world.clock.after(ringingTime + Math.min(paidTime, longestCall), () => ledger.end(call, advisorHungUp))
    return json({ callId: call.id, message: 'success' })
  })
}
