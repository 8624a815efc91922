// The form around the processor's fields. It runs in a frame without the app's origin: all that it can do is to tell the app.

const tell = (channel, message) => parent.postMessage({ channel, message }, '*')
const form = document.getElementById('add-form')
const { 'cardholder-name': name, 'country-code': country, 'zip-code': zip, 'add-button': button } = form.elements
const longestZip = 10
const touched = new Set()
let isZipRefused = false
let isSending = false
let processor

const rules = new Map([
  [name, () => name.value.trim() !== ''],
  [zip, () => !isZipRefused && /^[a-zA-Z0-9-]+$/.test(zip.value) && zip.value.length <= longestZip],
  [country, () => country.value !== ''],
])

function check() {
  for (const [field, isValid] of rules)
    field.classList.toggle('invalid', !isValid() && (touched.has(field) || (field === zip && isZipRefused)))
  button.disabled = isSending || !processor?.isCardValid() || ![...rules.values()].every((isValid) => isValid())
}

form.addEventListener('input', ({ target }) => {
  touched.add(target)
  if (target === zip) {
    isZipRefused = false
    zip.value = zip.value.slice(0, longestZip)
  }
  check()
})

form.addEventListener('submit', (event) => {
  event.preventDefault()
  if (button.disabled) return
  isSending = true
  check()
  processor.send({ name: name.value.trim(), zip: zip.value, country: country.value })
})

// The app has tried to store the card, and says what came of it.
addEventListener('message', ({ source, data }) => {
  if (source !== parent) return
  isSending = data.isBusy
  isZipRefused = data.isZipRefused
  check()
})

try {
  processor = window.connectProcessor({
    publicKey: document.body.dataset.key,
    onReady: () => tell('onFrameReady', 'Frame Ready'),
    onChange: check,
    onSubmitted: () => tell('onCardSubmitted', ''),
    onTokenized: (checkoutComToken) => tell('onCardTokenized', { checkoutComToken }),
    onFailed: () => tell('onCardTokenizationFailed', ''),
  })
} catch {
  tell('onFrameFailed', '')
}
