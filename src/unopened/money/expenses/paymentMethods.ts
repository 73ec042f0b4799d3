/** How an expense is paid, as the older pages offer it. */
export const METHODS = [
  { value: 'cash', label: 'Cash' },
  { value: 'upi', label: 'UPI' },
  { value: 'bank_transfer', label: 'Bank' },
  { value: 'card', label: 'Card' },
] as const

export const methodLabel = (method: string): string => METHODS.find(({ value }) => value === method)?.label ?? method
