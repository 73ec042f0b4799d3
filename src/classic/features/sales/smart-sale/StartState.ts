/*
 * Keeps the choice of shop, day, kind and size and opens the `SaleWork` that belongs to it.
 * Changes that open a sale first take a turn from `#latest`; after waiting they check whether it
 * is still theirs, so a slow opening can't replace a later choice. Before another sale is opened
 * the current one is flushed, and photos go to the work that was there when adding began.
 * `start()` comes first and `leave()` last, after which the object can't be used again.
 */
import { observableRef, reaction } from 'mobx'
import { preflightPhoto } from '#classic/features/papers/photo-quality/screens.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { type BookingDay, FormDay } from '#core/pending/FormDay.ts'
import { PhotoFiles } from '#core/photos/PhotoFiles.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { reducePhoto } from '#core/photos/reducePhoto.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { SalePhoto, SalePlace, SaleWork } from '#data/sales/smart-sale/SaleWork.ts'
import { SaleWorks } from '#data/sales/smart-sale/SaleWorks.ts'
import type { SmartSaleDraft } from '#data/sales/smart-sale/SmartSaleDraft.ts'
import { SmartSaleDraftService } from '#data/sales/smart-sale/SmartSaleDraftService.ts'
import { MOST_PHOTOS, type SaleCategory } from '#data/sales/smart-sale/SmartSaleService.ts'
import { scanCamera } from '#features/papers/scan-camera/screens.ts'
import { choosePhotos } from '#kit/photos/choosePhotos.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { smartSaleTexts } from './texts/index.ts'

const PICKED = { width: 1920, quality: 90 }

/**
 * A key that is present counts even when its value is undefined: `{ size: undefined }` clears the
 * size, while `{}` keeps the whole choice and merely opens its sale again.
 */
type Choice = Partial<Omit<SalePlace, 'day'> & { day: IsoDay; size: string | undefined }>

/** What is chosen on the start screen. Everything about the sale itself belongs to its `work`. */
export class StartState extends InApp {
  shop: SalePlace['shop'] | undefined
  category: SaleCategory = 'non_beer'
  size: string | undefined
  /** undefined until it is known what was begun for this choice. */
  work: SaleWork | undefined
  /**
   * Includes the draft of the sale in view; `otherDrafts` takes that one out.
   */
  drafts: readonly SmartSaleDraft[] = []
  readonly #works = this.app.get(SaleWorks)
  readonly #saved = this.app.get(SmartSaleDraftService)
  readonly #latest: LatestLoad
  readonly #day: FormDay
  readonly #stopFollowing: () => void
  /**
   * Set once and not taken back. `#latest` and `isShown` both read it, so whatever is still
   * waiting stops touching the screen.
   */
  #hasLeft = false

  constructor(app: App) {
    super(app)
    this.#latest = new LatestLoad(app.session, () => !this.#hasLeft)
    this.#day = new FormDay(app)
    // `leave()` writes the size there, so the next visit begins with the one used last.
    this.size = this.#works.lastSize
    // Held by reference: assigning a new object is noticed, changing the old one in place is not.
    // Replace `drafts` as a whole.
    makeState(this, { shop: observableRef, work: observableRef, drafts: observableRef })
    // Only once the server has answered it is known whether the phone's clock is right.
    this.#stopFollowing = reaction(
      () => this.day,
      (day) => {
        // Also runs after the user's own choice of a day. `choose()` therefore has to set the day
        // and drop the work together: seen with the old work still in place, the new day would be
        // turned back or opened twice.
        const { work } = this
        if (!work || work.day === day) return
        if (work.photos.length > 0 || work.hasContent) this.day = work.day
        else void this.select({})
      },
    )
  }

  /** With the shop on which the user works elsewhere. */
  async start(): Promise<void> {
    // A failed clean-up is logged and no more, since the drafts and the shop can be loaded without
    // it.
    await this.#saved.cleanupExpiredDrafts().catch((error) => AppLogger.error('Old drafts of sales stay', error))
    await this.loadDrafts()
    const shops = this.app.get(ShopSelectionProvider)
    await shops.ensureLoaded()
    const shop = shops.selectedShop ?? shops.shops[0]
    // The user may have chosen a shop while the list was loading, and that choice stands. With no
    // shop at all nothing is opened, and `work` stays undefined.
    if (!this.shop && shop) await this.select({ shop })
  }

  /**
   * The mark is set before the flush, so that an opening still under way shows nothing more.
   * Nobody waits for the flush, so its failure is caught here and does not become an unhandled
   * rejection.
   */
  leave() {
    this.#hasLeft = true
    this.#stopFollowing()
    this.#works.lastSize = this.size
    void this.work?.flush().catch(() => {})
  }

  get day(): BookingDay {
    return this.#day.day
  }
  set day(day: IsoDay) {
    this.#day.choose(day)
  }

  /**
   * Asked after each long wait, such as the check of a photo, to learn whether there is still a
   * screen to go on with.
   */
  get isShown(): boolean {
    return !this.#hasLeft
  }

  /** The drafts of other sales. */
  get otherDrafts(): readonly SmartSaleDraft[] {
    // Without a work nothing is left out, so the whole list shows while a sale is being opened.
    return this.drafts.filter(({ key }) => !this.work?.liesUnder(key))
  }

  /**
   * The session is remembered before the wait: drafts that arrive after it has changed are
   * dropped, and one user's drafts don't land in another's list.
   */
  async loadDrafts(): Promise<void> {
    const isSame = this.app.session.sameAsNow()
    const drafts = await this.#saved.getUserSmartSaleDrafts()
    if (isSame()) this.list(drafts)
  }

  async chooseShop(shop: Shop): Promise<void> {
    if (shop.id !== this.shop?.id) await this.select({ shop })
  }

  async chooseDay(day: IsoDay): Promise<void> {
    if (day !== this.day) await this.select({ day })
  }

  async chooseCategory(category: SaleCategory): Promise<void> {
    if (category === this.category) return
    // Held before `select()`, because `choose()` clears `this.work`.
    const { work: before } = this
    const work = await this.select({ category, size: undefined })
    // Photos that were not read yet go along to the new kind; those already read stay with their
    // rows. If a later choice has overtaken this one there is no `work`, and the photos stay where
    // they are.
    if (before && work) await this.#works.moveUnread(before, work)
    await this.loadDrafts()
  }

  /** The chosen one again means all sizes. */
  async chooseSize(chosen: string): Promise<void> {
    const size = chosen === this.size ? undefined : chosen
    const { work } = this
    // Set before anything is awaited, so the chip answers at once. Without a work the size is only
    // remembered, and the next opening passes it on.
    this.size = size
    if (!work) return
    const isCurrent = this.#latest.start()
    // What comes back takes the place of `work`, as it need not be the same object.
    const resized = await this.#works.resize(work, size)
    if (!isCurrent()) return
    this.show(resized)
    await this.loadDrafts()
  }

  /** Whatever is under way for the choice before goes on, and reaches that sale. */
  async select(choice: Choice): Promise<SaleWork | undefined> {
    // `#open` does the whole work; this adds the word that something was restored. `startAnew`
    // calls `#open` directly and so stays silent.
    const work = await this.#open(choice)
    if (work?.hasContent) SnackbarHelper.showSuccess(this.t.previousRestored(work.shop.name))
    return work
  }

  /**
   * Takes its turn, clears the view, stores the sale before and then opens the new one. Undefined
   * means that no shop is chosen or that a later choice has taken over; callers then stop.
   */
  async #open(choice: Choice): Promise<SaleWork | undefined> {
    const { work: before } = this
    const isCurrent = this.#latest.start()
    this.choose(choice)
    // Comes before the opening, so that the list of drafts loaded at the end can include the sale
    // just left. If storing fails, it is logged and the new sale opens all the same.
    await before?.flush().catch((error) => AppLogger.error('A sale could not be kept', error))
    // Read only after the flush: `chooseSize` takes no turn while there is no work, so a size
    // tapped meanwhile still counts here.
    const { shop, day, category, size } = this
    if (!shop || !isCurrent()) return undefined
    const work = await this.#works.open({ shop, day, category }, size)
    if (!isCurrent()) return undefined
    this.show(work)
    await this.loadDrafts()
    return work
  }

  /**
   * Unlike `#open`, it leaves the current work in view until the draft is ready, and takes shop,
   * day, kind and size from the resumed work. The list need not be loaded again, as `otherDrafts`
   * hides the draft that is now open.
   */
  async resume(draft: SmartSaleDraft): Promise<SaleWork | undefined> {
    const isCurrent = this.#latest.start()
    await this.work?.flush().catch((error) => AppLogger.error('A sale could not be kept', error))
    const work = await this.#works.resume(draft)
    if (!isCurrent()) return undefined
    this.show(work)
    return work
  }

  async discard(draft: SmartSaleDraft): Promise<void> {
    await this.#works.discard(draft)
    await this.loadDrafts()
  }

  /** After a booking the next sale of the day begins. What it finds is in view; a word of it would hide "submitted". */
  async startAnew(): Promise<void> {
    // Shop, day and kind remain; only the size is cleared.
    await this.#open({ size: undefined })
  }

  async takePhoto(): Promise<void> {
    // Held for the whole call, so a photo reaches the sale for which the camera was opened even if
    // `this.work` changes meanwhile.
    const work = this.workWithRoom()
    if (!work) return
    this.app.platform.haptics.medium()
    try {
      // Begins as 'retake' to enter the first round and repeats only for that outcome, so one call
      // adds one photo at most. Any other refusal deletes the file and ends the loop.
      for (let outcome = 'retake'; outcome === 'retake'; ) {
        // Counts the photo about to be taken: with two there already, it begins with 3.
        const number = `${work.photos.length + 1}/${MOST_PHOTOS}`
        const taken = await open(scanCamera, {
          title: work.shop.name || this.t.saleSheet,
          subtitle: work.size ? this.t.photoOfSize(work.size, number) : this.t.photoNumber(number),
          autoCapture: true,
        })
        const path = taken?.[0]
        const file = path && (await this.app.platform.files.read(path))
        if (!path || !file) return
        outcome = await preflightPhoto(this.app, file, 'smart_sale_camera', () => this.isShown)
        if (!this.isShown) return
        if (outcome === 'accept' || outcome === 'acceptOverride') {
          const isKeptAnyway = outcome === 'acceptOverride'
          // Added before the message, so `photos.length` there already includes the new one.
          this.add(work, { path, file, isKeptAnyway })
          this.app.platform.haptics.light()
          if (isKeptAnyway) SnackbarHelper.showInfo(this.t.addedAnyway)
          else SnackbarHelper.showSuccess(this.t.photoTaken(work.photos.length, MOST_PHOTOS))
        } else {
          await this.app.get(PhotoFiles).delete(path)
        }
      }
    } catch (error) {
      SnackbarHelper.showError(this.t.cameraError(`${error}`))
    }
  }

  async pickPhotos(): Promise<void> {
    const work = this.workWithRoom()
    if (!work) return
    const { haptics } = this.app.platform
    haptics.medium()
    try {
      const picked = await choosePhotos(this.app, { many: true })
      // Counted after the picker has closed. With room for two and five picked, the first two are
      // looked at.
      const room = MOST_PHOTOS - work.photos.length
      let [added, skipped] = [0, 0]
      for (const one of picked.slice(0, room)) {
        // A photo that can't be reduced goes on to the check as it was picked.
        const photo = await reducePhoto(this.app.get(PhotoWorker), one, PICKED).catch(() => one)
        const outcome = await preflightPhoto(this.app, photo, 'smart_sale_gallery', () => this.isShown)
        if (!this.isShown) return
        if (outcome === 'retake' || outcome === 'drop') {
          skipped++
          continue
        }
        // The file is written before the photo joins the work, so its `path` leads to something
        // stored. Photos added before the user leaves remain in the sale.
        this.add(work, await this.keep(photo, outcome === 'acceptOverride'))
        added++
      }
      haptics.light()
      if (added > 0) {
        const left = skipped > 0 ? ` • ${this.t.skipped(skipped)}` : ''
        SnackbarHelper.showSuccess(this.t.photosAdded(added, work.photos.length, MOST_PHOTOS) + left)
      } else if (skipped > 0) {
        SnackbarHelper.showWarning(this.t.allSkipped)
      }
    } catch (error) {
      SnackbarHelper.showError(this.t.galleryError(`${error}`))
    }
  }

  /**
   * Compares by identity: `photo` must be the very object from `work.photos`, an equal copy would
   * remove nothing.
   */
  removePhoto(photo: SalePhoto) {
    this.app.platform.haptics.light()
    this.work?.setPhotos(this.work.photos.filter((one) => one !== photo))
  }

  clearPhotos() {
    this.work?.clearPhotos()
    this.app.platform.haptics.medium()
  }

  private get t() {
    return this.app.get(Bhasha).of(smartSaleTexts)
  }

  /**
   * Tells the user itself why no photo can be added, so callers just return on undefined.
   */
  private workWithRoom(): SaleWork | undefined {
    const { work } = this
    if (!work) SnackbarHelper.showWarning(this.app.get(Bhasha).of(olderTexts).chooseShopFirst)
    else if (work.photos.length < MOST_PHOTOS) return work
    else SnackbarHelper.showWarning(this.t.atMost(MOST_PHOTOS))
    return undefined
  }

  private async keep(file: Blob, isKeptAnyway: boolean): Promise<SalePhoto> {
    // A random name keeps photos picked together, or in different sales, from overwriting each
    // other.
    const path = `sale/${crypto.randomUUID()}.jpg`
    await this.app.get(PhotoFiles).write(path, file)
    return { path, file, isKeptAnyway }
  }

  private add(work: SaleWork, photo: SalePhoto) {
    work.setPhotos([...work.photos, photo])
  }

  /**
   * Without a work no photo can be added until the new sale is there, so none lands in the one
   * just left.
   */
  private choose(choice: Choice) {
    Object.assign(this, choice)
    this.work = undefined
  }

  private show(work: SaleWork) {
    const { shop, day, category, size } = work
    Object.assign(this, { shop, category, size, work })
    // Set only when it differs, so that opening the sale of the current day does not count as
    // choosing a day.
    if (day !== this.day) this.day = day
  }

  private list(drafts: readonly SmartSaleDraft[]) {
    this.drafts = drafts
  }
}
