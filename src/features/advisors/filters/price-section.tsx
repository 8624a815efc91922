import { useEffect, useRef } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import type { PriceRangeType } from '#data/models/listing-filters.ts'
import { AmountField } from '#ui/fields/amount-field.tsx'
import type { FieldHandle } from '#ui/fields/use-text.ts'
import { dollars } from '#ui/money/dollars.ts'
import { ChooseOne } from './choice-sections.tsx'
import type { FilterSortController, TypedRange } from './filter-sort-controller.ts'
import style from './price-section.module.css'

const between = (min: number, max: number) => `${dollars(min)} to ${dollars(max)}`

const options: readonly { value: PriceRangeType; label: string }[] = [
  { value: 'any', label: 'Any' },
  { value: 'rangeA', label: 'Under $3' },
  { value: 'rangeB', label: between(3, 6) },
  { value: 'rangeC', label: between(6, 10) },
  { value: 'rangeD', label: between(10, 15) },
  { value: 'custom', label: 'Range' },
]

/** A few ranges of prices, and one to type. */
export function PriceSection({ controller }: { controller: FilterSortController }) {
  const type = useScreenState(controller, ({ filter }) => filter.priceRange.type)
  const range = useScreenState(controller, ({ range }) => range)
  const chosen = type === 'customDefault' ? 'custom' : type
  const choose = (price: PriceRangeType) => controller.add({ type: 'priceChosen', price })

  const field = (bound: keyof TypedRange, label: string) => (
    <PriceField
      label={label}
      text={range[bound]}
      isInUse={chosen === 'custom'}
      onEnter={() => choose('custom')}
      onChange={(text) => controller.add({ type: 'priceTyped', bound, text })}
    />
  )
  return (
    <ChooseOne title="Price" options={options} isChosen={(value) => value === chosen} onChoose={choose}>
      <div className={style.range}>
        {field('min', 'Min')}
        to
        {field('max', 'Max')}
      </div>
    </ChooseOne>
  )
}

interface FieldProps {
  label: string
  text: string
  isInUse: boolean
  onEnter(): void
  onChange(text: string): void
}

function PriceField({ text, isInUse, onEnter, ...props }: FieldProps) {
  const field = useRef<FieldHandle>(null)
  // Choosing another price resets the range. While it is in use, the text belongs to whoever is typing.
  useEffect(() => {
    if (!isInUse) field.current!.setText(text)
  }, [isInUse, text])
  const enter = () => {
    // No amount begins with a zero, so nothing could be typed behind this one.
    if (field.current!.text === '0') field.current!.setText('')
    onEnter()
  }
  return <AmountField ref={field} hasIcon messageLines={0} initialText={text} onEnter={enter} {...props} />
}
