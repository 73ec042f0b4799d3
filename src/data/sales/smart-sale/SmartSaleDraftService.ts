import type { App } from '#core/App.ts'
import { DraftBox, wholeHoursSince } from '#core/drafts/DraftBox.ts'
import { InApp } from '#core/InApp.ts'
import { DAY_MS } from '#core/time/businessDay.ts'
import {
  draftSize,
  hasContent,
  isUnconfirmed,
  readSmartSaleDraft,
  type SaleSelection,
  type SmartSaleDraft,
  storedForm,
} from './SmartSaleDraft.ts'

const HOURS_KEPT = 25

/** Sales that aren't booked yet, on this phone. Everybody finds only his own. Only `SaleWork` writes them. */
export class SmartSaleDraftService extends InApp {
  private readonly box: DraftBox<SmartSaleDraft>
  private readonly clock = this.app.platform.clock

  constructor(app: App) {
    super(app)
    this.box = new DraftBox<SmartSaleDraft>(app, 'smart_sale_drafts', {
      read: (json) => readSmartSaleDraft(json, this.clock.now()),
      expired: ({ savedAt, review }, now) => wholeHoursSince(savedAt, now) >= HOURS_KEPT && !isUnconfirmed(review),
      files: ({ photoPaths }) => photoPaths,
    })
  }

  /** Rejects when the phone can't keep it. */
  saveDraft = (draft: SmartSaleDraft): Promise<void> =>
    this.box.save(draft.key, Object.assign({}, draft, { toJSON: () => storedForm(draft) }))

  get = (key: string): Promise<SmartSaleDraft | undefined> => this.box.get(key)

  deleteDraft = (key: string): Promise<void> => this.box.remove(key)

  cleanupExpiredDrafts = (): Promise<void> => this.box.dropExpired()

  /** The drafts that are worth a look, the newest first: also pages that nobody has had read yet. */
  async getUserSmartSaleDrafts(): Promise<SmartSaleDraft[]> {
    return (await this.own('')).filter((draft) => hasContent(draft) || draft.photoPaths.length > 0)
  }

  /** The newest of the last 24 hours that has pages or rows, or more of a review than a payment. */
  async latestUnsavedDraft(): Promise<SmartSaleDraft | undefined> {
    const since = this.clock.now().getTime() - DAY_MS
    const drafts = await this.getUserSmartSaleDrafts()
    return drafts.find(
      ({ savedAt, resultJson, review, photoPaths, isAside }) =>
        savedAt.getTime() >= since &&
        !isAside &&
        (resultJson || photoPaths.length > 0 || Object.keys(review.snapshot ?? {}).length > 0),
    )
  }

  /**
   * With a size: its own draft, else the one without a size. Without: the one without a size, else the newest of any.
   * Drafts of before have no category in their key, so what they say of themselves counts.
   */
  async findDraftForSelection(wanted: SaleSelection): Promise<SmartSaleDraft | undefined> {
    const drafts = await this.ofDay(wanted)
    const bottles = draftSize(wanted.size)
    const withSize = (key: string) => drafts.find(({ size }) => draftSize(size) === key)
    return withSize(bottles) ?? withSize('') ?? (bottles ? undefined : drafts[0])
  }

  /** The draft of these bottles and no others. */
  async findSameSize(wanted: SaleSelection): Promise<SmartSaleDraft | undefined> {
    return (await this.ofDay(wanted)).find(({ size }) => draftSize(size) === draftSize(wanted.size))
  }

  private async ofDay({ shopId, day, category }: SaleSelection): Promise<SmartSaleDraft[]> {
    return (await this.own(`${shopId}:${day}`)).filter((draft) => draft.category === category && !draft.isAside)
  }

  /** Also drafts that have only photos. */
  own = (prefix = ''): Promise<SmartSaleDraft[]> => this.box.own(prefix, ({ savedAt }) => savedAt)
}
