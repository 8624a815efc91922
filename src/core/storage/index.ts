export { getClientUuid } from './client-uuid.ts'
export { MemoryVault } from './memory-vault.ts'
export { SecuredStore, securedStore } from './secured-store.ts'
export type { StoredKey } from './stored-keys.ts'
