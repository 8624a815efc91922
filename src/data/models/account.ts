import {
  DateTime,
  enumeration,
  flag,
  int,
  json,
  key,
  masked,
  optional,
  record,
  text,
  type ValueOf,
  wrapped,
} from '#core/values/index.ts'

/** The most letters of a first or last name, wherever customers type one. */
export const longestName = 30

/** The signed-in customer: as the marketplace sends it, as the device keeps it, and as an update sends it back. */
export class UserAccount extends record('UserAccount', {
  id: int,
  email: optional(text),
  birthDate: optional(text),
  registeredAt: optional(text),
  username: optional(text),
  firstName: optional(text),
  lastName: optional(text),
  name: optional(text),
  password: optional(masked(text)),
  phoneType: optional(text),
  phoneNumber: optional(text),
  timezone: optional(text),
  isAvsReqd: optional(flag),
  isCvnReqd: optional(flag),
  hasAddedFundsInPast: optional(flag),
  sendVixoEmail: optional(flag),
  uid: optional(text),
  pin: optional(masked(text)),
  isAdvisor: optional(flag),
  /** Missing as long as the customer has never paid. */
  firstBilledMinuteDate: optional(DateTime),
  resultCode: optional(text),
  resultMessage: optional(text),
  isSocialLogin: optional(flag),
  isApplePayEnabled: optional(flag),
}) {}

/** The customer as a look-up, or a registration, answers it. */
export class CurrentUserResponse extends record('CurrentUserResponse', {
  user: UserAccount,
  errors: optional(json),
  isValid: optional(flag),
}) {}

export class UserAgreement extends record('UserAgreement', {
  id: optional(int),
  userId: optional(int),
  isAccepted: key('accepted', flag),
  eventSource: optional(text),
}) {}

/** Kept on the device as a number. */
export const OnboardingStatus = enumeration('OnboardingStatus', { notStarted: 0, completed: 1 })
export type OnboardingStatus = ValueOf<typeof OnboardingStatus>

export class LoginRequest extends record('LoginRequest', { userNameEmail: text, password: masked(text) }) {}

export class PhoneLoginRequest extends record('PhoneLoginRequest', { phoneNumber: text, pin: masked(text) }) {}

/** Who has signed in. */
export class SignInResult extends record('SignInResult', {
  userid: int,
  isNewUser: optional(flag),
  signUpType: optional(text),
}) {}

/** Why a sign-in was refused. */
export class LoginResult extends record('LoginResult', {
  username: optional(text),
  resultCode: optional(int),
  displayMessage: optional(text),
  isSocialLogin: optional(flag),
  signUpType: optional(text),
}) {}

/** Who has signed in by phone. */
export class PhoneLoginResult extends record('PhoneLoginResult', {
  userid: int,
  resultCode: optional(int),
}) {
  /** The account gets a password before the customer goes on. */
  get needsPassword() {
    return this.resultCode === 8
  }
}

export class NewUser extends record('NewUser', {
  email: text,
  password: masked(text),
  registrationType: text,
}) {}

export const CreateUserRequest = wrapped('user', NewUser)

/** Why a registration was refused. The user that comes with it is none yet: it has no id. */
export const SignUpErrorBody = wrapped('user', optional(record('SignUpError', { resultCode: optional(text) })))

/** Asks for a link to a new password, and confirms it. */
export class ResetPasswordResponse extends record('ResetPasswordResponse', { email: text }) {}

const SocialLoginProviderType = enumeration('SocialLoginProviderType', { google: 1, apple: 2 })

/** Refuses a new password for an account that signs in elsewhere. */
export class SocialLoginError extends record('SocialLoginError', {
  email: optional(text),
  error: optional(text),
  socialLoginProviderType: optional(SocialLoginProviderType.orElse(null)),
}) {}
