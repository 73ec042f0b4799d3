/*
 * Gives a component the words for one purchase. The exact category "Beer" gets the beer wording
 * and any other value the configured foreign liquor one, while the day comes as text both with and
 * without its year.
 */
import type { IsoDay } from '#core/time/businessDay.ts'
import { saleCardTexts } from '#kit/sales/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { formatDayMonth, formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'

/** How a purchase is called: its kind of goods and its day. */
export function usePurchaseWords({ category, day }: { category: string; day: IsoDay }) {
  const { configText } = useApp().get(Bhasha)
  const { beerGoods } = useTexts(saleCardTexts)
  const dates = useTexts(dateTexts)
  return {
    category: category === 'Beer' ? beerGoods : configText('purchase.foreign_liquor'),
    date: formatDayMonthYear(dates, day),
    dayMonth: formatDayMonth(dates, day),
  }
}
