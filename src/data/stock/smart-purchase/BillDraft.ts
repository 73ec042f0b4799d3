import type { App } from '#core/App.ts'
import { DelayedSave } from '#core/drafts/DelayedSave.ts'
import type { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { asText } from '#core/json/convert.ts'
import { makeState } from '#core/makeState.ts'
import { purchaseDraftKey, type SmartPurchaseDraft } from './SmartPurchaseDraft.ts'
import { SmartPurchaseDraftService } from './SmartPurchaseDraftService.ts'

const PAUSE_MS = 500
const SNAPSHOT_VERSION = 2

/** What the screen knows of a draft; the rest is known here. */
export type BillContent = Omit<SmartPurchaseDraft, 'key' | 'userId' | 'createdAt' | 'updatedAt' | 'snapshotVersion'>

/** The draft of one bill: under one key from its first save to its end, and always its owner's. */
export class BillDraft extends InApp {
  /** The last change is on the disk. */
  isKept = true
  readonly #session = this.app.session
  readonly #clock = this.app.platform.clock
  readonly #drafts = this.app.get(SmartPurchaseDraftService)
  readonly #saving: DelayedSave
  readonly #isSameSession: () => boolean
  readonly #content: () => BillContent | undefined
  #key: string | undefined
  #createdAt: Date
  #firstSave: Promise<void> | undefined
  #changes = 0
  #hasEnded = false

  /** `content` is asked at each save: undefined when there is nothing that anybody would miss. */
  constructor(app: App, content: () => BillContent | undefined, work?: Work) {
    super(app)
    this.#saving = new DelayedSave(PAUSE_MS, () => this.write(), this.#clock, work)
    this.#isSameSession = app.session.sameAsNow()
    this.#content = content
    this.#createdAt = this.#clock.now()
    makeState(this, { write: false, key: false, isBookedElsewhere: false })
  }

  /** Goes on with one that lies on the phone. */
  take(draft: SmartPurchaseDraft) {
    this.#drafts.takeUp(draft)
    this.#key = draft.key
    this.#createdAt = draft.createdAt
  }

  /** undefined before the first save. */
  get key(): string | undefined {
    return this.#key
  }

  /** The bill was booked from another window or typed by hand, or may have been. */
  get isBookedElsewhere(): boolean {
    const [key, createdAt] = [this.#key, this.#createdAt]
    return !this.#hasEnded && key !== undefined && this.#drafts.isSubmitted({ key, createdAt })
  }

  saveSoon() {
    this.#changes++
    this.isKept = false
    this.#saving.soon()
  }

  /** Rejects when the phone can't keep it. */
  saveNow(): Promise<void> {
    this.saveSoon()
    return this.#saving.now()
  }

  /** What is left to save is saved. */
  flush(): Promise<void> {
    return this.#saving.now()
  }

  /** Once its key is known, the write begins in this very call: a page that goes gives no second moment. */
  async write(content = this.#content()): Promise<void> {
    if (this.#hasEnded || !this.#isSameSession()) return
    // Nothing of it needs to be kept, and nobody is held on its page for that.
    if (this.isBookedElsewhere) return this.keep()
    if (!this.#key && this.#firstSave) {
      await this.#firstSave
      return this.write(content)
    }
    const changes = this.#changes
    if (this.#key && !content) await this.#drafts.deleteDraft(this.#key)
    else if (this.#key && content) await this.#drafts.saveDraft({ ...this.#whole(content), key: this.#key })
    else if (content) await this.#saveFirst(content)
    if (changes === this.#changes) this.keep()
  }

  /** The user throws it away, with its photos. */
  async discard(): Promise<void> {
    const key = await this.#end()
    if (key) await this.#drafts.deleteDraft(key)
  }

  /** It is booked: nobody is asked to go on with it. */
  async markSubmitted(): Promise<void> {
    const key = await this.#end()
    if (key) await this.#drafts.markSubmitted(key)
  }

  private keep() {
    this.isKept = true
  }

  #saveFirst(content: BillContent): Promise<void> {
    const saving = this.#drafts.saveNew(this.#whole(content)).then((key) => {
      this.#key = key
    })
    this.#firstSave = saving.finally(() => {
      this.#firstSave = undefined
    })
    return this.#firstSave
  }

  #whole(content: BillContent): SmartPurchaseDraft {
    const userId = this.#session.getUserId()
    if (!userId) throw new Error('Draft identity is unavailable')
    return {
      ...content,
      userId,
      key: purchaseDraftKey({ ...content, userId }, asText(content.resultJson?.invoice_number)),
      snapshotVersion: SNAPSHOT_VERSION,
      createdAt: this.#createdAt,
      updatedAt: this.#clock.now(),
    }
  }

  async #end(): Promise<string | undefined> {
    this.#hasEnded = true
    this.#saving.cancel()
    await this.#firstSave?.catch(() => {})
    return this.#key
  }
}
