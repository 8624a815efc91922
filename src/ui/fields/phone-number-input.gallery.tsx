import { useState } from 'react'
import type { PhoneInputValue } from '#data/customer/phone-entry.ts'
import { PhoneNumber } from '#data/models/phones.ts'
import { State, States } from '#ui/gallery/states.tsx'
import { PhoneNumberInput } from './phone-number-input.tsx'

export default function PhoneNumberInputStates() {
  const [value, setValue] = useState<PhoneInputValue>()
  return (
    <States>
      <State name="Without a phone">
        <PhoneNumberInput phone={null} onChange={setValue} />
        <output style={{ overflowWrap: 'anywhere' }}>{JSON.stringify(value)}</output>
      </State>
      <State name="With the customer's phone">
        <PhoneNumberInput phone={british} />
      </State>
      <State name="For SMS">
        <PhoneNumberInput phone={null} mode="sms" />
      </State>
      <State name="With a phone that can’t be called">
        <PhoneNumberInput phone={tooShort} />
      </State>
    </States>
  )
}

const british = new PhoneNumber({ number: '2079460018', countryCode: '44' })
const tooShort = new PhoneNumber({ number: '202555', countryCode: '1' })
