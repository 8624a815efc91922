import { html } from 'hono/html'

/** A plain page for people: a title and what stands below it. */
export const webPage = (title: string, ...content: unknown[]) => html`<!doctype html>
  <html lang="en">
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width" />
    <title>${title}</title>
    <link rel="icon" href="data:," />
    <link rel="stylesheet" href="/sandbox/control/style.css" />
    <main class="alone">
      <h1>${title}</h1>
      ${content}
    </main>
  </html>`
