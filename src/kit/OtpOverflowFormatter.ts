import { plainDigits } from './controls/typedText.ts'

const LENGTH = 6

const WHOLE_CODE = /(?<!\d)\d{6}(?!\d)/

/**
 * What a code field keeps of a change: at most six digits. A key too many changes nothing. In what is pasted or filled in
 * at once the code is found, also when its message goes on "valid for 10 minutes"; else the last six digits count.
 */
export function OtpOverflowFormatter(before: string, typed: string): string {
  const after = plainDigits(typed)
  const digits = after.replace(/\D/g, '')
  if (digits.length <= LENGTH) return digits
  if (after.length <= before.length + 1) return digits.slice(0, LENGTH)
  return WHOLE_CODE.exec(after)?.[0] ?? digits.slice(-LENGTH)
}
