const LENGTH = 6

/**
 * What a code field keeps of a change: at most six digits. A key too many changes nothing; of what is pasted or filled
 * in at once, the last six count, so that the code is found in its message.
 */
export function OtpOverflowFormatter(before: string, after: string): string {
  const digits = after.replace(/\D/g, '')
  if (digits.length <= LENGTH) return digits
  return after.length <= before.length + 1 ? digits.slice(0, LENGTH) : digits.slice(-LENGTH)
}
