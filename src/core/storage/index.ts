export { getClientUuid } from './client-uuid.ts'
export { SecuredStore, securedStore } from './secured-store.ts'
