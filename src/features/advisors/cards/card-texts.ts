import type { Listing } from '#data/models/listing.ts'
import type { Discounts } from '#data/models/remote-content.ts'

const whole = new Intl.NumberFormat('en-US')

/** 12480 as "12,480". */
export const countText = (count: number) => whole.format(count)

/** 5 as "5.0", and 4.85 as it is. */
export const decimalText = (value: number) => (Number.isInteger(value) ? value.toFixed(1) : String(value))

/** Names of advisors begin with the only capital. */
export const capitaliseName = (name: string | null | undefined) =>
  name ? name[0]!.toUpperCase() + name.slice(1).toLowerCase() : ''

export const priceText = (price: number) => `$${price.toFixed(2)}/min`

/** What a price was before the campaign took something off. */
function fullPrice(price: number, { discount, discountType }: Discounts) {
  if (discountType === 'unit') return price + discount
  return discount < 100 ? price / ((100 - discount) / 100) : null
}

export interface PriceLines {
  /** What makes it cheaper. */
  readonly offer: string | null
  /** Null while nobody knows it. */
  readonly price: string | null
  readonly isStruck: boolean
}

/** What a card says about money: a price is only struck through beside what counts in its place. */
export function priceLines(listing: Listing, offerText: string, promotion?: Discounts | null): PriceLines {
  const { pricePerMinute, offer, advisor } = listing
  if (promotion && pricePerMinute !== null) {
    const before = fullPrice(pricePerMinute, promotion)
    return {
      offer: `$${decimalText(pricePerMinute)}/min`,
      price: before === null ? null : priceText(before),
      isStruck: true,
    }
  }
  const line = (advisor?.optedIntoOffers && offerText) || offer?.shortDescription || null
  return { offer: line, price: pricePerMinute === null ? null : priceText(pricePerMinute), isStruck: line !== null }
}
