import { expect, test } from 'vitest'
import { testRoundTrips } from './test-round-trip.ts'
import {
  CallDetailTransactionResponse,
  ChatDetailTransactionResponse,
  CreditResponseWrapper,
  Transaction,
} from './transactions.ts'

const transaction = {
  id: 31,
  amount: -24.95,
  currency: 'USD',
  date: '2026-03-05T14:07:00.000',
  description: 'Chat with Mira Vale',
  listingTitle: 'Tarot',
  serviceRate: '$4.99',
  buyerUserId: 1042,
  isRateable: true,
  majorType: 'Chat',
  sellerUserId: 70,
  customerId: 1042,
  customerName: null,
  advisorId: 70,
  serviceId: 7,
  transactionReferenceId: 9001,
  advisorName: 'Mira Vale',
  customerTechnicalFeedback: {
    id: 3,
    rating: 5,
    sessionId: 31,
    sessionType: 4,
    fromAdvisor: false,
    reasonIds: [2],
    comment: null,
  },
  customerFeedback: { rating: 5, description: null },
}
const session = {
  id: 31,
  listingId: 7,
  advisorId: 70,
  consumerId: 1042,
  consumerName: null,
  consumerNickname: null,
  startDate: '2026-03-05T22:07:00.000Z',
  startDateFormatted: null,
  startTimeFormatted: null,
  endDate: '2026-03-05T22:12:00.000Z',
  endTimeFormatted: null,
  timeZone: null,
  totalTime: 5,
  offerTime: 0,
  offerDescription: '',
  rate: 4.99,
}
const payment = {
  payDate: '2026-03-05T22:10:00.000Z',
  payAmount: 20,
  minutesPaid: 4,
  cardType: 'Visa',
  cardNumberLast4Digits: '4242',
  payPalEmail: null,
}

testRoundTrips({
  'an entry of the history': [Transaction, transaction],
  'a chat in detail': [
    ChatDetailTransactionResponse,
    {
      chatDetail: {
        ...session,
        balanceUsed: 4.95,
        sessionCost: 24.95,
        platformFee: 0,
        transactionIsRateable: true,
        postPayType: 'None',
        tavelPayDetails: [payment],
        fees: {
          charges: [{ name: 'Session Fee', amount: 1.99, discount: null, description: null }],
          legal: 'Fees are final.',
        },
      },
    },
  ],
  'a credit': [
    CreditResponseWrapper,
    {
      data: {
        userId: 1042,
        creditAmount: 1.99,
        credits: [null, { originalAmount: 1.99, reason: 'Clarity', displayText: 'Waived' }],
      },
    },
  ],
})

test('an entry that is no session', () => {
  const { id, amount, currency, date, description, buyerUserId } = transaction
  const json = { id, amount, currency, date, description, buyerUserId, majorType: 'Deposit' }
  expect(Transaction.fromJson(json)).toMatchObject({
    serviceRate: '$0.00',
    isRateable: false,
    majorType: 'call',
    serviceId: 0,
    advisorName: '',
    customerFeedback: null,
  })
  expect(Transaction.fromJson({ ...json, majorType: 'chat' }).majorType).toBe('call')
})

test("a call in detail reads without the advisor's side of it", () => {
  const callDetail = { ...session, totalTime: null, sessionCost: 24.95, hideAdvisorFinancialDetails: true }
  expect(CallDetailTransactionResponse.read({ callDetail })).toMatchObject({ totalTime: 0, commission: null })
  expect(() => CallDetailTransactionResponse.read({ callDetail: { ...callDetail, rate: null } })).toThrow(
    '.callDetail.rate: expected a number, found null',
  )
})
