/*
 * Turns a recorded purchase into what the older pages say of it, and answers what they may offer
 * for it. `creatorText` builds on `enteredBy`, and `hasReceipt` on `photosOf`, so a change to
 * either of those reaches both places.
 */
import { may } from '#core/access/permissions.ts'
import type { RoleText } from '#core/access/roles.ts'
import { formatRupees } from '#core/money/rupees.ts'
import type { VendorTransaction } from '#data/money/suppliers/VendorTransaction.ts'
import type { StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { kitTexts } from '../texts/index.ts'

/**
 * Both must hold: once a purchase is no longer pending, no role can approve it.
 */
export const canApprove = ({ status }: StockPurchase, role: RoleText): boolean =>
  status === 'pending' && may(role, 'approveStockPurchases')

/** "₹1,234.50" */
export const cardAmount = ({ totalAmount }: StockPurchase): string => formatRupees(totalAmount)

/** On the cards. */
export const creatorText = (bhasha: Bhasha, purchase: StockPurchase): string =>
  purchase.createdByName ? enteredBy(bhasha, purchase) : bhasha.of(kitTexts).createdBy(enteredBy(bhasha, purchase))

type Entered = Partial<Pick<VendorTransaction, 'createdByName' | 'createdByRole' | 'createdBy'>>

/** In the audit trail. */
export function enteredBy(bhasha: Bhasha, { createdByName: name, createdByRole = '', createdBy }: Entered): string {
  // Stays an empty string without a role, which adds no brackets below.
  const role = createdByRole && roleLabel(bhasha, createdByRole)
  // "Asha" with a role labelled "Manager" gives "Asha (Manager)". Without a name it is the role,
  // then `createdBy`, then the general word; `||` passes over empty strings too.
  return name ? name + (role && ` (${role})`) : role || createdBy || bhasha.of(kitTexts).user
}

/** The photos of its bill, each once. */
export const photosOf = ({ receiptImageUrl = '', receiptImages }: StockPurchase): readonly string[] => [
  ...new Set([receiptImageUrl, ...receiptImages].filter((url) => url.trim() !== '')),
]

export const hasReceipt = (purchase: StockPurchase): boolean =>
  Boolean(purchase.receiptNumber || photosOf(purchase).length > 0)
