import { phoneFormats } from '#classic/kit/controls/phoneFormats.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { peopleTexts } from '../texts/index.ts'

type PeopleTexts = TextsOf<typeof peopleTexts>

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
export const nameProblem = (t: PeopleTexts, text: string): string | undefined =>
  text && !isWholeName(text) ? t.nameTooShort : undefined

export function phoneProblem(t: PeopleTexts, full: string): string | undefined {
  if (!full) return t.phoneNeeded
  if (!full.startsWith('+')) return t.phoneNeedsCountry
  const number = full.replace(/[^\d+]/g, '')
  if (number.length < LEAST_PHONE) return t.phoneIncomplete
  const [, length = number.length] = LENGTHS.find(([code]) => number.startsWith(code)) ?? []
  return number.length === length ? undefined : t.phoneWrong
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

export const megabytes = (bytes: number) => (bytes / 1_048_576).toFixed(2)

/** "15000.0" */
export const salaryText = (salary: number | undefined): string =>
  Number.isInteger(salary) ? `${salary}.0` : String(salary ?? '')
