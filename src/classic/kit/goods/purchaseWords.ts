import type { StockPurchase, StockPurchaseStatus } from '#classic/data/purchases/purchases/StockPurchase.ts'
import { may, type RoleText } from '#core/access/permissions.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { formatDate } from '#core/time/dateText.ts'
import { BlockIcon } from '#kit/icons.ts'
import { type StatusLook, statusLook } from '#kit/theme/statusLook.ts'

export const statusLabel: Readonly<Record<StockPurchaseStatus, string>> = {
  pending: 'Pending',
  received: 'Received',
  approved: 'Approved',
  rejected: 'Rejected',
  cancelled: 'Cancelled',
}

export function lookOf(status: StockPurchaseStatus): Pick<StatusLook, 'ink' | 'fill' | 'icon'> {
  if (status === 'cancelled') return { ink: 'var(--ink-soft)', fill: 'var(--container)', icon: BlockIcon }
  return statusLook('older', status === 'received' ? 'approved' : status)
}

export const canApprove = ({ status }: StockPurchase, role: RoleText): boolean =>
  status === 'pending' && may(role, 'approveStockPurchases')

/** "₹1234.50" */
export const cardAmount = ({ totalAmount }: StockPurchase): string => formatRupees(totalAmount, { grouped: false })

export const istDate = (time: Date): string => formatDate(time, 'dd MMM yyyy', 'india')

/** On the cards. */
export const creatorText = (purchase: StockPurchase): string =>
  purchase.createdByName ? creatorOf(purchase) : `Created by ${creatorOf(purchase)}`

/** In the audit trail. */
export const creatorOf = ({ createdByName: name, createdByRole: role }: StockPurchase): string =>
  name ? `${name} (${role})` : role || 'User'

export const hasReceipt = ({ receiptImageUrl, receiptNumber }: StockPurchase): boolean =>
  Boolean(receiptImageUrl || receiptNumber)
