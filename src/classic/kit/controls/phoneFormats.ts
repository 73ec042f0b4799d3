export interface PhoneFormat {
  readonly code: string
  readonly name: string
  readonly flag: string
  /** "X" stands for a digit, everything else for itself. */
  readonly pattern: string
  readonly maxDigits: number
  readonly example: string
}

/** The order of the picker; where several codes fit a number, the first counts. */
export const phoneFormats = [
  { code: '+91', name: 'India', flag: '🇮🇳', pattern: 'XXXXX XXXXX', maxDigits: 10, example: '98765 43210' },
  { code: '+1', name: 'USA/Canada', flag: '🇺🇸', pattern: '(XXX) XXX-XXXX', maxDigits: 10, example: '(555) 123-4567' },
  { code: '+44', name: 'UK', flag: '🇬🇧', pattern: 'XXXX XXXXXX', maxDigits: 10, example: '7700 900123' },
  { code: '+86', name: 'China', flag: '🇨🇳', pattern: 'XXX XXXX XXXX', maxDigits: 11, example: '138 0013 8000' },
] as const satisfies readonly PhoneFormat[]

/** The digits that a typed or pasted text means in this country: a longer one loses its zeros and code in front. */
export function nationalDigits(text: string, { code, maxDigits }: PhoneFormat): string {
  const shorten = (digits: string, front: RegExp) => (digits.length > maxDigits ? digits.replace(front, '') : digits)
  const national = shorten(shorten(text.replace(/\D/g, ''), /^0+/), new RegExp(`^${code.slice(1)}`))
  return shorten(national, /^0+/).slice(0, maxDigits)
}

/** As far as the digits reach: no separator follows the last one. */
export function formatPhone(digits: string, { pattern }: PhoneFormat): string {
  let text = ''
  let next = 0
  for (const sign of pattern) {
    if (next >= digits.length) break
    text += sign === 'X' ? digits[next++] : sign
  }
  return text
}
