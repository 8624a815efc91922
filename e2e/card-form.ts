import { expect } from 'vitest'
import { page } from './journey.ts'

const card = {
  'Card Holder': 'Greta Sommer',
  'Card Number': '4242 4242 4242 4242',
  MM: '12',
  YY: '30',
  CVV: '123',
  'Zip Code': '10001',
}

/** Fills the card processor's form, and sends it. */
export async function addCard(changes: Partial<typeof card> = {}) {
  const form = page.frameLocator('iframe[title="Card"]')
  for (const [label, text] of Object.entries({ ...card, ...changes })) {
    const field = form.getByLabel(label)
    const type = async () => {
      await field.fill(text)
      return field.inputValue()
    }
    // A dialog that closes takes the focus back, and what is typed at that moment reaches no field.
    await expect.poll(type).toBe(text)
  }
  await form.getByLabel('Country').selectOption('US')
  await form.getByRole('button', { name: 'Add Card' }).click()
}
