// The card processor's script, as far as the form needs it. Whoever changes the processor changes only this file.

/** Draws the processor's own fields into the page, and answers with what can be done with them. Fails without the script. */
window.connectProcessor = ({ publicKey, onReady, onChange, onSubmitted, onTokenized, onFailed }) => {
  const { Frames } = window
  const { Events } = Frames
  Frames.addEventHandler(Events.READY, onReady)
  Frames.addEventHandler(Events.CARD_VALIDATION_CHANGED, onChange)
  Frames.addEventHandler(Events.FRAME_VALIDATION_CHANGED, ({ element, isValid, isEmpty }) => {
    document.querySelector(`.${element}-frame`)?.classList.toggle('invalid', !isValid && !isEmpty)
  })
  Frames.addEventHandler(Events.CARD_SUBMITTED, onSubmitted)
  Frames.addEventHandler(Events.CARD_TOKENIZED, onTokenized)
  Frames.addEventHandler(Events.CARD_TOKENIZATION_FAILED, onFailed)
  Frames.init({
    publicKey,
    debug: false,
    style: { base: { fontSize: '14px', color: '#7f7f7f', fontFamily: 'Roboto, monospace' } },
    localization: {
      cardNumberPlaceholder: 'Card Number',
      expiryMonthPlaceholder: 'MM',
      expiryYearPlaceholder: 'YY',
      cvvPlaceholder: 'CVV',
    },
  })
  return {
    isCardValid: () => Frames.isCardValid(),
    /** Trades the card for a token. Another card can be sent afterwards. */
    send({ name, zip, country }) {
      Frames.enableSubmitForm()
      Frames.cardholder = { name, billingAddress: { zip, country } }
      Promise.resolve(Frames.submitCard()).catch(onFailed)
    },
  }
}
