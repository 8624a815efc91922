import { Ribbon } from '#ui/controls/ribbon.tsx'

interface Props {
  /** What the customer gets, or nothing. */
  offer: string
  /** See `priceText`. */
  price: string
}

/** What a minute with an advisor costs. It is struck through beside any offer, and only there. */
export const Price = ({ offer, price }: Props) => (
  <>
    {offer && <Ribbon>{offer}</Ribbon>}
    {price && (offer ? <s>{price}</s> : <span>{price}</span>)}
  </>
)
