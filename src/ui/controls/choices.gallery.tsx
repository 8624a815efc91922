import { useState } from 'react'
import { State, States } from '#ui/gallery/states.tsx'
import { ChoiceChips, InfoChip, LabelChip, RemovableChip } from './chips.tsx'
import { CheckRow, RadioRow, SwitchRow } from './choice-rows.tsx'
import { StarRow, StarView } from './stars.tsx'

const periods = ['Today', 'Tomorrow', 'Weekly', 'Monthly'].map((label) => ({ value: label, label }))

export default function ChoiceStates() {
  const [period, setPeriod] = useState<string | undefined>('Today')
  const [filters, setFilters] = useState(['Tarot', 'Available', 'Under $5'])
  const [rating, setRating] = useState(3)
  return (
    <States>
      <State name="Radio rows">
        <RadioRow name="price" defaultChecked>
          Any price
        </RadioRow>
        <RadioRow name="price">Up to $5</RadioRow>
      </State>
      <State name="Check rows">
        <CheckRow defaultChecked>Only Show Advisors with Offer</CheckRow>
        <CheckRow>Tarot</CheckRow>
        <CheckRow defaultChecked disabled>
          Always chosen
        </CheckRow>
      </State>
      <State name="Switches" isFull>
        <div style={{ paddingInline: 16 }}>
          <SwitchRow defaultChecked>SMS Notifications</SwitchRow>
          <SwitchRow>Make this payment method default</SwitchRow>
          <SwitchRow disabled>Not now</SwitchRow>
        </div>
      </State>
      <State name="Choice chips">
        <ChoiceChips label="Period" options={periods} value={period} onChoose={setPeriod} />
      </State>
      <State name="Removable chips">
        <div style={{ display: 'flex', gap: 8 }}>
          {filters.map((filter) => (
            <RemovableChip
              key={filter}
              label={filter}
              onRemove={() => setFilters(filters.filter((other) => other !== filter))}
            />
          ))}
        </div>
      </State>
      <State name="Chips to read">
        <LabelChip>Waived</LabelChip>
        <InfoChip text="12,480 readings" color="var(--brand-green)" />
        <InfoChip text="$1.00/min" struckText="$4.99/min" color="var(--accent-purple)" />
      </State>
      <State name="Stars to read: 4.2 of 5, three, and five">
        <StarView rating={4.2} label="4.2 of 5" />
        <StarView rating={3} count={3} size={22} label="3 stars" />
        <StarView rating={5} size={14} label="5 of 5" />
      </State>
      <State name="Stars to tap" isFull>
        <StarRow rating={rating} onRate={setRating} />
      </State>
    </States>
  )
}
