import { useState } from 'react'
import { PhoneNumber } from '#data/models/phones.ts'
import { State, States } from '#ui/gallery/states.tsx'
import { type PhoneInputValue, PhoneNumberInput } from './phone-number-input.tsx'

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
      <State name="With an error">
        <PhoneNumberInput phone={tooShort} errorText="Invalid Phone Number" />
      </State>
    </States>
  )
}

const british = new PhoneNumber({ number: '2079460018', countryCode: '44' })
const tooShort = new PhoneNumber({ number: '202555', countryCode: '1' })
