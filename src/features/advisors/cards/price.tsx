import { Ribbon } from '#ui/controls/ribbon.tsx'

interface Props {
  /** What makes it cheaper, or nothing. */
  offer: string
  /** See `priceText`. */
  price: string
}

/** What a minute with an advisor costs. A price is only struck through beside what counts in its place. */
export const Price = ({ offer, price }: Props) => (
  <>
    {offer && <Ribbon>{offer}</Ribbon>}
    {price && (offer ? <s>{price}</s> : <span>{price}</span>)}
  </>
)
