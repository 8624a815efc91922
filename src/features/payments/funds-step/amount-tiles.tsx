import { useId } from 'react'
import type { UserPriceBucket } from '#data/models/top-ups.ts'
import style from './amount-tiles.module.css'

interface Props {
  tiles: readonly UserPriceBucket[]
  chosen: UserPriceBucket | null
  onChoose(tile: UserPriceBucket): void
}

/** Amounts to choose from, each with the talk time that it pays for. */
export function AmountTiles({ tiles, chosen, onChoose }: Props) {
  const name = useId()
  return (
    <div>
      <div className={style.tiles} role="radiogroup" aria-label="Amount">
        {tiles.map((tile) => (
          <label key={tile.boxOrder} className={style.tile}>
            <input type="radio" name={name} checked={tile === chosen} onChange={() => onChoose(tile)} />
            <span className={style.minutes}>{tile.minuteQuantity} min</span>
            <span>${priceText(tile.totalPrice)}</span>
          </label>
        ))}
      </div>
      {tiles.length > 0 && <p className={style.note}>*Time is approximate</p>}
    </div>
  )
}

/** Whole dollars need no cents. */
const priceText = (price: number) => (Number.isInteger(price) ? String(price) : price.toFixed(2))
