import type { AskedFigures } from '#classic/data/stock/stock/StockFigureRequests.ts'

const many = (count: number, word: string) => `${count} ${word}${count > 1 ? 's' : ''}`

/** What is said of new stock figures; of those that nobody knows about, or that never left, the page itself does. */
export function updateNews({ sent, refused, notSent, unknown }: AskedFigures): { text: string; isGood: boolean } {
  const failed = refused + notSent
  if (sent > 0) {
    return { isGood: true, text: `${many(sent, 'request')} sent for approval${failed > 0 ? `, ${failed} failed` : ''}` }
  }
  if (refused > 0) return { isGood: false, text: `${many(refused, 'update')} failed — check product IDs` }
  const isNone = notSent + unknown === 0
  return { isGood: false, text: isNone ? 'The search hides them. Clear it, then update.' : '' }
}
