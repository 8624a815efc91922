import { type ComponentType, lazy, Suspense } from 'react'
import type { CreditCardType } from '#data/models/cards.ts'
import style from './card-picture.module.css'

// Each picture is loaded when it is first shown. One that doesn't come leaves its place empty instead of failing the page.
const files = import.meta.glob<Record<'Ordinary' | 'Default', ComponentType>>('./card-pictures/*.ts')
const none = { Ordinary: () => null, Default: () => null }

const picture = (file: string) =>
  lazy(async () => {
    const { Ordinary, Default } = await files[`./card-pictures/${file}.ts`]!().catch(() => none)
    return { default: ({ isDefault }: { isDefault?: boolean }) => (isDefault ? <Default /> : <Ordinary />) }
  })

const pictures = {
  amex: picture('amex'),
  visa: picture('visa'),
  mastercard: picture('mastercard'),
  dinersClub: picture('diners-club'),
  discover: picture('discover'),
  jcb: picture('jcb'),
  unionpay: picture('unionpay'),
  hipercard: picture('hipercard'),
  elo: picture('elo'),
  maestro: picture('maestro'),
  unknown: picture('unknown'),
  payPal: picture('pay-pal'),
} satisfies Record<CreditCardType | 'payPal', unknown>

interface Props {
  brand: keyof typeof pictures
  /** The customer's default card is shown in full colour. */
  isDefault?: boolean
  width?: number
}

/** The mark of a card's brand. Screen readers hear the brand's name from the text beside it. */
export function CardPicture({ brand, isDefault, width = 40 }: Props) {
  const Picture = pictures[brand]
  return (
    <span className={style.picture} style={{ inlineSize: width }} aria-hidden>
      <Suspense>
        <Picture isDefault={isDefault} />
      </Suspense>
    </span>
  )
}
