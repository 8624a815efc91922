const encoder = new TextEncoder()
const decoder = new TextDecoder()

/** The entry's name is sealed in: a value can't be moved under another one. */
const aes = (name: string, iv: Uint8Array<ArrayBuffer>) => ({
  name: 'AES-GCM',
  iv,
  additionalData: encoder.encode(name),
})
const ivLength = 12

const toCharacters = (bytes: Uint8Array) => Array.from(bytes, (byte) => String.fromCharCode(byte)).join('')

/** Encrypts an entry: the text holds a fresh initialisation vector and the sealed value. */
export async function seal(key: CryptoKey, name: string, value: string): Promise<string> {
  const iv = crypto.getRandomValues(new Uint8Array(ivLength))
  const sealed = await crypto.subtle.encrypt(aes(name, iv), key, encoder.encode(value))
  return btoa(toCharacters(iv) + toCharacters(new Uint8Array(sealed)))
}

/** Fails for an entry that is damaged, was moved, or was sealed with another key. */
export async function unseal(key: CryptoKey, name: string, text: string): Promise<string> {
  const bytes = Uint8Array.from(atob(text), (character) => character.charCodeAt(0))
  const iv = bytes.slice(0, ivLength)
  return decoder.decode(await crypto.subtle.decrypt(aes(name, iv), key, bytes.slice(ivLength)))
}
