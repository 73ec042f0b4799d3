import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { DelayedSave } from '#core/drafts/DelayedSave.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { asText } from '#core/json/convert.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { isOfSize } from '#data/stock/products/sizeRanges.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { pagesId, settlePages } from './enteredReadings.ts'
import {
  draftKey,
  draftSize,
  hasContent,
  isUnconfirmed,
  NO_REVIEW,
  type ReadFrom,
  type SaleReview,
  type SmartSaleDraft,
} from './SmartSaleDraft.ts'
import { SmartSaleDraftService } from './SmartSaleDraftService.ts'
import { type SmartSaleResult, savedResult } from './SmartSaleResult.ts'
import { type SaleCategory, SmartSaleService } from './SmartSaleService.ts'
import { readSaleTexts } from './texts/index.ts'

const PAUSE_MS = 500

/** A page of the register that lies on the phone's disk. */
export interface SalePhoto {
  readonly path: string
  readonly file: Blob
  /** The user has kept it although it is hard to read. */
  readonly isKeptAnyway: boolean
}

export interface SalePlace {
  readonly shop: Pick<Shop, 'id' | 'name'>
  readonly day: BookingDay
  readonly category: SaleCategory
}

/**
 * All that belongs to one sale, until it is booked: photos, rows and review. Another shop, day or category is another
 * work, so nothing is ever reset, and an answer that comes late reaches the sale that has asked for it. It alone writes
 * the draft.
 */
export class SaleWork extends InApp {
  readonly shop: SalePlace['shop']
  readonly day: BookingDay
  readonly category: SaleCategory
  /** Of which bottles the pages tell; undefined for all. */
  size: string | undefined
  photos: readonly SalePhoto[] = []
  result: SmartSaleResult | undefined
  review: SaleReview = NO_REVIEW
  /** How far the server is; undefined when it reads nothing. */
  progress: string | undefined
  /** Why the last reading has failed. */
  failure: ApiResponse | undefined = undefined
  /** The last change is on the disk. */
  isKept = true
  /** Booked, or thrown away. */
  hasEnded = false
  /** Its user has called it the same as what is there. */
  isAside = false
  /** As it lay on the phone when it was opened. */
  savedAt: Date
  readonly entered: Work
  private readFrom: ReadFrom | undefined
  readonly #drafts = this.app.get(SmartSaleDraftService)
  readonly #saving: DelayedSave
  readonly #isCurrent: () => boolean
  /** Keys under which drafts of this sale may lie. The last one is the present one. */
  #keys: readonly string[] = []
  #changes = 0

  constructor(app: App, place: SalePlace, size?: string) {
    super(app)
    this.#isCurrent = app.session.sameAsNow()
    this.shop = place.shop
    this.day = place.day
    this.category = place.category
    this.size = size
    this.savedAt = app.platform.clock.now()
    this.entered = new Work(() => ({ photos: this.photos.map(({ path }) => path), review: this.review }))
    makeState<SaleWork, 'readFrom'>(this, {
      photos: observableRef,
      result: observableRef,
      review: observableRef,
      readFrom: observableRef,
      failure: observableRef,
    })
    this.#saving = new DelayedSave(PAUSE_MS, () => this.#write(), app.platform.clock, this.entered)
  }

  /** Photos that are gone from the disk are left out. */
  static async from(app: App, draft: SmartSaleDraft): Promise<SaleWork> {
    const shop = { id: draft.shopId, name: draft.shopName }
    const work = new SaleWork(app, { ...draft, shop }, draft.size)
    const files = await Promise.all(
      draft.photoPaths.map((path) => app.platform.files.read(path).catch(() => undefined)),
    )
    const photos = files.flatMap((file, at) =>
      file ? [{ path: draft.photoPaths[at]!, file, isKeptAnyway: draft.keptAnyway.includes(at) }] : [],
    )
    work.restore(draft, photos)
    return work
  }

  get pages(): readonly Blob[] {
    return this.photos.map(({ file }) => file)
  }

  get isReading(): boolean {
    return this.progress !== undefined
  }

  /** The rows are those of the present photos. */
  get hasRows(): boolean {
    if (!this.result) return false
    if (isUnconfirmed(this.review)) return true
    const { photos = '', size } = this.readFrom ?? {}
    const isSameSize = !size || size === this.size
    return isSameSize && (this.photos.length === 0 || photos === fingerprint(this.photos))
  }

  /** What was read for one size, or is being read, is no sale of another one: its rows would be in no book. */
  mayBecome(size: string | undefined): boolean {
    const rows = this.result?.extractedItems ?? []
    const areOf = (chosen = '') => rows.filter((row) => isOfSize(row.size ?? '', chosen)).length
    if (this.isReading || isUnconfirmed(this.review)) return draftSize(this.size) === draftSize(size)
    const readFor = this.result && this.readFrom?.size
    // Where no row is of that size, it was chosen by mistake, and the photos would have to be taken once more.
    if (readFor && areOf(readFor) > 0) return draftSize(readFor) === draftSize(size)
    return areOf(size) === rows.length
  }

  /** Photos of which there are no rows, nor will be without a tap. */
  get unreadPhotos(): readonly SalePhoto[] {
    if (this.isReading) return []
    const read = this.result ? (this.readFrom?.photos ?? '').split('|') : []
    return this.photos.filter((photo) => !read.includes(fingerprint([photo])))
  }

  /** There is something that a user would miss. */
  get hasContent(): boolean {
    return hasContent({ resultJson: this.result?.json, review: this.review })
  }

  /** The photos are on the disk already. */
  setPhotos(photos: readonly SalePhoto[]) {
    this.photos = photos
    this.failure = undefined
    this.#saveSoon()
  }

  /** The photos, and what was read from them. How the sale was paid stays. */
  clearPhotos() {
    this.setPhotos([])
    if (isUnconfirmed(this.review)) return
    void settlePages(this.app, this.result)
    this.result = undefined
    this.review = withoutRows(this.review)
  }

  /** The draft goes along. */
  setSize(size: string | undefined) {
    this.size = size
    this.failure = undefined
    this.#saveSoon()
  }

  /** On the disk half a second later, and whenever the app is left. */
  change(part: Partial<SaleReview>) {
    this.review = { ...this.review, ...part }
    this.#saveSoon()
  }

  /** Writes what still waits. */
  flush(): Promise<void> {
    return this.#saving.now()
  }

  /** Rejects when the phone can't keep it. */
  save(): Promise<void> {
    this.#saveSoon()
    return this.#saving.now()
  }

  /** Has the photos read. true when this sale has new rows; else `failure` says why not. */
  async read(): Promise<boolean> {
    if (this.isReading || this.hasEnded) return false
    const { photos, size } = this
    const from = { photos: fingerprint(photos), size }
    const keptAnyway = photos.flatMap(({ isKeptAnyway }, at) => (isKeptAnyway ? [at] : []))
    this.tell(this.app.get(Bhasha).of(readSaleTexts).starting)
    const sleep = this.app.platform.awake()
    try {
      const answer = await this.app.get(SmartSaleService).processSmartSale(
        {
          category: this.category,
          date: this.day,
          photos: photos.map(({ file }) => file),
          shopId: this.shop.id,
          shopName: this.shop.name,
          size,
          onProgress: (_step, _of, text) => this.tell(text),
          stopped: () => !this.#isCurrent(),
        },
        keptAnyway.length > 0 ? { quality_override_indices: keptAnyway.join(',') } : {},
      )
      if (answer.data) this.take(answer.data, from)
      else this.fail(answer)
      return answer.data !== undefined
    } finally {
      sleep()
      this.tell(undefined)
    }
  }

  /** Payment, expenses and notes belong to the sale; everything else went by the old rows. */
  take(result: SmartSaleResult, from: ReadFrom = { photos: fingerprint(this.photos), size: this.size }) {
    if (this.hasEnded || isUnconfirmed(this.review)) return
    if (pagesId(this.result) !== pagesId(result)) void settlePages(this.app, this.result)
    this.result = result
    this.readFrom = from
    // From the beginning: two windows that open these rows book the same under one key, and so once.
    const client_row_ids = Object.fromEntries(result.extractedItems.map((_row, at) => [at, crypto.randomUUID()]))
    this.review = {
      ...withoutRows(this.review),
      snapshot: { idempotency_key: crypto.randomUUID(), client_row_ids },
    }
    this.save().catch((error) => AppLogger.error('The rows of a sale could not be kept', error))
  }

  /** It is booked, or its user throws it away. The next one of its day may lie there by now, from another window. */
  async end(): Promise<void> {
    this.hasEnded = true
    this.#saving.cancel()
    await settlePages(this.app, this.result)
    await this.#removeOwn(this.#keys)
  }

  async #removeOwn(keys: readonly string[]) {
    for (const key of keys) {
      const lying = await this.#drafts.get(key)
      if (lying && this.#isThis(lying)) await this.#drafts.deleteDraft(key)
    }
  }

  /** The books have it already, as its user says: for a day it lies among the saved drafts, where the next sale isn't. */
  async putAside(): Promise<void> {
    const keys = this.#keys
    this.#keys = [`${keys.at(-1) ?? ''}:${crypto.randomUUID()}`]
    this.isAside = true
    await settlePages(this.app, this.result)
    await this.save()
    this.letGo()
    await this.#removeOwn(keys)
  }

  /** What lies on the phone is another's by now. */
  letGo(): void {
    this.hasEnded = true
    this.#saving.cancel()
  }

  /** Of the entry that lies in its draft. */
  async entryThere(): Promise<string | undefined> {
    const lying = await this.#drafts.get(this.#keys.at(-1) ?? '')
    return lying && (asText(lying.review.snapshot?.entry_id) ?? asText(lying.review.snapshot?.idempotency_key))
  }

  /** Whether that draft is of this sale. */
  liesUnder(key: string): boolean {
    return this.#keys.includes(key)
  }

  private restore(draft: SmartSaleDraft, photos: readonly SalePhoto[]) {
    this.#keys = [draft.key]
    this.photos = photos
    this.result = savedResult(draft.resultJson)
    this.readFrom = draft.readFrom
    this.review = draft.review
    this.isAside = draft.isAside ?? false
    this.savedAt = draft.savedAt
  }

  private tell(progress: string | undefined) {
    this.progress = progress
    if (progress !== undefined) this.failure = undefined
  }

  private keep(isKept: boolean) {
    this.isKept = isKept
  }

  private fail(answer: ApiResponse) {
    this.failure = answer
  }

  #isThis({ review, photoPaths }: SmartSaleDraft): boolean {
    const key = this.review.snapshot?.idempotency_key
    const isSameSale = key !== undefined && review.snapshot?.idempotency_key === key
    return isSameSale || this.photos.some(({ path }) => photoPaths.includes(path))
  }

  #saveSoon() {
    if (this.hasEnded) return
    this.#changes++
    this.keep(false)
    this.#saving.soon()
  }

  async #write(): Promise<void> {
    const userId = this.app.session.getUserId()
    if (!userId || !this.#isCurrent() || this.hasEnded) return
    const { shop, day, category, size, photos, result, readFrom, review } = this
    const changes = this.#changes
    if (photos.length === 0 && !this.hasContent) return this.#drop(this.#keys)
    const key = (this.isAside && this.#keys.at(-1)) || draftKey(userId, { shopId: shop.id, day, category, size })
    this.#keys = [...this.#keys.filter((one) => one !== key), key]
    await this.#drafts.saveDraft({
      key,
      userId,
      shopId: shop.id,
      shopName: shop.name,
      day,
      category,
      size,
      resultJson: result?.json,
      readFrom,
      review,
      photoPaths: photos.map(({ path }) => path),
      keptAnyway: photos.flatMap(({ isKeptAnyway }, at) => (isKeptAnyway ? [at] : [])),
      savedAt: this.app.platform.clock.now(),
      isAside: this.isAside,
    })
    if (changes === this.#changes) this.keep(true)
    // Only now: between the two the phone may die.
    await this.#drop(this.#keys.slice(0, -1))
  }

  async #drop(keys: readonly string[]): Promise<void> {
    this.#keys = this.#keys.filter((key) => !keys.includes(key))
    for (const key of keys) {
      // The size may have been changed back meanwhile.
      if (!this.#keys.includes(key)) await this.#drafts.deleteDraft(key)
    }
  }
}

const withoutRows = ({ cash, card, upi, credit, expenses, notes }: SaleReview): SaleReview => ({
  ...NO_REVIEW,
  cash,
  card,
  upi,
  credit,
  expenses,
  notes,
})

const fingerprint = (photos: readonly SalePhoto[]) => photos.map(({ path, file }) => `${path}:${file.size}`).join('|')
