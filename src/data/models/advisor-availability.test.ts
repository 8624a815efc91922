import { expect, test } from 'vitest'
import {
  AdvisorAvailabilitiesResponse,
  AdvisorBusyStatus,
  AvailabilityModel,
  RealtimeAvailabilityPayload,
} from './advisor-availability.ts'
import { testRoundTrips } from './test-round-trip.ts'

const busyStatus = {
  IsBusy: true,
  IsAvailableForUser: false,
  IsLockedByUser: false,
  HasInitiatedArrangedChatWithUser: false,
}
const channels = { publishKey: 'pub-4', subscribeKey: 'sub-4', authKey: 'auth-4', channelNames: ['advisor.70'] }

testRoundTrips({
  'a busy advisor': [AdvisorBusyStatus, busyStatus],
  'what an advisor takes': [
    AdvisorAvailabilitiesResponse,
    {
      advisorAvailability: {
        id: 70,
        advisorChatAvailability: { availability: 'Available' },
        advisorCallAvailability: {
          id: 70,
          currentCallAvailabilityId: 1,
          callAvailabilities: [{ availabilityId: 1, name: 'Taking Calls', canReceiveCallNotification: true }],
        },
      },
    },
  ],
  'where to listen': [AvailabilityModel, { availabilityChannels: channels }],
  'an advisor who goes': [
    RealtimeAvailabilityPayload,
    {
      AdvisorId: 70,
      EventTime: '2026-12-30T10:00:00Z',
      Availability: { chat: { status: 'offline', action: null }, call: { status: 'busy', action: 'arrange' } },
      CallMajorRank: null,
      ChatUserStatus: 1,
    },
  ],
})

test('the keys to the channels stay out of the logs', () => {
  expect(AvailabilityModel.print(AvailabilityModel.read({ availabilityChannels: channels }))).toBe(
    'AvailabilityChannels(publishKey: *****, subscribeKey: *****, authKey: *****, channelNames: [advisor.70])',
  )
})

test('an advisor is not taken for free because an answer is missing', () => {
  expect(() => AdvisorBusyStatus.fromJson({ ...busyStatus, IsBusy: undefined })).toThrow(
    'AdvisorBusyStatus.IsBusy: expected a flag, found nothing',
  )
})
