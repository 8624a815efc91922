import { useState } from 'react'
import { State, States } from '#ui/gallery/states.tsx'
import { AmountField } from './amount-field.tsx'

export default function AmountFieldStates() {
  const [amount, setAmount] = useState('')
  return (
    <States>
      <State name="Any amount">
        <AmountField label="Amount" onChange={setAmount} />
        <output>{amount}</output>
      </State>
      <State name="Before a session, below $1,000">
        <AmountField label="Or Input Funds" below={1000} />
      </State>
      <State name="Not enough">
        <AmountField label="Amount" initialText="5" errorText="Please add at least $10" />
      </State>
      <State name="A range of prices">
        <div style={{ display: 'flex', gap: 16, inlineSize: '100%' }}>
          <AmountField label="Min" hasIcon initialText="2" />
          <AmountField label="Max" hasIcon />
        </div>
      </State>
    </States>
  )
}
