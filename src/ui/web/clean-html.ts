import DOMPurify, { type Config } from 'dompurify'

/** Nothing that asks for input or brings in other pages. Links may also close the page that shows them: "action://close". */
const documentRules = {
  ALLOWED_URI_REGEXP: /^(?:(?:https?|mailto|tel|action):|[^a-z]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i,
  FORBID_TAGS: ['form', 'input', 'button', 'select', 'textarea', 'dialog'],
  WHOLE_DOCUMENT: true,
} satisfies Config

/** What a text needs, and nothing that could reach the page around it: a label, for one, presses what it names. */
const textRules = {
  ALLOWED_URI_REGEXP: documentRules.ALLOWED_URI_REGEXP,
  ALLOWED_TAGS:
    'a b blockquote br div em h1 h2 h3 h4 hr i img li ol p span strong table tbody td th thead tr u ul'.split(' '),
  ALLOWED_ATTR: ['href', 'src', 'alt'],
  ALLOW_ARIA_ATTR: false,
  ALLOW_DATA_ATTR: false,
} satisfies Config

// Whoever serves a picture need not learn who shows it.
DOMPurify.addHook('afterSanitizeAttributes', (element) => {
  if (element.tagName === 'IMG') element.setAttribute('referrerpolicy', 'no-referrer')
})

/** Browsers read unclosed tags in a time that grows with their square: 300,000 characters take many seconds. */
const longestMarkup = 100_000

/** Tells the app which link was tapped, since the document has an origin of its own. None leads anywhere by itself. */
const linkScript = (word: string) => `addEventListener('click', (event) => {
  const link = event.target.closest?.('a, area, [href]')
  if (!link) return
  event.preventDefault()
  const address = (link.getAttribute('href') ?? link.getAttribute('xlink:href') ?? '').trim()
  if (address.startsWith('#')) document.getElementById(address.slice(1))?.scrollIntoView()
  else if (address) parent.postMessage({ word: '${word}', address }, '*')
})`

interface CleanDocument {
  readonly source: string
  /** Only the document's own messages to the app bring this random word. */
  readonly word: string
}

/**
 * A whole document, with its own look, for a sandboxed frame. Whatever the cleaning might miss, no script but the app's
 * own runs in there.
 */
export function cleanDocument(html: string): CleanDocument {
  const [nonce, word] = [crypto.randomUUID(), crypto.randomUUID()]
  const policy = [
    "default-src 'none'",
    `script-src 'nonce-${nonce}'`,
    `img-src ${location.origin} https: data:`,
    'font-src https: data:',
    "style-src 'unsafe-inline' https:",
  ].join('; ')
  const head = `<!doctype html><meta http-equiv="Content-Security-Policy" content="${policy}">
<meta name="referrer" content="no-referrer"><style>img{max-width:100%}</style><script nonce="${nonce}">${linkScript(word)}</script>`
  return { source: head + clean(html, documentRules), word }
}

/** A piece of text for the app's own pages, in their look. */
export const cleanText = (html: string) => clean(html, textRules)

const clean = (html: string, rules: Config) =>
  html.length > longestMarkup ? plainText(html) : DOMPurify.sanitize(html, rules)

/** The text alone, with its line ends, found without reading the markup. */
const plainText = (html: string) =>
  html
    .split(/<(?=\/?(?:style|script)\b)/i)
    .filter((piece, index) => index === 0 || piece.startsWith('/'))
    .join('<')
    .replace(/<([^<>]*)(>?)/g, (_, tag: string, end: string) => {
      if (!end) return `&lt;${tag}`
      return /^(?:br|\/(?:p|div|h\d|li|tr))\b/i.test(tag) ? '<br>' : ''
    })
