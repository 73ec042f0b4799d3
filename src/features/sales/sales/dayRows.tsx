/*
 * Turns what DayWork knows about a shop into rows for the chat timeline: at most one stock card
 * for the head, and day cards with their sale sheets for the place between the messages. Both
 * functions only read the work they are given, and without a shop they return no rows.
 */
import { momentOf } from '#data/sales/periods/recentDays.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import type { V2SuchiTukda } from '#kit/chat/timeline/TimelineRow.ts'
import { CardSkeleton } from '#kit/layout/Skeleton.tsx'
import { V2DinJodCard } from '#kit/sales/V2DinJodCard.tsx'
import { V2ParchaCard } from '#kit/sales/V2ParchaCard.tsx'
import type { DayWork } from './DayWork.ts'
import { StockQuestion, StockSetUp, StockUnderReview } from './StockCards.tsx'

/** Above all messages: how far the shop's stock is. */
export function stockRows({ shopId, stock, loading }: DayWork, group: OpenGroup): readonly V2SuchiTukda[] {
  if (!shopId) return []
  // The placeholder stands only while loading; once that is over without a stock, the head stays
  // empty.
  if (!stock) return loading ? [{ key: 'chal', child: <CardSkeleton height={110} /> }] : []
  // Case and outer spaces don't count, so ' Applied ' is taken as applied. A status that isn't
  // listed draws no card.
  switch (stock.status.trim().toLowerCase()) {
    case 'none':
      return [{ key: 'stock-b1', child: <StockQuestion group={group} /> }]
    case 'submitted':
      return [{ key: 'stock-parkhi', child: <StockUnderReview /> }]
    case 'applied':
      return [{ key: 'stock-laga', child: <StockSetUp stock={stock} /> }]
    default:
      return []
  }
}

/** Each day at its beginning, each sheet at its hour. */
export function dayRows({ shopId, days, separate }: DayWork, group: OpenGroup): readonly V2SuchiTukda[] {
  if (!shopId) return []
  const { SheetRows } = group
  const sheet = (key: string, record: DailySalesRecord): V2SuchiTukda => ({
    key,
    samay: momentOf(record),
    child: <V2ParchaCard record={record}>{SheetRows && <SheetRows record={record} group={group} />}</V2ParchaCard>,
  })
  // A time without a zone is read as local, so the day's card stands at local midnight; the bare
  // date would be read as UTC. toReversed makes a copy, so the day's own list keeps its order.
  const rows = days.flatMap((hisaab) => [
    { key: `din-${hisaab.day}`, samay: new Date(`${hisaab.day}T00:00:00`), child: <V2DinJodCard hisaab={hisaab} /> },
    ...hisaab.records.toReversed().map((record) => sheet(`parcha-${nameOf(record)}`, record)),
  ])
  // The days may bring it later: under another key it would jump away from whoever reads it.
  return separate ? [...rows, sheet(`parcha-${separate.id}`, separate)] : rows
}

const nameOf = ({ id, recordDate, totalSales }: DailySalesRecord) => id || `${recordDate}-${totalSales}`
