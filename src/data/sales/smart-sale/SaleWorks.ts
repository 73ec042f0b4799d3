import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { settlePages } from './enteredReadings.ts'
import { type SalePlace, SaleWork } from './SaleWork.ts'
import type { SmartSaleDraft } from './SmartSaleDraft.ts'
import { SmartSaleDraftService } from './SmartSaleDraftService.ts'
import { savedResult } from './SmartSaleResult.ts'

/**
 * The sales on which somebody works. Each is one object however often it is opened: two would write over each other, and
 * rows that come after the screen was closed would be lost.
 */
export class SaleWorks extends InApp {
  /** The size that was chosen last, for the next visit. */
  lastSize: string | undefined
  private readonly drafts = this.app.get(SmartSaleDraftService)
  private all: readonly SaleWork[] = []

  constructor(app: App) {
    super(app)
    app.platform.lifecycle.onLeaving(() => {
      for (const work of this.all) void work.flush().catch(() => {})
    })
    app.session.onChange(() => {
      this.all = []
      this.lastSize = undefined
    })
  }

  /** As it was left; a new one when there is none. */
  async open(place: SalePlace, size?: string): Promise<SaleWork> {
    const draft = await this.drafts.findDraftForSelection({ ...place, shopId: place.shop.id, size })
    return draft ? this.resume(draft) : this.keep(this.unwritten(place, size) ?? new SaleWork(this.app, place, size))
  }

  async resume(draft: SmartSaleDraft): Promise<SaleWork> {
    const work = this.under(draft) ?? (await SaleWork.from(this.app, draft))
    // Somebody may have opened it while the photos were read.
    return this.under(draft) ?? this.keep(work)
  }

  /** The same sale under another size, or the one of that size: what was read for a size stays there. */
  async resize(work: SaleWork, size: string | undefined): Promise<SaleWork> {
    await this.write(work)
    const other = await this.drafts.findSameSize({ ...work, shopId: work.shop.id, size })
    if (other && !work.liesUnder(other.key)) return this.resume(other)
    if (work.mayBecome(size)) {
      work.setSize(size)
      // Until then its draft lies under the old size, and would be offered as another sale.
      await this.write(work)
      return work
    }
    const begun = this.keep(this.unwritten(work, size) ?? new SaleWork(this.app, work, size))
    await this.moveUnread(work, begun)
    return begun
  }

  /** Photos that nobody has read go along: they may have been taken before anybody looked at what is chosen. */
  async moveUnread(from: SaleWork, to: SaleWork): Promise<void> {
    const { unreadPhotos } = from
    if (unreadPhotos.length === 0 || to.photos.length > 0 || to.result) return
    to.setPhotos(unreadPhotos)
    await this.write(to)
    // Booked there, they would lie here to be read and booked once more.
    if (!to.isKept) return
    from.setPhotos(from.photos.filter((photo) => !unreadPhotos.includes(photo)))
    // Else they would be offered there, too.
    await this.write(from)
  }

  async discard(draft: SmartSaleDraft): Promise<void> {
    await settlePages(this.app, savedResult(draft.resultJson))
    await this.under(draft)?.end()
    await this.drafts.deleteDraft(draft.key)
  }

  /** A full phone keeps nobody from going on. */
  private write = (work: SaleWork) => work.flush().catch((error) => AppLogger.error('A sale could not be kept', error))

  private under = ({ key }: SmartSaleDraft) => this.all.find((work) => !work.hasEnded && work.liesUnder(key))

  /** A sale that has nothing to be kept yet. */
  private unwritten({ shop, day, category }: SalePlace, size: string | undefined): SaleWork | undefined {
    return this.all.find(
      (work) =>
        !work.hasEnded &&
        !work.isAside &&
        work.shop.id === shop.id &&
        work.day === day &&
        work.category === category &&
        work.size === size,
    )
  }

  private keep(work: SaleWork): SaleWork {
    this.all = [...this.all.filter((one) => one !== work && !one.hasEnded), work]
    return work
  }
}
