import photoCamera from '@material-symbols/svg-400/rounded/photo_camera.svg?raw'
import { useState } from 'react'
import { CreditCardType } from '#data/models/cards.ts'
import { Button } from '#ui/controls/button.tsx'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { State, States } from '#ui/gallery/states.tsx'
import { CardField } from './card-field.tsx'
import { CardPicture } from './card-picture.tsx'
import { CountrySelectField } from './country-select-field.tsx'
import { Form } from './form.tsx'
import { StateDropdown } from './state-dropdown.tsx'

export default function CardFieldStates() {
  const [country, setCountry] = useState('US')
  const [state, setState] = useState<string | null>()
  return (
    <States>
      <State name="A new card">
        <Form onSubmit={() => {}} style={{ inlineSize: '100%' }}>
          <CardField kind="text" name="holder" enterKey="next" />
          <CardField kind="cardNumber" name="number" end={<IconButton icon={photoCamera} label="Scan the card" />} />
          <CardField kind="expiration" name="expiration" />
          <CardField kind="cvv" name="code" />
          <CountrySelectField countries={countries} selectedCode={country} onChange={setCountry} />
          <StateDropdown label="State" states={states} selectedCode={state} onChange={({ code }) => setState(code)} />
          <CardField kind="zip" name="zip" />
          <Button type="submit">Add Card</Button>
        </Form>
      </State>
      <State name="A stored card">
        <CardField kind="cardNumber" initialText="4242" isUpdateMode />
        <CountrySelectField countries={countries} selectedCode="GB" />
        <CountrySelectField countries={countries} onChange={setCountry} />
      </State>
      <State name="Brands, as ordinary and as default cards">
        {[false, true].map((isDefault) => (
          <div key={String(isDefault)} style={{ display: 'flex', flexWrap: 'wrap', gap: 8 }}>
            {[...CreditCardType.members, 'payPal' as const].map((brand) => (
              <CardPicture key={brand} brand={brand} isDefault={isDefault} />
            ))}
          </div>
        ))}
      </State>
    </States>
  )
}

const countries = [
  { code: 'US', name: 'United States' },
  { code: 'GB', name: 'United Kingdom' },
  { code: 'CA', name: 'Canada' },
]

const states = [
  { code: 'CA', name: 'California' },
  { code: 'NY', name: 'New York' },
]
