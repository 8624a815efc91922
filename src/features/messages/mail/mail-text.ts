import { cleanText } from '#ui/web/clean-html.ts'

/** What a mail's HTML says, as plain text. It never becomes part of a page, so nothing in it loads or runs. */
export function mailText(html: string) {
  const { body } = new DOMParser().parseFromString(cleanText(html), 'text/html')
  for (const end of body.querySelectorAll('br, p, div, li, tr, h1, h2, h3, h4')) end.after('\n')
  return body.textContent.replace(/\n\s*\n+/g, '\n\n').trim()
}
