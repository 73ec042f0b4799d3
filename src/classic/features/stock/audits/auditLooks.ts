/*
 * Keeps the looks and wording that the audit screens share: icon and colour per type, signed
 * amounts, the colour of a difference and the date to show.
 */
import { formatWholeSignedRupees } from '#core/money/amountText.ts'
import type { AuditSession, AuditType } from '#data/stock/audits/AuditSession.ts'
import { wholeRupees } from '#data/stock/audits/auditFigures.ts'
import { DocumentIcon, MoneyIcon, StockIcon } from '#kit/icons.ts'

/**
 * "satisfies" makes the compiler demand an entry for each AuditType, while "as const" keeps the
 * labels literal so that they can index the texts.
 */
export const auditTypes = {
  cash: { label: 'cashAudit', tone: 'var(--green-live)', Icon: MoneyIcon },
  inventory: { label: 'inventoryAudit', tone: 'var(--blue-live)', Icon: StockIcon },
  combined: { label: 'combinedAudit', tone: 'var(--violet-live)', Icon: DocumentIcon },
} as const satisfies Record<AuditType, object>

/** "+₹0", "-₹150" */
export const signedRupees = (rupees: number): string => {
  // Rounding comes first, so -0.5 turns into 0 and gets a plus, not a minus before a zero.
  const text = formatWholeSignedRupees(wholeRupees(rupees))
  return text.startsWith('-') ? text : `+${text}`
}

/**
 * Missing is red, too much is orange, and green is left for what rounds to 0, such as 0.99.
 */
export function varianceTone(variance: number): string {
  const shown = wholeRupees(variance)
  return shown < 0 ? 'var(--red-deep)' : shown > 0 ? 'var(--orange-deep)' : 'var(--green-deep)'
}

/**
 * A session that hasn't been started has no startedAt, so its planned time is shown.
 */
export const beganAt = ({ startedAt, scheduledAt }: AuditSession): Date => startedAt ?? scheduledAt
