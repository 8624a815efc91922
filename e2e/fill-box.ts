import type { BrowserContext } from 'playwright-core'
import { copyName, remoteEntries } from '../src/app/configuration/remote-entries.ts'

/** Leaves on a phone what the app has kept there of a customer's last visit: the sign-in and the remote configuration. */
export async function fillBox(phone: BrowserContext, { identifier, user }: { identifier: string; user: unknown }) {
  const page = await phone.newPage()
  await page.goto('/sandbox')
  await page.evaluate(fillSecuredBox, {
    token: identifier,
    user: JSON.stringify(user),
    onboarding_status: 1,
    push_notifications_value_proposition_status: 1,
  })
  await page.evaluate(
    async ([copyName, names]) => {
      const read = async (name: string) => [name, await (await fetch(`/sandbox/remote-config/${name}`)).text()]
      const entries = Object.fromEntries(await Promise.all(names.map(read)))
      localStorage.setItem(copyName, JSON.stringify({ fetchedAt: Date.now(), entries }))
    },
    [copyName, remoteEntries] as const,
  )
  await page.close()
}

/** Runs in the page, and fills the secured box as the app does. */
async function fillSecuredBox(entries: Record<string, unknown>) {
  const opening = indexedDB.open('securedBox')
  const done = (request: IDBRequest | IDBTransaction) =>
    new Promise((resolve, reject) => {
      request.onerror = reject
      if (request instanceof IDBTransaction) request.oncomplete = resolve
      else request.onsuccess = resolve
    })
  opening.onupgradeneeded = () => opening.result.createObjectStore('entries')
  await done(opening)

  const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
  const sealed = new Map<string, unknown>([['secrets_key', key]])
  for (const [name, value] of Object.entries(entries)) {
    const iv = crypto.getRandomValues(new Uint8Array(12))
    const additionalData = new TextEncoder().encode(name)
    const content = new TextEncoder().encode(JSON.stringify(value))
    const bytes = new Uint8Array(await crypto.subtle.encrypt({ name: 'AES-GCM', iv, additionalData }, key, content))
    sealed.set(name, btoa(String.fromCharCode(...iv, ...bytes)))
  }
  const transaction = opening.result.transaction('entries', 'readwrite')
  for (const [name, value] of sealed) transaction.objectStore('entries').put(value, name)
  await done(transaction)
  opening.result.close()
}
