import { useEffect, useEffectEvent } from 'react'
import { SelectField } from './select-field.tsx'

interface State {
  readonly code?: string | null
  readonly name?: string | null
}

interface Props<S extends State> {
  /** What the country calls its states, such as "Province". */
  label: string
  states: readonly S[]
  selectedCode?: string | null
  onChange(state: S): void
}

/**
 * The states of a country. While none is selected it shows the first, and says so: whoever keeps the selection has what
 * the customer sees. A selected one that isn't among them leaves the menu empty, for the customer to choose.
 */
export function StateDropdown<S extends State>({ label, states, selectedCode, onChange }: Props<S>) {
  const named = states.filter(({ name }) => name)
  const shown = selectedCode ? named.find(({ code }) => code === selectedCode) : named[0]
  const report = useEffectEvent(onChange)
  useEffect(() => {
    if (!selectedCode && shown) report(shown)
  }, [selectedCode, shown])
  return (
    <SelectField
      label={label}
      name="state"
      autoComplete="address-level1"
      choices={named.map(({ code, name }) => [code ?? '', name!] as const)}
      value={shown?.code ?? ''}
      onChange={(value) => onChange(named.find(({ code }) => code === value)!)}
      validate={(value) => (value ? null : 'Please select a state')}
    >
      <span>{shown?.name}</span>
    </SelectField>
  )
}
