/** The ten digits of an Indian mobile number, however it is written: "+91 98765 43210", "09876543210". */
export function normalizeIndianMobile(text: string | undefined): string | undefined {
  let digits = (text ?? '').replace(/\D/g, '')
  if (digits.length === 12 && digits.startsWith('91')) digits = digits.slice(2)
  if (digits.length === 11 && digits.startsWith('0')) digits = digits.slice(1)
  return /^[6-9]\d{9}$/.test(digits) ? digits : undefined
}
