/*
 * Lists the known phone formats in a sheet, marks the current one and passes on the choice.
 */
import { PickSheet } from '#kit/pick/PickSheet.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { type PhoneFormat, phoneFormats } from './phoneFormats.ts'
import { controlTexts } from './texts/index.ts'

interface Props {
  current: PhoneFormat
  /**
   * Called without a country when the sheet reports no choice, so the receiver must check for
   * undefined.
   */
  onPick: (country?: PhoneFormat) => void
}

/**
 * The country code serves as row key and as mark of the selection.
 */
export function CountryPicker({ current, onPick }: Props) {
  const t = useTexts(controlTexts)
  return (
    <PickSheet<PhoneFormat>
      title={t.selectCountry}
      items={phoneFormats}
      keyOf={({ code }) => code}
      isSelected={({ code }) => code === current.code}
      row={({ flag, name, code, example }) => ({ title: name, sub: `${code} • ${t.example(example)}`, lead: flag })}
      onPick={(picked) => onPick(picked?.item)}
    />
  )
}
