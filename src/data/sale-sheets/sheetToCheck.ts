import type { ApiClient } from '#core/server/ApiClient.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { dailySale, salesOfDay } from '#data/sales/dailySalesCalls.ts'
import { peeliBaaki } from './sheetRows.ts'

export interface SheetToCheck {
  readonly id: string
  /** How many of its rows wait for somebody to look at them. */
  readonly rows: number
}

/** A sheet of this day that can't be booked before somebody has looked at its yellow rows. */
export async function sheetToCheck(server: ApiClient, shopId: string, day: IsoDay): Promise<SheetToCheck | undefined> {
  const sales = await salesOfDay(server, shopId, day)
  for (const { id, status } of sales?.records ?? []) {
    if (status !== 'pending') continue
    // A list names only the first rows.
    const { data: whole } = await dailySale(server, id)
    const rows = whole ? peeliBaaki(whole.items.map(({ json }) => json)) : 0
    if (rows > 0) return { id, rows }
  }
}
