export { type Close, type DialogOwner, wholeApp } from './dialog-stack.ts'
export { AppDialogs, PageDialogs } from './hosts.tsx'
export {
  hideMessageDialog,
  hideNoInternetDialog,
  type Message,
  showErrorDialog,
  showFailure,
  showMessageDialog,
  showNoInternetDialog,
  tellAnywhere,
} from './messages.ts'
export { openDialog, openFullScreenDialog, openSheet } from './open.ts'
export { type LegalLinks, showUserAgreementDialog } from './user-agreement.tsx'
