import { asNumber } from '../json/convert.ts'

/** "1234567" → "12,34,567" */
export const groupIndian = (digits: string): string => digits.replace(/\B(?=(?:\d\d)*\d{3}$)/g, ',')

/** Halves go away from zero, as people round: -0.025 is -3 paise. */
export const toPaise = (rupees: number): number => Math.sign(rupees) * Math.round(Math.abs(rupees) * 100) + 0

/** To the paisa: 0.1 and 0.2 are 0.3. */
export const sumRupees = (amounts: readonly number[]): number =>
  amounts.reduce((paise, rupees) => paise + toPaise(rupees), 0) / 100

/** For amounts that must be whole paise: nothing when the value is no number or holds a fraction of a paisa. */
export function exactPaise(value: unknown): number | undefined {
  if (typeof value !== 'number' || !(Math.abs(value * 100) <= 1e15)) return undefined
  const paise = toPaise(value)
  return Math.abs(value * 100 - paise) < 0.000_001 ? paise : undefined
}

export interface RupeeLook {
  /** always: 5.00 · whenNeeded: 5 and 5.50 · upToTwo: 5.5 · cut and rounded: whole rupees */
  readonly paise?: 'always' | 'whenNeeded' | 'upToTwo' | 'cut' | 'rounded'
  readonly minus?: '₹-' | '-₹' | '−₹' | 'none'
  readonly grouped?: boolean
  readonly sign?: '₹' | '₹ ' | ''
}

export function formatRupees(rupees: number, look: RupeeLook = {}): string {
  const { paise = 'always', minus = '₹-', grouped = true, sign = '₹' } = look
  if (!Number.isFinite(rupees)) return '—'
  const hundredths = paise === 'rounded' ? Math.round(Math.abs(rupees)) * 100 : Math.abs(toPaise(rupees))
  // Cutting comes after rounding to paise: a sum of 299.99999999999994 is 300 rupees.
  const whole = String(Math.floor(hundredths / 100))
  const amount = (grouped ? groupIndian(whole) : whole) + fraction(hundredths % 100, paise)
  if (rupees >= 0 || minus === 'none' || !/[1-9]/.test(amount)) return sign + amount
  return minus === '₹-' ? `${sign}-${amount}` : minus.charAt(0) + sign + amount
}

/** "₹1,234.50" and "₹999": where an amount is typed, confirmed or compared, and half a rupee would be missed. */
export const formatExactRupees = (rupees: number): string => formatRupees(rupees, { paise: 'whenNeeded' })

/** "1234.50" and "999": for a field, as somebody types it. */
export const rupeesToType = (rupees: number): string =>
  formatRupees(rupees, { paise: 'whenNeeded', sign: '', grouped: false })

/** "₹1,235": where amounts are looked at, and nobody reckons with them. */
export const formatWholeRupees = (rupees: number): string => formatRupees(rupees, { paise: 'rounded' })

function fraction(paise: number, look: RupeeLook['paise']): string {
  const digits = `.${String(paise).padStart(2, '0')}`
  if (look === 'always') return digits
  if (look === 'cut' || look === 'rounded' || paise === 0) return ''
  return look === 'upToTwo' ? digits.replace(/0$/, '') : digits
}

/** For values of any kind: nothing for what is no amount. "-₹50.00" */
export function formatAmountOrNull(value: unknown): string | undefined {
  const rupees = asNumber(value)
  return rupees === undefined ? undefined : formatRupees(rupees, { minus: '-₹' })
}
