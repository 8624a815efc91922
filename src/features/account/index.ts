export { withoutAnswers } from './provider/without-answers.ts'
export { AgreementRequest, agreementRequest } from './session/agreement-request.ts'
export { LogOut, logOut } from './session/log-out.ts'
export { UserAgreements, userAgreements } from './session/user-agreements.ts'
