import { buildSchema, GraphQLError, graphql as run } from 'graphql'
import { Hono } from 'hono'
import type { Advisor } from '../advisors/advisor.ts'
import { cardOf } from '../advisors/listing-forms.ts'
import { Dice } from '../dice.ts'
import { bodyOf } from '../wire.ts'
import type { Customer } from './customers.ts'
import type { Ledger } from './ledger.ts'
import type { PlaceInLine } from './records.ts'

const schema = buildSchema(`
  scalar Duration
  enum ConversationType { CHAT CALL UNKNOWN }
  input MakeAdvisorConversationRequest { listingId: ID!, forConversationType: ConversationType! }

  type Query { listing(id: ID!): Listing, currentUser: User }
  type Mutation {
    requestAdvisorConversation(request: MakeAdvisorConversationRequest!): AdvisorConversationRequest
    cancelAdvisorConversationRequest(id: ID!): Boolean
    extendAdvisorConversationRequestWaitTimeFromNow(extendBy: Duration!, id: ID!): AdvisorConversationRequest
  }

  type User { id: ID!, userName: String, profile: Profile, advisorConversationRequests: Requests }
  type Profile { notifications: Notifications }
  type Notifications { viaSms: ViaSms }
  type ViaSms { enabled: Boolean }
  type Requests { edgesLength: Int, edges: [Edge] }
  type Edge { node: AdvisorConversationRequest }
  type AdvisorConversationRequest {
    id: ID!, status: String, queuePosition: Int, requestedAt: String, expiresAt: String, estimatedWaitTime: Duration
    forConversationType: ConversationType, requestedBy: User, requestedFor: Advisor, onListing: Listing
  }

  type Advisor { id: ID!, userName: String, availability: Availability, conversateWaitList: WaitList }
  type Availability { callAvailability: [CallAvailability], chatAvailability: String }
  type CallAvailability { type: String, acceptingAppointments: Boolean, selectedAsOf: String, isSelected: Boolean }
  type WaitList { awaiting: Int, estimatedWaitTime: Duration }
  type Listing {
    id: ID!, title: String, advisor: Advisor, category: Category, pricePerMinute: Price
    numberOfRatings: Int, averageRating: Float, picture: Picture
  }
  type Category { name: String }
  type Price { amount: Float }
  type Picture { default: PictureFile }
  type PictureFile { uri: String }
`)

const minutesEach = 8
const waitFor = (place: number) => (place > 0 ? `PT${place * minutesEach}M` : 'PT0S')

/** What is asked for by GraphQL: places in line. */
export function graphql(ledger: Ledger) {
  const { advisors, world } = ledger
  const { attendance } = advisors

  /** Strangers stand in the lines of those who are busy. */
  const strangersFor = (advisor: Advisor) =>
    attendance.isReachable(advisor) ? 0 : new Dice(`line ${advisor.id}`).between(0, 4)

  const isOpen = ({ state, expiresAt }: PlaceInLine) =>
    state === 'ready' || (state === 'waiting' && expiresAt > world.clock.now())

  const advisorOf = (advisor: Advisor) => {
    const { call, chat } = attendance.availabilityOf(advisor)
    const awaiting = strangersFor(advisor)
    const types = { available: 'Taking Calls', busy: 'On a Call', offline: 'Offline' } as Record<string, string>
    return {
      id: advisor.id,
      userName: advisor.name,
      availability: {
        callAvailability: [{ type: types[call.status], acceptingAppointments: false, isSelected: true }],
        chatAvailability: { available: 'Available', busy: 'Busy' }[chat.status] ?? 'Unavailable',
      },
      conversateWaitList: { awaiting, estimatedWaitTime: waitFor(awaiting) },
    }
  }
  const listingOf = (request: Request, advisor: Advisor) => ({
    id: advisor.listingId,
    title: advisor.title,
    advisor: advisorOf(advisor),
    category: { name: advisor.topic.name },
    pricePerMinute: { amount: advisor.pricePerMinute },
    numberOfRatings: advisor.reviewCount,
    averageRating: advisor.rating,
    picture: { default: { uri: cardOf(advisors, request, advisor).profilePictureUrl } },
  })
  const requestOf = (request: Request, place: PlaceInLine) => ({
    id: place.id,
    status: place.state === 'ready' ? 'SERVICING' : 'WAITING',
    queuePosition: place.ahead + 1,
    requestedAt: new Date(place.requestedAt).toISOString(),
    expiresAt: new Date(place.expiresAt).toISOString(),
    estimatedWaitTime: waitFor(place.ahead),
    forConversationType: place.kind.toUpperCase(),
    requestedBy: { id: place.customer.id, userName: place.customer.username },
    requestedFor: advisorOf(place.advisor),
    onListing: listingOf(request, place.advisor),
  })

  /** The operations, for one customer. */
  const rootFor = (request: Request, customer: Customer) => {
    const find = (id: string) => {
      const place = customer.requests.find((each) => String(each.id) === id && isOpen(each))
      if (!place) throw new GraphQLError('This request is over.')
      return place
    }
    return {
      listing: ({ id }: { id: string }) => listingOf(request, advisors.withListing(id)),
      currentUser: () => ({
        id: customer.id,
        userName: customer.username,
        profile: { notifications: { viaSms: { enabled: customer.phones.some((phone) => phone.getsTexts) } } },
        advisorConversationRequests: () => {
          const edges = customer.requests.filter(isOpen).map((place) => ({ node: requestOf(request, place) }))
          return { edgesLength: edges.length, edges }
        },
      }),

      requestAdvisorConversation(sent: { request: { listingId: string; forConversationType: string } }) {
        const { listingId, forConversationType } = sent.request
        const advisor = advisors.withListing(listingId)
        if (customer.requests.some((place) => place.advisor === advisor && isOpen(place)))
          throw new GraphQLError('You are already in line for this advisor.')
        const kind = forConversationType === 'CALL' ? 'call' : 'chat'
        const place = ledger.getInLine(customer, advisor, kind, { ahead: strangersFor(advisor) })
        // The advisor has become free since the customer looked.
        if (attendance.isReachable(advisor)) ledger.makeReady(place)
        return requestOf(request, place)
      },
      cancelAdvisorConversationRequest({ id }: { id: string }) {
        ledger.leaveLine(find(id))
        return true
      },
      extendAdvisorConversationRequestWaitTimeFromNow({ id, extendBy }: { id: string; extendBy: string }) {
        const hours = Number(/^PT(\d+)H$/.exec(extendBy)?.[1])
        if (!hours) throw new GraphQLError('This is no time to wait.')
        const place = find(id)
        place.expiresAt = world.clock.now() + hours * 3600_000
        return requestOf(request, place)
      },
    }
  }

  return new Hono().post('/api/graphql', async ({ req, json }) => {
    const customer = world.signedIn(req.raw)
    const sent = await bodyOf(req, { operationName: 'string', variables: 'object?', query: 'string' })
    const { operationName, variables: variableValues, query: source } = sent
    const rootValue = rootFor(req.raw, customer)
    return json(await run({ schema, source, operationName, variableValues, rootValue }))
  })
}
