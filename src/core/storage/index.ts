export { getClientUuid } from './client-uuid.ts'
export { SecuredStore, securedStore } from './secured-store.ts'
export type { StoredKey } from './stored-keys.ts'
