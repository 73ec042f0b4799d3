/*
 * Builds a short list of words that describe a sale, in the app's current language. It reads the
 * texts from the container rather than through a hook, so it can be called outside a component.
 */
import type { App } from '#core/App.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { datesOf } from '#l10n/dates/dates.ts'
import { rangeName } from '#l10n/sizes/rangeName.ts'
import { sizeRangeTexts } from '#l10n/sizes/texts/index.ts'

interface Sale {
  readonly category: string
  /**
   * Without a size, or with an empty one, the list has two words instead of three, so the day is
   * best found as the last one.
   */
  readonly size?: string | undefined
  readonly day: IsoDay
}

/** What the photos are for: category, size and day. */
export function saleWords(app: App, { category, size, day }: Sale, dayPattern: string): string[] {
  const words = app.get(Bhasha)
  const { beer, whisky } = words.of(olderTexts)
  return [
    isBeer(category) ? beer : whisky,
    ...(size ? [rangeName(words.of(sizeRangeTexts), size)] : []),
    datesOf(app).date(day, dayPattern),
  ]
}
