import { Hono } from 'hono'
import type { RealTime } from '../realtime/index.ts'
import { jsonOf, refusal } from '../wire.ts'
import type { Advisors } from './advisors.ts'
import { channelOf } from './attendance.ts'

/** Whether an advisor can be reached, asked precisely, and where to hear of changes. */
export function availability(advisors: Advisors, realTime: RealTime) {
  const { all, attendance, world } = advisors
  // Everybody may know who is at work, and one pair of keys means one connection for each app.
  const channels = all.map(({ id }) => channelOf(id))
  const keys = realTime.grant(channels, { readOnly: channels })

  return new Hono()
    .post('/api/availability-channels', async ({ req, json }) => {
      const ids = jsonOf(await req.text())
      if (!Array.isArray(ids)) throw refusal(400, { message: 'The body should be a list of advisors.' })
      const channelNames = ids.map((id) => channelOf(advisors.withId(id).id))
      return json({ availabilityChannels: { ...keys, channelNames } })
    })

    .get('/api/users/:id/busyStatusForCustomer', ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.query('customerId') ?? '')
      const advisor = advisors.withId(req.param('id'))
      const state = attendance.stateOf(advisor)
      const isTheirs = attendance.customerOf(advisor) === customer
      return json({
        IsBusy: state === 'busy' && !isTheirs,
        IsAvailableForUser: isTheirs || (state !== 'busy' && state !== 'offline'),
        IsLockedByUser: isTheirs,
        HasInitiatedArrangedChatWithUser: customer.requests.some(
          (request) => request.advisor === advisor && request.state === 'talking',
        ),
      })
    })

    .get('/api/users/:id/availabilities', ({ req, json }) => {
      world.signedIn(req.raw, req.query('consumerId') ?? '')
      const advisor = advisors.withId(req.param('id'))
      const { call, chat } = attendance.availabilityOf(advisor)
      const current = callAvailabilities.find(({ status }) => status === call.status)!
      return json({
        advisorAvailability: {
          id: advisor.id,
          advisorChatAvailability: { availability: chat.status.replace(/^./, (first) => first.toUpperCase()) },
          advisorCallAvailability: {
            id: advisor.id,
            currentCallAvailabilityId: current.availabilityId,
            callAvailabilities: callAvailabilities.map(({ status, ...rest }) => rest),
          },
        },
      })
    })
}

const callAvailabilities = [
  { status: 'available', availabilityId: 1, name: 'Taking Calls', canReceiveCallNotification: true },
  { status: 'busy', availabilityId: 2, name: 'On a Call', canReceiveCallNotification: true },
  { status: 'offline', availabilityId: 3, name: 'Offline', canReceiveCallNotification: false },
]
