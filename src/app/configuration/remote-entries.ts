/** The configuration that this build is for. */
export const environment = 'production'
export const configurationEntry = `app_configuration_${environment}`
export const deepLinksEntry = `deeplinks_${environment}`
export const campaignsEntry = `campaign_${environment}`
export const remoteEntries = [configurationEntry, deepLinksEntry, campaignsEntry]

/** Under which the browser's store has a copy of them. */
export const copyName = 'remote_config'

/** Whether a copy is so new that nobody asks for another. It also runs by itself, in the page's first script. */
export function isFresh(copy: string | null) {
  try {
    const age = Date.now() - JSON.parse(copy!).fetchedAt
    return age >= 0 && age < 10 * 60_000
  } catch {
    return false
  }
}
