import { formatExactRupees } from '#core/money/rupees.ts'
import { DAY_MS } from '#core/time/businessDay.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { kitTexts } from '../texts/index.ts'

interface PriceChange {
  /** Who has changed it; without a name nobody could be asked about it. */
  readonly by: string
  readonly at: Date | undefined
  /** In rupees; 0 when nobody knows it. */
  readonly before: number
  readonly price: number
}

/** "Price changed by Vikram yesterday · ₹420 → ₹450", for so many days. */
export function priceChangeNote(
  t: TextsOf<typeof kitTexts>,
  { by, at, before, price }: PriceChange,
  { now, days: mostDays }: { now: Date; days: number },
): string | undefined {
  const days = at && Math.trunc((now.getTime() - at.getTime()) / DAY_MS)
  if (days === undefined || days < 0 || days > mostDays || !by.trim()) return undefined
  const isOther = before > 0 && Math.abs(before - price) >= 0.5
  const change = isOther ? ` · ${formatExactRupees(before)} → ${formatExactRupees(price)}` : ''
  return t.priceChangedBy(by.trim(), days) + change
}
