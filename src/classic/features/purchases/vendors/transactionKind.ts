import type { VendorTransaction } from '#data/money/suppliers/VendorTransaction.ts'

interface Kind {
  readonly isPurchase: boolean
  readonly label: string
  /** Where the entry names no supplier. */
  readonly title: string
  /** Where it has none of its own. */
  readonly status: string
}

const PURCHASE: Kind = { isPurchase: true, label: 'Purchase', title: 'Stock Purchase', status: 'APPROVED' }
const PAYMENT: Kind = { isPurchase: false, label: 'Payment', title: 'Payment', status: 'COMPLETED' }

export const kindOf = ({ type }: VendorTransaction): Kind => (type === 'purchase' ? PURCHASE : PAYMENT)

export function creatorOf({ createdByName: name, createdByRole: role, createdBy }: VendorTransaction): string {
  if (name && role) return `${name} (${role})`
  return name || role || createdBy || 'User'
}

/** Only purchases are taxed, 2 % unless the server says otherwise; a payment has this only from the server. */
export function taxOf(entry: VendorTransaction): number | undefined {
  if (entry.taxAmount !== undefined || !kindOf(entry).isPurchase) return entry.taxAmount
  return (entry.subtotal ?? entry.amount) * 0.02
}
