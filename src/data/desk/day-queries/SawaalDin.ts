import type { JsonFields } from '#core/json/JsonFields.ts'

/** A day of a shop, as the list of days knows it. */
export type SawaalDin = Readonly<ReturnType<typeof readSawaalDin>>

export const readSawaalDin = (day: JsonFields) => ({
  shopId: day.anyText('shop_id') ?? '',
  shopName: day.anyText('shop_name') ?? '',
  /** As the server writes it; it may be no date. */
  date: day.anyText('date') ?? '',
  asked: day.anyWhole('asked') ?? 0,
  answered: day.anyWhole('answered') ?? 0,
  closed: day.isTrue('closed'),
})

/** How many questions of a listed day have no answer, whatever its counts say. */
export const openCount = ({ asked, answered }: SawaalDin): number => Math.max(0, Math.min(asked, asked - answered))

/** Whether somebody still has to answer. */
export const needsAnswer = (day: SawaalDin): boolean => !day.closed && openCount(day) > 0
