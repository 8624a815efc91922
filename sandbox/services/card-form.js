// Stands in for the card processor's script: draws its fields into the page that has loaded it, and trades a card for a
// token. Cards whose number ends with 0119 get none.

const handlers = {}
const tell = (event, content) => handlers[event]?.(content)
const fields = {}
const digits = (name) => fields[name].value.replace(/\D/g, '')

const isMonth = (month) => month >= 1 && month <= 12
const rules = {
  'card-number': () => digits('number').length >= 15,
  'expiry-date': () => isMonth(Number(digits('month'))) && digits('year').length === 2,
  cvv: () => digits('cvv').length >= 3,
}

function draw(element, inputs) {
  const place = document.querySelector(`.${element}-frame`)
  place.style.cssText = 'display: flex; gap: 8px'
  for (const [name, label, longest] of inputs) {
    const field = document.createElement('input')
    Object.assign(field, { placeholder: label, ariaLabel: label, inputMode: 'numeric', maxLength: longest })
    field.style.cssText = 'flex: 1; min-width: 0; height: 100%; padding: 0; border: 0; outline: none; font: inherit'
    field.addEventListener('input', () => tell('cardValidationChanged', { isValid: window.Frames.isCardValid() }))
    fields[name] = field
    place.append(field)
  }
  const judge = () => {
    const isEmpty = inputs.some(([name]) => !digits(name))
    tell('frameValidationChanged', { element, isEmpty, isValid: rules[element]() })
  }
  place.addEventListener('change', judge)
  place.addEventListener('input', () => rules[element]() && judge())
}

const schemes = { 3: 'AMEX', 4: 'Visa', 5: 'MasterCard', 6: 'Discover' }

window.Frames = {
  Events: {
    READY: 'ready',
    CARD_VALIDATION_CHANGED: 'cardValidationChanged',
    FRAME_VALIDATION_CHANGED: 'frameValidationChanged',
    CARD_SUBMITTED: 'cardSubmitted',
    CARD_TOKENIZED: 'cardTokenized',
    CARD_TOKENIZATION_FAILED: 'cardTokenizationFailed',
  },
  cardholder: {},
  addEventHandler(event, handler) {
    handlers[event] = handler
  },
  init({ publicKey, localization: texts }) {
    if (publicKey !== 'pk_local_card_form') throw new Error('Unknown public key.')
    draw('card-number', [['number', texts.cardNumberPlaceholder, 19]])
    draw('expiry-date', [
      ['month', texts.expiryMonthPlaceholder, 2],
      ['year', texts.expiryYearPlaceholder, 2],
    ])
    draw('cvv', [['cvv', texts.cvvPlaceholder, 4]])
    setTimeout(() => tell('ready'))
  },
  isCardValid: () => Object.values(rules).every((isValid) => isValid()),
  async submitCard() {
    const number = digits('number')
    tell('cardSubmitted')
    await new Promise((resolve) => setTimeout(resolve, 200))
    if (number.endsWith('0119')) return tell('cardTokenizationFailed', { errorCode: 'card_not_tokenized' })
    const { name, billingAddress } = this.cardholder
    tell('cardTokenized', {
      type: 'card',
      token: `tok_${crypto.getRandomValues(new Uint32Array(1))[0]}`,
      expires_on: new Date(Date.now() + 900_000).toISOString(),
      expiry_month: Number(digits('month')),
      expiry_year: 2000 + Number(digits('year')),
      scheme: schemes[number[0]] ?? 'unknown',
      last4: number.slice(-4),
      bin: number.slice(0, 6),
      name,
      billing_address: billingAddress,
      phone: {},
    })
  },
  enableSubmitForm() {},
}
