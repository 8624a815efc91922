import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { usePage } from '#core/navigation/index.ts'
import type { PhoneInputValue } from '#data/customer/phone-entry.ts'
import { dialCodes, smsCountries } from '#data/dial-codes.ts'
import type { GenericCountry } from '#data/models/countries.ts'
import type { PhoneNumber } from '#data/models/phones.ts'
import { countryOfPhone, readPhoneNumber } from '#data/phone-numbers.ts'
import { openFullScreenDialog } from '#ui/dialogs/index.ts'
import { CountryPicker } from './country-picker.tsx'
import type { FrameProps } from './field-frame.tsx'
import { Flag } from './flag.tsx'
import style from './phone-number-input.module.css'
import { phoneFormat } from './phone-numbers.ts'
import { TextField } from './text-field.tsx'
import { digitsOf } from './text-format.ts'
import type { FieldHandle } from './use-text.ts'

export interface PhoneInputProps extends Pick<FrameProps, 'look'> {
  /** Numbers for SMS come from a few countries only. */
  mode?: 'phone' | 'sms'
  /** Those to choose from. Until they are known, all. */
  countries?: readonly GenericCountry[]
  /** The customer's phone, null for a customer without one, and nothing while that isn't known: typing can start. */
  phone: PhoneNumber | null | undefined
  /** Where a customer without a phone probably is. */
  homeCountry?: string
  errorText?: string | null
  /** An empty field is as good as a valid number. */
  isOptional?: boolean
  /** Stands below the field while nothing is wrong with it. */
  help?: string
  /** Hears the value as soon as it is known, and every change of it. */
  onChange?(value: PhoneInputValue): void
}

const unitedStates = dialCodes.find(({ code }) => code === 'US')!

/** Takes a phone number, written as its country writes it, and lets the customer pick the country. */
export function PhoneNumberInput({
  mode = 'phone',
  countries = dialCodes,
  phone,
  homeCountry,
  errorText,
  isOptional = false,
  look,
  help,
  onChange,
}: PhoneInputProps) {
  const page = usePage()
  const field = useRef<FieldHandle>(null)
  const [country, setCountry] = useState(unitedStates)
  // The newest, also for what happens before the next drawing.
  const current = useRef(country)
  const isTouched = useRef(false)
  const wasLeft = useRef(false)
  const offered = mode === 'sms' ? countries.filter(({ code }) => smsCountries.includes(code)) : countries

  const read = (text: string): PhoneInputValue => {
    const { code, dialCode } = current.current
    const isAllowed = mode === 'phone' || smsCountries.includes(code)
    const number = readPhoneNumber(text, current.current)
    const isValid = isAllowed && (!!number || (isOptional && !digitsOf(text)))
    const error = !isAllowed ? 'invalidCountryCode' : !isValid && wasLeft.current ? 'invalidPhoneNumber' : undefined
    return { number: number ?? digitsOf(text), countryCode: code, dialCode, isValid, error }
  }
  const report = () => onChange?.(read(field.current!.text))
  const show = (next: GenericCountry, text: string) => {
    current.current = next
    setCountry(next)
    field.current!.setText(readPhoneNumber(text, next) ?? digitsOf(text))
    report()
  }

  const start = useEffectEvent(() => {
    if (isTouched.current || phone === undefined) return
    const number = phone?.number ?? ''
    const home = number
      ? countryOfPhone(`+${digitsOf(phone?.countryCode ?? '1')}${number}`, [unitedStates, ...countries, ...dialCodes])
      : offered.find(({ code }) => code === homeCountry)
    // What is wrong with a number that is known already is said at once: its field needn't ever be touched.
    wasLeft.current = !!number && !readPhoneNumber(number, home ?? unitedStates)
    if (wasLeft.current) field.current!.complain()
    show(home ?? unitedStates, number)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: both may come late, and start the field anew
  useEffect(start, [phone, homeCountry])

  const take = (text: string) => {
    isTouched.current = true
    // A number from an address book or another app brings its country along.
    const abroad = text.startsWith('+') ? countryOfPhone(text, offered) : undefined
    if (abroad && readPhoneNumber(text, abroad)) show(abroad, text)
    else report()
  }
  const pick = async () => {
    const chosen = await openFullScreenDialog<GenericCountry>(
      page,
      (close) => <CountryPicker countries={offered} onClose={close} />,
      { label: 'Countries' },
    )
    if (!chosen) return
    isTouched.current = true
    show(chosen, field.current!.text)
  }

  return (
    <TextField
      ref={field}
      label="Phone"
      look={look}
      format={(edit, textBefore) => phoneFormat(current.current)(edit, textBefore)}
      validate={(text) => (read(text).isValid ? null : 'Invalid Phone Number')}
      errorText={errorText}
      help={help}
      onChange={take}
      onLeave={() => {
        if (!isTouched.current || wasLeft.current) return
        wasLeft.current = true
        report()
      }}
      input={{ type: 'tel', autoComplete: 'tel-national' }}
      start={
        <button
          type="button"
          className={style.country}
          aria-label={`Country: ${country.name} +${country.dialCode}`}
          onClick={pick}
        >
          <Flag country={country.code} />+{country.dialCode}
        </button>
      }
    />
  )
}
