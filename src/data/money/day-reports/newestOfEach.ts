import type { DeclReceipt } from './DeclReceipt.ts'

/** Each person's last version that still counts, in the order in which they have reported. */
export function newestOfEach(receipts: readonly DeclReceipt[]): readonly DeclReceipt[] {
  const newest = new Map<string, DeclReceipt>()
  for (const receipt of receipts) {
    const known = newest.get(receipt.actorId)
    if (!receipt.superseded && (!known || receipt.version > known.version)) newest.set(receipt.actorId, receipt)
  }
  return [...newest.values()]
}
