export {
  AccountAttentionController,
  accountAttentionController,
  needsAttention,
} from './attention/account-attention-controller.ts'
export { withoutAnswers } from './provider/native-provider-page.ts'
export { AgreementRequest, agreementRequest } from './session/agreement-request.ts'
export { LogOut, logOut } from './session/log-out.ts'
export { NoStoredUserError, StoredUser, storedUser } from './session/stored-user.ts'
export { UserAgreements, userAgreements } from './session/user-agreements.ts'
