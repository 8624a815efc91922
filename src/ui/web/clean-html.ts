import DOMPurify, { type Config } from 'dompurify'

/** Nothing that asks for input or brings in other pages. Links may also close the page that shows them: "action://close". */
const rules = {
  ALLOWED_URI_REGEXP: /^(?:(?:https?|mailto|tel|action):|[^a-z]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i,
  FORBID_TAGS: ['form', 'input', 'button', 'select', 'textarea', 'dialog'],
} satisfies Config

/** Loads pictures and fonts, and nothing that runs. */
const policy =
  "default-src 'none'; img-src 'self' https: data:; font-src https: data:; style-src 'unsafe-inline' https:"

const frame = `<!doctype html><meta http-equiv="Content-Security-Policy" content="${policy}">
<meta name="referrer" content="no-referrer"><style>img{max-width:100%}</style>`

/** A whole document, with its own look, for a frame of its own. */
export const cleanDocument = (html: string) => frame + DOMPurify.sanitize(html, { ...rules, WHOLE_DOCUMENT: true })

/** A piece of text for the app's own pages, in their look. */
export const cleanText = (html: string) =>
  DOMPurify.sanitize(html, {
    ...rules,
    USE_PROFILES: { html: true },
    FORBID_TAGS: [...rules.FORBID_TAGS, 'style', 'video', 'audio'],
    FORBID_ATTR: ['style', 'class', 'id', 'name'],
  })
