import type { ApiClient } from '#core/server/ApiClient.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { dailySale, salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import { peeliBaaki } from './sheetRows.ts'

export interface SheetToCheck {
  readonly id: string
  /** How many of its rows wait for somebody to look at them. With none, only its approval tells what is wrong. */
  readonly rows: number
}

/** A sheet of this day that holds its sale up: one with yellow rows, else one that nobody has approved. */
export async function sheetToCheck(server: ApiClient, shopId: string, day: IsoDay): Promise<SheetToCheck | undefined> {
  const sales = await salesOfDay(server, shopId, day)
  const waiting = sales?.records?.filter(({ status }) => status === 'pending') ?? []
  for (const { id } of waiting) {
    // A list names only the first rows.
    const { data: whole } = await dailySale(server, id)
    const rows = whole ? peeliBaaki(whole.items.map(({ json }) => json)) : 0
    if (rows > 0) return { id, rows }
  }
  return waiting[0] && { id: waiting[0].id, rows: 0 }
}
