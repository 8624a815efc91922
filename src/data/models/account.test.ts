import { expect, test } from 'vitest'
import {
  CreateUserRequest,
  CurrentUserResponse,
  SignUpErrorBody,
  SocialLoginError,
  UserAccount,
  UserAgreement,
} from './account.ts'
import { testRoundTrips } from './test-round-trip.ts'

const account = {
  id: 1042,
  email: 'customer@example.com',
  birthDate: '1990-05-17T00:00:00',
  registeredAt: '2024-02-03T09:00:00Z',
  username: 'Customer1042',
  firstName: 'Dana',
  lastName: null,
  name: null,
  password: null,
  phoneType: null,
  phoneNumber: '12025550143',
  timezone: 'America/New_York',
  isAvsReqd: false,
  isCvnReqd: true,
  hasAddedFundsInPast: true,
  sendVixoEmail: true,
  uid: null,
  pin: null,
  isAdvisor: false,
  firstBilledMinuteDate: '2024-02-03T09:12:30.123456',
  resultCode: null,
  resultMessage: null,
  isSocialLogin: null,
  isApplePayEnabled: false,
}

testRoundTrips({
  'an account': [UserAccount, account],
  'an account as a reply': [CurrentUserResponse, { user: account, errors: null, isValid: true }],
  'a registration': [CreateUserRequest, { user: { email: 'a@b.co', password: 'correct horse', registrationType: '' } }],
})

test('an account is known by its id alone, and keeps its secrets out of the logs', () => {
  expect(UserAccount.fromJson({ id: 7 }).toJson()).toEqual({
    ...Object.fromEntries(Object.keys(account).map((key) => [key, null])),
    id: 7,
  })
  expect(String(new UserAccount({ id: 7, password: 'correct horse', pin: '4321' }))).not.toMatch(/horse|4321/)
  expect(() => UserAccount.fromJson({ id: null })).toThrow('UserAccount.id: expected a whole number, found null')
})

test('refusals are read for their reason alone', () => {
  const refused = { user: { resultCode: 'EmailAlreadyInUse' }, errors: { username: ['taken'] }, isValid: false }
  expect(SignUpErrorBody.read(refused)?.resultCode).toBe('EmailAlreadyInUse')
  expect(SignUpErrorBody.read({ isValid: false })).toBeNull()
  expect(SocialLoginError.fromJson({ socialLoginProviderType: 2 }).socialLoginProviderType).toBe('apple')
  expect(SocialLoginError.fromJson({ socialLoginProviderType: 9 }).socialLoginProviderType).toBeNull()
  expect(UserAgreement.fromJson({ accepted: false }).isAccepted).toBe(false)
})
