export { getClientUuid } from './client-uuid.ts'
export { SecuredStore, securedStore } from './secured-store.ts'
export { customerKeys } from './stored-keys.ts'
