import { expect, test } from 'vitest'
import { AdvisorQueryResponse, Availability } from '#data/models/conversation-requests.ts'
import { placeInLine, waitLabel, waitTimeText } from '../arrange/line-texts.ts'
import { expiresInText, rateText, timeZoneText } from './request-texts.ts'

const minute = 60_000
const zoneOf = (minutesBehind: number) =>
  timeZoneText(Object.assign(new Date(), { getTimezoneOffset: () => minutesBehind }))

test.each([
  [
    [0, 1, 2, 3, 4, 11, 12, 13, 21, 22, 101, 111].map(placeInLine).join(' '),
    '1st 1st 2nd 3rd 4th 11th 12th 13th 21st 22nd 101st 111th',
  ],
  [['PT15M', 'PT1H30M', 'P1DT2H', null].map(waitTimeText).join(' '), '15m 1h30m 1d2h 0s'],
  [[3, 2.5, 2.999, 19.99, 0, null].map(rateText).join(' '), '$3.00/min $2.50/min $2.99/min $19.99/min - -'],
  [
    [0.5, 30, 65, 1440, 1563].map((minutes) => expiresInText(minutes * minute)).join(', '),
    '0h 1m, 0h 30m, 1h 5m, 1d 0h 0m, 1d 2h 3m',
  ],
  [[0, 210, -330].map((minutesBehind) => zoneOf(minutesBehind).replace(/.* /, '')).join(' '), '(0:00) (-3:30) (5:30)'],
])('%s', (found, expected) => expect(found).toBe(expected))

test.each([
  ['chat', 'Available', 1, 'PT0S', 'Connecting Shortly...'],
  ['chat', 'Available', 2, 'PT0S', 'Approx. Wait'],
  ['chat', 'Unavailable', 0, 'PT0S', 'When Advisor Returns'],
  ['call', 'Available', 0, 'PT0S', 'When Advisor Returns'],
] as const)('a %s with an advisor whose chats are %s, %i waiting for %s: %s', (kind, chat, awaiting, wait, label) => {
  const advisor = AdvisorQueryResponse.fromJson({
    availability: new Availability({ chatAvailability: chat }).toJson(),
    conversateWaitList: { awaiting, estimatedWaitTime: wait },
  })
  expect(waitLabel(advisor, kind)).toBe(label)
})
