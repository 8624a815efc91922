import type { Listing } from '#data/models/listing.ts'
import type { Discounts } from '#data/models/remote-content.ts'
import { dollars } from '#ui/money/dollars.ts'

/** 12480 as "12,480". `Intl` would keep the first card waiting while it loads. */
export const countText = (count: number) => String(count).replace(/\B(?=(\d{3})+$)/g, ',')

/** 5 as "5.0", and 4.85 as it is. */
export const decimalText = (value: number) => (Number.isInteger(value) ? value.toFixed(1) : String(value))

/** Names of advisors begin with the only capital. */
export const capitaliseName = (name: string | null | undefined) =>
  name ? name[0]!.toUpperCase() + name.slice(1).toLowerCase() : ''

/** Nothing while nobody knows the price. */
export const priceText = (price: number | null) => (price === null ? '' : `${dollars(price)}/min`)

/** The same with as few decimals as there are: "$5.0/min" and "$5.5/min". */
export const shortPriceText = (price: number | null) => (price === null ? '' : `$${decimalText(price)}/min`)

/** What a price was before the campaign took something off. */
function fullPrice(price: number, { discount, discountType }: Discounts) {
  if (discountType === 'unit') return price + discount
  return discount < 100 ? price / ((100 - discount) / 100) : null
}

/** What a card says about money. The advisor's own offer goes before the one that counts with many. */
export function priceOf({ pricePerMinute, offer, advisor }: Listing, offerTitle: string, promotion?: Discounts | null) {
  if (promotion && pricePerMinute !== null)
    return { offer: shortPriceText(pricePerMinute), price: priceText(fullPrice(pricePerMinute, promotion)) }
  return {
    offer: offer?.shortDescription || (advisor?.optedIntoOffers ? offerTitle : ''),
    price: priceText(pricePerMinute),
  }
}
