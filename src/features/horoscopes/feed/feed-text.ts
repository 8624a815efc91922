import { decodeReferences } from '#ui/web/decode-references.ts'

// The feed writes for web pages. What comes out of here is text, and only ever drawn as such.

const breaks = /\s*<br\s*\/?>/gi

export const feedText = (text: string) => decodeReferences(text.replace(breaks, '\n')).trim()

/** The same as one paragraph, for a short look at it. */
export const feedPreview = (text: string) => feedText(text).replace(/\s+/g, ' ')
