/*
 * A phone field whose caller holds the full number, while the user edits only the national digits
 * beside a button for the country. Each render splits the value into country and digits, and each
 * edit joins them again for `onChange`. A complete number becomes the key of the availability
 * check, whose answer feeds the message and the sign. The country is also kept in state, since an
 * empty value can't tell it.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Field } from '#kit/controls/Field.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { useTexts } from '#l10n/useTexts.ts'
import ArrowDropDown from '~icons/ic/baseline-arrow-drop-down'
import { AvailabilityNote, AvailabilitySign } from './AvailabilityNote.tsx'
import { CountryPicker } from './CountryPicker.tsx'
import { formatPhone, nationalDigits, type PhoneFormat, phoneFormats } from './phoneFormats.ts'
import styles from './SmartPhoneInput.module.css'
import { controlTexts } from './texts/index.ts'
import { useAvailability } from './useAvailability.ts'

/**
 * `needsTransfer` goes before `available` in both message and sign. Of the `existing…` fields, the
 * message uses the name and the tenant.
 */
export interface ValidationResult {
  readonly available: boolean
  readonly message: string
  /** Said in place of “available”. */
  readonly instead?: string
  /** It belongs to somebody elsewhere, who can be brought here with a code. */
  readonly needsTransfer?: boolean | undefined
  readonly existingName?: string | undefined
  readonly existingRole?: string | undefined
  readonly existingTenant?: string | undefined
}

interface SmartPhoneInputProps {
  /** The full number such as "+919876543210", "" when empty. At the start it may lack its country code. */
  value: string
  onChange: (fullNumber: string) => void
  /** Is the number free? A throw is a lost line: it is said, and asked again later. */
  onCheckAvailability?: (fullNumber: string) => Promise<ValidationResult>
  /**
   * Counts only at the start, and only when the value itself shows no country; a later change has
   * no effect.
   */
  defaultCountryCode?: string
  label?: string
  hint?: string
  debounceMs?: number
  testId?: string
}

export const SmartPhoneInput = observer(function SmartPhoneInput({ value, onChange, ...props }: SmartPhoneInputProps) {
  const { onCheckAvailability, defaultCountryCode, debounceMs = 800 } = props
  const t = useTexts(controlTexts)
  const [chosen, setChosen] = useState(() => countryOf(value) ?? countryOf(defaultCountryCode) ?? phoneFormats[0])
  const [hasFocus, setFocus] = useState(false)
  // A code in the value wins over the chosen country, which counts while the number is empty or
  // lacks its code.
  const country = countryOf(value) ?? chosen
  // With the code "+91", "+919876543210" is cut to "9876543210" first; a value without the code
  // goes in whole.
  const digits = nationalDigits(value.startsWith(country.code) ? value.slice(country.code.length) : value, country)
  const isComplete = digits.length === country.maxDigits
  // Without digits this is '', not a bare country code, so an empty field is reported as empty.
  const full = digits && country.code + digits
  // Brings a value from outside into the full form: with "+91" as the country, "9876543210" is
  // reported as "+919876543210". The caller has to store what it is given, or value and full
  // number go on differing.
  useEffect(() => {
    if (value !== full) onChange(full)
  }, [value, full, onChange])

  // No key, and so nothing to ask about, until the digits reach the country's full length.
  const { answer, isChecking, askAgain } = useAvailability<ValidationResult>({
    key: isComplete ? full : undefined,
    check: onCheckAvailability && (() => onCheckAvailability(full)),
    whenFailed: { available: false, message: t.networkError },
    pauseMs: debounceMs,
  })

  const report = (typed: string, { code }: PhoneFormat) => onChange(typed && code + typed)
  const pickCountry = async () => {
    const picked = await showSheet<PhoneFormat>((close) => <CountryPicker current={country} onPick={close} />, {
      padding: '0',
    })
    // A sheet closed without a choice leaves country and number as they were.
    if (!picked) return
    // Needed for an empty number: '' is reported then, and the choice would be lost without the
    // state.
    setChosen(picked)
    // The digits already typed are kept as far as the new country's format takes them.
    report(nationalDigits(digits, picked), picked)
  }

  // A transfer is named before a plain refusal, with general words where the name or tenant is
  // missing or empty. The example stays while the field has focus and there is neither answer nor
  // check, even with some digits typed.
  const message = answer?.needsTransfer
    ? t.registeredElsewhere(answer.existingName || t.anotherUser, answer.existingTenant || t.anotherOrganization)
    : answer && !answer.available
      ? answer.message
      : isChecking
        ? t.checkingAvailability
        : answer
          ? (answer.instead ?? t.phoneAvailable)
          : hasFocus && t.example(`${country.code} ${country.example}`)
  return (
    <Field
      label={props.label ?? t.phoneNumberRequired}
      hint={props.hint ?? t.enterPhoneNumber}
      value={formatPhone(digits, country)}
      onChange={(text) => report(nationalDigits(text, country), country)}
      filter={(text) => formatPhone(nationalDigits(text, country), country)}
      keyboard="tel"
      maxLength={40}
      isGood={isComplete}
      testId={props.testId}
      onFocus={() => setFocus(true)}
      onBlur={() => {
        setFocus(false)
        askAgain()
      }}
      prefix={
        <Tap
          className={styles.country}
          aria-label={`${t.selectCountry}: ${country.name} ${country.code}`}
          onTap={pickCountry}
        >
          {country.flag} {country.code}
          <ArrowDropDown />
        </Tap>
      }
      trailing={
        isComplete && (
          <AvailabilitySign isChecking={isChecking} free={answer?.available} needsTransfer={answer?.needsTransfer} />
        )
      }
      message={message && <AvailabilityNote text={message} free={answer?.available} />}
    />
  )
})

/**
 * The first format in the list whose code begins the number wins, so the order matters if one code
 * begins another. A missing number is treated as ''. Declared below the component, which is fine
 * as it is called only on rendering.
 */
const countryOf = (number = ''): PhoneFormat | undefined => phoneFormats.find(({ code }) => number.startsWith(code))
