/** A sale with such a row isn't booked before somebody has looked at it. */
const MUST_BE_CONFIRMED = [
  'amount cell appears back-filled',
  'math_disagree',
  'close_misread_suspected',
  'cannot apply',
  'sale qty unclear',
  'stock discrepancy',
  'exceeds available stock',
  'alias_conflict_row_',
]

/** A warning as it is shown and compared: the server writes some with a sign before them. */
export const warningKey = (warning: string): string => warning.replaceAll('⚠️ ', '').trim()

export function isConfirmable(warning: string): boolean {
  const text = warningKey(warning).toLowerCase()
  return MUST_BE_CONFIRMED.some((phrase) => text.includes(phrase))
}
