export { withoutAnswers } from './provider/native-provider-page.ts'
export { AgreementRequest, agreementRequest } from './session/agreement-request.ts'
export { LogOut, logOut } from './session/log-out.ts'
export { UserAgreements, userAgreements } from './session/user-agreements.ts'
