import DOMPurify, { type Config } from 'dompurify'

/** Nothing that asks for input or brings in other pages. Links may also close the page that shows them: "action://close". */
const rules = {
  ALLOWED_URI_REGEXP: /^(?:(?:https?|mailto|tel|action):|[^a-z]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i,
  FORBID_TAGS: ['form', 'input', 'button', 'select', 'textarea', 'dialog'],
} satisfies Config

/** Tells the app which link was tapped, since the document has an origin of its own. */
const linkScript = `addEventListener('click', (event) => {
  const address = event.target.closest?.('[href]')?.getAttribute('href').trim()
  if (!address) return
  event.preventDefault()
  if (address.startsWith('#')) document.getElementById(address.slice(1))?.scrollIntoView()
  else parent.postMessage(address, '*')
})`

/**
 * A whole document, with its own look, for a sandboxed frame. Whatever the cleaning might miss, no script but the app's
 * own runs in there.
 */
export function cleanDocument(html: string) {
  const nonce = crypto.randomUUID()
  const policy = [
    "default-src 'none'",
    `script-src 'nonce-${nonce}'`,
    `img-src ${location.origin} https: data:`,
    'font-src https: data:',
    "style-src 'unsafe-inline' https:",
  ].join('; ')
  const head = `<!doctype html><meta http-equiv="Content-Security-Policy" content="${policy}">
<meta name="referrer" content="no-referrer"><style>img{max-width:100%}</style><script nonce="${nonce}">${linkScript}</script>`
  return head + DOMPurify.sanitize(html, { ...rules, WHOLE_DOCUMENT: true })
}

/** A piece of text for the app's own pages, in their look. */
export const cleanText = (html: string) =>
  DOMPurify.sanitize(html, {
    ...rules,
    USE_PROFILES: { html: true },
    FORBID_TAGS: [...rules.FORBID_TAGS, 'style', 'video', 'audio'],
    FORBID_ATTR: ['style', 'class', 'id', 'name'],
  })
