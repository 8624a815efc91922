import { expect, test } from 'vitest'
import {
  AdvisorLockRequest,
  ArrangedChatResponse,
  CallError,
  CallInitiationRequest,
} from './calls-and-arranged-chats.ts'
import { testRoundTrips } from './test-round-trip.ts'

const arrangedChat = { id: 12, consumerId: 1042, advisorId: 70, listingId: 7, status: 'CustomerNotified', chatId: 0 }

testRoundTrips({
  'a call-back': [
    CallInitiationRequest,
    {
      serviceId: 7,
      phoneNumberType: 'mobile',
      phoneNumber: '12025550143',
      phoneCountryCode: '1',
      webTrackId: 165,
    },
  ],
  'a lock': [AdvisorLockRequest, { consumerId: '1042', listingId: '70', conversationType: 'chat' }],
  'an arranged chat': [ArrangedChatResponse, { arrangedChat }],
})

test('an arranged chat may be gone, or in a state that is new to the app', () => {
  expect(ArrangedChatResponse.read({})).toBeNull()
  expect(ArrangedChatResponse.read({ arrangedChat: { id: 12, status: 'Postponed' } })).toMatchObject({
    id: 12,
    status: null,
    chatId: 0,
  })
})

test('failures tell what is known', () => {
  expect(String(new CallError.advisorUnavailable())).toBe('CallError.advisorUnavailable()')
  expect(String(new CallError.noConnectivity({ message: 'offline' }))).toBe(
    'CallError.noConnectivity(message: offline)',
  )
})
