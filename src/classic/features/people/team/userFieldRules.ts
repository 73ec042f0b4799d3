import { phoneFormats } from '#classic/kit/controls/phoneFormats.ts'

export const MOST_CERTIFICATE_BYTES = 5_242_880

const LEAST_NAME = 2
/** Signs of a whole number, its "+" counted; others have at least the last one. */
const LENGTHS: readonly (readonly [code: string, length: number])[] = [
  ['+91', 13],
  ['+1', 12],
  ['+44', 13],
  ['+86', 14],
]
const LEAST_PHONE = 12

export const isWholeName = (text: string): boolean => text.length >= LEAST_NAME
export const nameProblem = (text: string): string | undefined =>
  text && !isWholeName(text) ? '✗ At least 2 characters required' : undefined

export function phoneProblem(full: string): string | undefined {
  if (!full) return 'Phone number is required'
  if (!full.startsWith('+')) return 'Phone number must start with country code (e.g., +91)'
  const number = full.replace(/[^\d+]/g, '')
  if (number.length < LEAST_PHONE) return 'Phone number is too short'
  const [, length = number.length] = LENGTHS.find(([code]) => number.startsWith(code)) ?? []
  return number.length === length ? undefined : 'Invalid phone number format'
}

/**
 * A stored number as the phone field will report it. "" for one that it can't show: it would turn a number from Dubai
 * into an Indian one, and whoever has it could never sign in again.
 */
export function shownPhone(stored: string | undefined): string {
  const number = stored?.replace(/[^\d+]/g, '') ?? ''
  if (/^\d{10}$/.test(number)) return `+91${number}`
  const format = phoneFormats.find(({ code }) => number.startsWith(code))
  return format && number.length === format.code.length + format.maxDigits ? number : ''
}

/** Nobody sees or types it: people sign in with their number. Undefined until there is one. */
export function usernameFor(full: string, now: Date): string | undefined {
  const digits = full.replace(/\D/g, '')
  return digits.length >= 10 ? `user${digits}_${now.getTime() % 100_000}` : undefined
}

const megabytes = (bytes: number) => (bytes / 1_048_576).toFixed(2)

export function sizeText(bytes: number): string {
  if (bytes < 1024) return `${bytes} B`
  return bytes < 1_048_576 ? `${(bytes / 1024).toFixed(2)} KB` : `${megabytes(bytes)} MB`
}

export const tooLargeText = (bytes: number, what: 'Selected file' | 'Selected'): string =>
  `File size exceeds 5MB limit. ${what}: ${megabytes(bytes)}MB`

/** "15000.0" */
export const salaryText = (salary: number | undefined): string =>
  Number.isInteger(salary) ? `${salary}.0` : String(salary ?? '')
