import type { App } from '#core/App.ts'
import { Load, oldestOf } from '#core/async/Load.ts'
import { OlderPart } from '#core/async/OlderPart.ts'
import type { Vendor } from './Vendor.ts'
import { LEDGER_PAGE, VendorService } from './VendorService.ts'
import type { VendorTransaction } from './VendorTransaction.ts'

/** One supplier with his ledger. A load that fails takes neither away: only a 404 means that he is gone. */
export class VendorAccount {
  readonly vendor: Load<Vendor | 'gone'>
  readonly ledger: Load<readonly VendorTransaction[] | 'notAllowed'>
  readonly #older = new OlderPart()

  constructor(app: App, id: string) {
    this.vendor = new Load(app, async (kept) => {
      const { data, statusCode } = await kept.get(VendorService).getVendorDetails(id)
      return data ?? (statusCode === 404 ? 'gone' : undefined)
    })
    this.ledger = new Load(app, async (kept) => {
      const lines = new Map<string, VendorTransaction>()
      let isEnd = false
      const pages = this.#older.wanted
      // Pages are loaded one after the other. A line that is added meanwhile moves another one on to the next page,
      // which then comes twice: so lines are collected by their ids.
      for (let page = 1; page <= pages && !isEnd; page++) {
        const { data, statusCode } = await kept.get(VendorService).getVendorTransactions(id, page)
        if (!data) return statusCode === 403 ? 'notAllowed' : undefined
        const before = lines.size
        for (const entry of data) if (entry.vendorId === id) lines.set(entry.id, entry)
        isEnd = data.length < LEDGER_PAGE || lines.size === before
      }
      this.#older.came(pages, !isEnd)
      return [...lines.values()]
    })
  }

  /** The supplier; undefined until he is loaded, and when he is gone. */
  get known(): Vendor | undefined {
    return this.value === 'gone' ? undefined : this.value
  }

  // Supplier and ledger together as one `Load`, for a view that shows both: as old as the older one.
  get value() {
    return this.vendor.value
  }
  get readAt() {
    return oldestOf([this.vendor, this.ledger])
  }
  get isLoading() {
    return this.vendor.isLoading
  }
  get hasFailed() {
    return this.vendor.hasFailed || (this.ledger.hasFailed && this.ledger.value !== undefined)
  }

  load = async (): Promise<void> => {
    await Promise.all([this.vendor.load(), this.ledger.load()])
  }

  /** For the button below the ledger: without it, somebody who looks for an old bill would think that there is none. */
  get older() {
    return this.#older.of(this.ledger)
  }
}
