import { formatSignedRupees } from '#core/money/amountText.ts'

/** What came in one way. "—" for nothing, where of some sales nobody has said how they were paid. */
export const paidText = (rupees: number, unsaid: number): string =>
  rupees === 0 && unsaid > 0 ? '—' : formatSignedRupees(rupees)
