import { computed } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { mapConcurrent } from '#core/async/mapConcurrent.ts'
import { nextTask } from '#core/async/nextTask.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { DayRange } from '#core/time/businessDay.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale, fetchAllDailySalesPages } from '#data/sales/sales/dailySalesCalls.ts'
import { isInBooks } from '#data/sales/sales/dayTotals.ts'
import { hasAllItems } from '#data/sales/sales/sheetRules.ts'

/** Ten shops with three sheets a day fill a year's report with more than the usual number. */
const MOST_PAGES = 200

type Sheets = readonly DailySalesRecord[]

/**
 * Every sheet of some days, of one shop or all that this person sees, or none: the sum of some would pass for the total.
 * For a report that stays open. Who asks once takes `fetchAllDailySalesPages`, or `readScopedSaleLines` for checked lines.
 */
export class PeriodSales {
  readonly #sheets: Load<Sheets>
  /** Those of which the list names only some goods, as a whole. They may take long, and totals don't wait for them. */
  readonly long: Load<Sheets>
  readonly #whole = computed(() => {
    if (!this.long.value?.length) return this.#sheets.value
    const long = new Map(this.long.value.map((sheet) => [sheet.id, sheet]))
    return this.#sheets.value?.map((sheet) => (hasAllItems(sheet) ? sheet : (long.get(sheet.id) ?? sheet)))
  })
  #isShown = false

  constructor(app: App, { from, to }: DayRange, shopId = '') {
    const window = { start_date: from, end_date: to }
    const isWanted = () => this.#isShown
    this.#sheets = new Load(app, async (kept) => {
      const server = kept.get(ApiClient)
      const all = await fetchAllDailySalesPages(server, shopId, window, isWanted, MOST_PAGES)
      // The report is drawn as soon as this has ended, and that takes a while of its own.
      await nextTask()
      return all?.isWhole ? all.records.filter(({ recordDate }) => recordDate >= from && recordDate <= to) : undefined
    })
    this.long = new Load(app, async () => {
      const cut = (this.#sheets.value ?? []).filter((sheet) => isInBooks(sheet) && !hasAllItems(sheet))
      const whole = await mapConcurrent(cut, async (sheet) => {
        const known = this.long.value?.find(({ id }) => id === sheet.id)
        if (known?.updatedAt && known.updatedAt.getTime() === sheet.updatedAt?.getTime()) return known
        const { data } = this.#isShown ? await dailySale(app.get(ApiClient), sheet.id) : {}
        return data && { ...data, totalItems: data.items.length }
      })
      return whole.includes(undefined) ? undefined : (whole as Sheets)
    })
  }

  /** Each with all its goods as soon as they are known. */
  get value(): Sheets | undefined {
    return this.#whole.get()
  }

  get readAt() {
    return this.#sheets.readAt
  }
  get isLoading() {
    return this.#sheets.isLoading
  }
  get hasFailed() {
    return this.#sheets.hasFailed
  }

  /** For who does without the last rows of long sheets. */
  loadSheets = (): Promise<void> => {
    this.#isShown = true
    return this.#sheets.load()
  }

  load = async (): Promise<void> => {
    await this.loadSheets()
    if (this.#isShown) await this.long.load()
  }

  stop = (): void => {
    this.#isShown = false
    this.#sheets.stop()
    this.long.stop()
  }
}
