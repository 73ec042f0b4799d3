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

/**
 * What a field for a number keeps. Of "919876543210", filled in by the phone or typed key by key, the first ten digits are a
 * stranger's: two more may follow a 91, and then the last ten are meant.
 */
export function typedIndianMobile(text: string): string {
  const digits = text.replace(/\D/g, '')
  return normalizeIndianMobile(digits) ?? digits.slice(0, digits.startsWith('91') ? 12 : 10)
}
