import type { AskedFigures } from '#data/stock/stock-changes/StockFigureRequests.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { brandTexts } from '../texts/index.ts'

/** What is said of new stock figures; of those that nobody knows about, or that never left, the page itself does. */
export function updateNews(
  t: TextsOf<typeof brandTexts>,
  { sent, refused, notSent, unknown }: AskedFigures,
): { text: string; isGood: boolean } {
  const failed = refused + notSent
  if (sent > 0) {
    return {
      isGood: true,
      text: [t.requestsSent(sent), failed > 0 && t.failedCount(failed)].filter(Boolean).join(', '),
    }
  }
  if (refused > 0) return { isGood: false, text: t.updatesFailed(refused) }
  const isNone = notSent + unknown === 0
  return { isGood: false, text: isNone ? t.hiddenBySearch : '' }
}
