import type { App } from '#core/App.ts'
import { Load, oldestOf } from '#core/async/Load.ts'
import type { Vendor } from './Vendor.ts'
import { LEDGER_PAGE, VendorService } from './VendorService.ts'
import type { VendorTransaction } from './VendorTransaction.ts'

/** One supplier with his ledger. A load that fails takes neither away: only a 404 means that he is gone. */
export class VendorAccount {
  readonly vendor: Load<Vendor | 'gone'>
  readonly ledger: Load<readonly VendorTransaction[] | 'notAllowed'>
  /** So many lines of the ledger are asked for, always from the newest on: pages would move with each new line. */
  lines = LEDGER_PAGE

  constructor(app: App, id: string) {
    this.vendor = new Load(app, async (kept) => {
      const { data, statusCode } = await kept.get(VendorService).getVendorDetails(id)
      return data ?? (statusCode === 404 ? 'gone' : undefined)
    })
    this.ledger = new Load(app, async (kept) => {
      const { data, statusCode } = await kept.get(VendorService).getVendorTransactions(id, this.lines)
      return data?.filter((entry) => entry.vendorId === id) ?? (statusCode === 403 ? 'notAllowed' : undefined)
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

  showOlder = (): Promise<void> => {
    this.lines += LEDGER_PAGE
    return this.ledger.load()
  }
}
