/** The marketplace's names of the card brands, and ours. */
export const cardBrands = {
  amex: { name: 'AMEX', displayName: 'Amex' },
  visa: { name: 'Visa', displayName: 'Visa' },
  mastercard: { name: 'MasterCard', displayName: 'Mastercard' },
  dinersClub: { name: 'dinersclubintl', displayName: 'Diners Club' },
  discover: { name: 'Discover', displayName: 'Discover' },
  jcb: { name: 'jcb', displayName: 'Jcb' },
  unionpay: { name: 'unionpay', displayName: 'Unionpay' },
  hipercard: { name: 'hipercard', displayName: 'Hipercard' },
  elo: { name: 'elo', displayName: 'Elo' },
  maestro: { name: 'maestro', displayName: 'Maestro' },
  unknown: { name: 'unknown', displayName: '' },
} as const

export type CardBrand = keyof typeof cardBrands

/** The brand that a stored card names. */
export const cardBrandNamed = (name?: string | null) =>
  (Object.keys(cardBrands) as CardBrand[]).find((brand) => cardBrands[brand].name === name) ?? 'unknown'
