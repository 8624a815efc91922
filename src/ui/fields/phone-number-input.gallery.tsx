import { useState } from 'react'
import { State, States } from '#ui/gallery/states.tsx'
import { type PhoneInputValue, PhoneNumberInput } from './phone-number-input.tsx'

export default function PhoneNumberInputStates() {
  const [value, setValue] = useState<PhoneInputValue>()
  return (
    <States>
      <State name="Without a phone">
        <PhoneNumberInput phone={null} onChange={setValue} />
        <output>{JSON.stringify(value)}</output>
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

const british = { number: '2079460018', dialCode: '44' }
const tooShort = { number: '202555', dialCode: '1' }
