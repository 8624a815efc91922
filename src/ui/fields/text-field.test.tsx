import { fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { AmountField } from './amount-field.tsx'
import { Form } from './form.tsx'
import { type OccludedAreas, OccludedAreasContext } from './occluded-areas.ts'
import { StateDropdown } from './state-dropdown.tsx'
import { TextField } from './text-field.tsx'

test('a text that arrives late fills the field, unless the customer has typed', async () => {
  const { rerender } = render(<TextField label="Name" />)
  const field = screen.getByLabelText<HTMLInputElement>('Name')
  rerender(<TextField label="Name" initialText="Maya" />)
  expect(field.value).toBe('Maya')

  await userEvent.type(field, ' Lee')
  rerender(<TextField label="Name" initialText="Somebody Else" />)
  expect(field.value).toBe('Maya Lee')
})

test.each([
  ['1e3', '$2', '2'],
  ['0,50', '$20.50', '20.50'],
])('an amount that a keyboard has composed as %s is %s', (composed, shown, told) => {
  const onChange = vi.fn()
  render(<AmountField label="Amount" initialText="2" onChange={onChange} />)
  const field = screen.getByLabelText<HTMLInputElement>('Amount')
  fireEvent.compositionStart(field)
  fireEvent.input(field, { target: { value: `$2${composed}` }, isComposing: true })
  fireEvent.compositionEnd(field)
  expect([field.value, onChange.mock.lastCall]).toEqual([shown, [told]])
})

test('a field that is refused after its form was sent comes into sight, and none moves while the customer types', async () => {
  const scrolled: (string | undefined)[] = []
  Element.prototype.scrollIntoView = function () {
    scrolled.push(this.querySelector('input')?.name)
  }
  const screenWith = (errorText?: string) => (
    <Form onSubmit={() => {}}>
      <TextField label="Name" name="name" errorText={errorText} />
      <button type="submit">Save</button>
    </Form>
  )
  const { rerender } = render(screenWith('Too short'))
  rerender(screenWith())
  await userEvent.click(screen.getByText('Save'))
  rerender(screenWith('Taken'))
  expect(scrolled).toEqual(['name'])

  await userEvent.click(screen.getByText('Save'))
  await userEvent.type(screen.getByLabelText('Name'), 'M')
  rerender(screenWith('Too short'))
  expect(scrolled).toEqual(['name'])
})

test('the state that the menu shows is the one that is kept', () => {
  const onChange = vi.fn()
  const california = { code: 'CA', name: 'California' }
  const states = [{ code: 'XX', name: null }, california]
  const { rerender } = render(<StateDropdown label="State" states={states} onChange={onChange} />)
  expect(onChange).toHaveBeenCalledWith(california)

  // One that the country doesn't have is nobody's choice.
  rerender(<StateDropdown label="State" states={states} selectedCode="ON" onChange={onChange} />)
  expect(screen.getByLabelText<HTMLSelectElement>('State').value).toBe('')
})

test('a secret field stays covered wherever it moves, and others are never covered', () => {
  vi.useFakeTimers()
  const cover = vi.fn<OccludedAreas['cover']>()
  render(
    <OccludedAreasContext value={{ cover }}>
      <TextField label="Name" />
      <TextField label="Secret" isSecret />
    </OccludedAreasContext>,
  )
  let top = 100
  screen.getByLabelText('Secret').getBoundingClientRect = () => new DOMRect(16, top, 328, 56)
  vi.advanceTimersByTime(200)
  top = 40
  window.dispatchEvent(new Event('scroll'))
  expect(cover.mock.calls).toEqual([
    [{ left: 16, top: 100, right: 344, bottom: 156 }],
    [{ left: 16, top: 40, right: 344, bottom: 96 }],
  ])
})
