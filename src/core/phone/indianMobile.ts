/** The ten digits of an Indian number, mobile or landline with its area, however it is written: "+91 98765 43210". */
export function tenIndianDigits(text: string): string | undefined {
  let digits = text.replace(/[^0-9]/g, '')
  if (digits.length === 12 && digits.startsWith('91')) digits = digits.slice(2)
  if (digits.length === 11 && digits.startsWith('0')) digits = digits.slice(1)
  return digits.length === 10 ? digits : undefined
}

/** The ten digits of an Indian mobile number. */
export function normalizeIndianMobile(text: string | undefined): string | undefined {
  const digits = tenIndianDigits(text ?? '')
  return digits && /^[6-9]/.test(digits) ? digits : undefined
}

/** What a field for a number keeps. Phones fill in "+91 98765 43210", whose first ten digits belong to a stranger. */
export function typedIndianMobile(text: string): string {
  const digits = text.replace(/\D/g, '')
  return digits.length > 10 ? (normalizeIndianMobile(digits) ?? digits.slice(0, 10)) : digits
}
