import type { App } from '#core/App.ts'
import { DraftBox } from '#core/drafts/DraftBox.ts'
import { InApp } from '#core/InApp.ts'
import {
  pagesOf,
  readStockSetupDraft,
  type StockSetupDraft,
  stockDraftKey,
  storedStockDraft,
} from './StockSetupDraft.ts'

const HOUR_MS = 3_600_000
const OFFERED_HOURS = 24
const KEPT_HOURS = 48

/** Reviews of opening stocks that aren't saved yet, on this phone. Everybody finds only his own. */
export class StockSetupDraftService extends InApp {
  readonly #box: DraftBox<StockSetupDraft>

  constructor(app: App) {
    super(app)
    const { clock } = app.platform
    this.#box = new DraftBox<StockSetupDraft>(app, 'stock_setup_drafts', {
      read: (json) => readStockSetupDraft(json, clock.now()),
      // What may have reached the books is the only trace of it.
      expired: (draft, now) => !draft.snapshot.sent && hoursSince(draft.updatedAt, now) > KEPT_HOURS,
    })
  }

  /** Rejects when the phone can't keep it. */
  saveDraft = (draft: StockSetupDraft): Promise<void> =>
    this.#box.save(stockDraftKey(draft), Object.assign({}, draft, { toJSON: () => storedStockDraft(draft) }))

  deleteDraft = (draft: Pick<StockSetupDraft, 'userId' | 'jobId'>): Promise<void> =>
    this.#box.remove(stockDraftKey(draft))

  async getDraftsForUser(): Promise<StockSetupDraft[]> {
    const drafts = await this.#box.own('', ({ updatedAt }) => updatedAt)
    return drafts.filter(({ snapshot }) => Object.keys(snapshot).length > 0)
  }

  async draftOf(jobId: string): Promise<StockSetupDraft | undefined> {
    return (await this.getDraftsForUser()).find((draft) => draft.jobId === jobId)
  }

  /**
   * What he may go on with in this shop: another one would get its stock. One that may have reached the books comes
   * first, for a new one would be set over it. One that still has the rows of a page that was thrown away waits until the
   * others are read again.
   */
  async latestDraftFor(shopId: string): Promise<StockSetupDraft | undefined> {
    const now = this.app.platform.clock.now()
    const own = (await this.getDraftsForUser()).filter((draft) => draft.shopId === shopId)
    return (
      own.find(({ snapshot }) => snapshot.sent) ??
      own.find(
        ({ snapshot, updatedAt }) => hoursSince(updatedAt, now) <= OFFERED_HOURS && !pagesOf(snapshot).includes(''),
      )
    )
  }
}

const hoursSince = (savedAt: Date, now: Date): number => (now.getTime() - savedAt.getTime()) / HOUR_MS
