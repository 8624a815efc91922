import type { CheckoutConfig } from '#data/models/app-config.ts'
import type { Country } from '#data/models/countries.ts'
import { securePage } from '#ui/web/addresses.ts'
import style from './page.css?raw'
import form from './page.js?raw'
import processor from './processor.js?raw'

/** The document with the card processor's form; nothing where its script doesn't come from a secure address. */
export function cardPage({ scriptUrl, publicKey }: CheckoutConfig, countries: readonly Country[]): string | undefined {
  const script = securePage(scriptUrl)
  if (!script) return
  const options = countries.map(
    ({ code, name }) => `<option value="${escaped(code)}">${escaped(name ?? code)}</option>`,
  )
  return `<!doctype html>
<html lang="en">
  <head>
    <meta charset="UTF-8">
    <meta name="viewport" content="width=device-width, initial-scale=1.0">
    <script src="${escaped(script.href)}"></script>
    <style>${style}</style>
  </head>
  <body data-key="${escaped(publicKey)}">
    <form id="add-form" method="POST">
      <input name="cardholder-name" placeholder="Card Holder" aria-label="Card Holder" autocomplete="cc-name" required>
      <div class="card-number-frame"></div>
      <div class="row"><div class="expiry-date-frame"></div><div class="cvv-frame"></div></div>
      <div class="row">
        <select name="country-code" aria-label="Country"><option value="" disabled selected>Country</option>${options.join('')}</select>
        <input name="zip-code" placeholder="Zip Code" aria-label="Zip Code" autocomplete="postal-code" required>
      </div>
      <button id="add-button" disabled>Add Card</button>
    </form>
    <script>${processor}</script>
    <script type="module">${form}</script>
  </body>
</html>`
}

/** For texts and attributes alike. */
const escaped = (text?: string | null) =>
  (text ?? '').replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`)
