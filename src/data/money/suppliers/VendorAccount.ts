import type { App } from '#core/App.ts'
import { Load, oldestOf } from '#core/async/Load.ts'
import type { Vendor } from './Vendor.ts'
import { LEDGER_PAGE, VendorService } from './VendorService.ts'
import type { VendorTransaction } from './VendorTransaction.ts'

/** One supplier with his ledger. A load that fails takes neither away: only a 404 means that he is gone. */
export class VendorAccount {
  readonly vendor: Load<Vendor | 'gone'>
  readonly ledger: Load<readonly VendorTransaction[] | 'notAllowed'>
  /** Whether the ledger goes on behind the lines that were had last. */
  hasOlder = false
  /** So many pages of the ledger are asked for, and so many the last answer was about. */
  #pages = 1
  #had = 1

  constructor(app: App, id: string) {
    this.vendor = new Load(app, async (kept) => {
      const { data, statusCode } = await kept.get(VendorService).getVendorDetails(id)
      return data ?? (statusCode === 404 ? 'gone' : undefined)
    })
    this.ledger = new Load(app, async (kept) => {
      const lines = new Map<string, VendorTransaction>()
      let isEnd = false
      const pages = this.#pages
      // One after the other: a line that comes meanwhile moves another one on to the next page, where it is found again.
      for (let page = 1; page <= pages && !isEnd; page++) {
        const { data, statusCode } = await kept.get(VendorService).getVendorTransactions(id, page)
        if (!data) return statusCode === 403 ? 'notAllowed' : undefined
        const before = lines.size
        for (const entry of data) if (entry.vendorId === id) lines.set(entry.id, entry)
        isEnd = data.length < LEDGER_PAGE || lines.size === before
      }
      // Else more are asked for by now.
      if (pages === this.#pages) {
        this.hasOlder = !isEnd
        this.#had = pages
      }
      return [...lines.values()]
    })
  }

  /** undefined until he is known, and when he is gone. */
  get known(): Vendor | undefined {
    return this.value === 'gone' ? undefined : this.value
  }

  // For a view of all of it, which is as old as its oldest part; whoever tries again there wants the ledger, too.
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

  /** Whether older lines were asked for and aren't here yet. */
  get isGrowing(): boolean {
    return this.#pages > this.#had
  }

  /** Also once more, when they couldn't be had. */
  showOlder = (): Promise<void> => {
    if (!this.isGrowing) this.#pages += 1
    return this.ledger.load()
  }

  /** For the button below the ledger: whoever looks for an old bill would take a list that just ends for all there is. */
  get older() {
    const { ledger, hasOlder, isGrowing, showOlder } = this
    return {
      isLoading: false,
      hasMore: hasOlder,
      isLoadingMore: isGrowing && ledger.isLoading,
      hasMoreFailed: isGrowing && ledger.hasFailed,
      loadMore: showOlder,
    }
  }
}
