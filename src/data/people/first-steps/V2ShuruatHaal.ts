/** What a business needs before its first evening's sale, in the order in which it is shown. */
export const shuruatKaam = ['stock', 'team', 'bank', 'bikri'] as const
export type V2ShuruatKaam = (typeof shuruatKaam)[number]

/** Done, with the desk for checking, still to do, or not known. */
export type V2KaamHaal = 'hua' | 'parkhiKePaas' | 'baaki' | 'anjaan'

export interface V2KaamPankti {
  readonly haal: V2KaamHaal
  /** The shop where it is still to do. */
  readonly shopId?: string
  readonly shopNaam?: string
}

export type V2ShuruatHaal = Readonly<Record<V2ShuruatKaam, V2KaamPankti>> & {
  /** Two shops or more were asked about. */
  readonly multiShop: boolean
}

/** A question that failed never wipes out what was known. */
export function mergeShuruatHaal(old: V2ShuruatHaal | undefined, now: V2ShuruatHaal): V2ShuruatHaal {
  if (!old) return now
  const line = (kaam: V2ShuruatKaam) => (now[kaam].haal === 'anjaan' ? old : now)[kaam]
  return {
    stock: line('stock'),
    team: line('team'),
    bank: line('bank'),
    bikri: line('bikri'),
    multiShop: now.multiShop,
  }
}
