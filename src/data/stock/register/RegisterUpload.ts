import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { InApp } from '#core/InApp.ts'
import { uploadIdFor } from '#core/jobs/uploadId.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { type DaudJob, isRefused } from './DaudHaalat.ts'
import { KeptPages } from './KeptPages.ts'
import { PAGE_SETS, type PageSet, planPhotoJobs } from './planPhotoJobs.ts'
import { RegisterDaud } from './RegisterDaud.ts'
import { submitJob } from './registerCalls.ts'
import { SentPages } from './SentPages.ts'

/** So many pages each set may have. */
export const MOST_REGISTER_PAGES: Readonly<Record<PageSet, number>> = { beer: 5, non_beer: 10 }
const COLUMN = 'opening'

export interface RegisterWish {
  readonly shopId: string
  readonly photos?: readonly File[] | undefined
  /** Which pages the photos are. */
  readonly pages?: PageSet | undefined
  /** More pages, although others are under way. */
  readonly again?: boolean | undefined
  /** So many photos were left out, because their set has no room for them. */
  readonly onFull?: (set: PageSet, left: number) => void
  /** So many were left out, because they have gone already. */
  readonly onSent?: (count: number) => void
}

/**
 * The pages of one shop's register, from the choice to the runner that follows them. They lie on the phone's disk before
 * they are shown as chosen, and what the server has is written down after each group: whoever is interrupted finds the
 * others here again, and sends only those.
 */
export class RegisterUpload extends InApp {
  set: PageSet
  /** Photos that came along, and nobody has said yet which pages they are. */
  loose: readonly File[] = []
  isLoading = true
  /** All that was chosen is with the runner. */
  isDone = false
  /** New pages have been accepted from here. */
  hasSent = false
  readonly sending: Action
  /** What the runner has of this shop, as last read. */
  private jobs: readonly DaudJob[] = []
  /** What it had when the form was opened. */
  #known: ReadonlySet<string> = new Set()
  /** So many calls are still writing photos to the disk. */
  private keeping = 0
  readonly #wish: RegisterWish
  readonly #sent: SentPages
  readonly #pages: Readonly<Record<PageSet, KeptPages>>

  constructor(app: App, wish: RegisterWish) {
    super(app)
    this.#wish = wish
    this.#sent = new SentPages(app, wish.shopId)
    this.sending = new Action(app)
    const pagesOf = (set: PageSet) => new KeptPages(app, `${wish.shopId} ${set}`)
    this.#pages = { beer: pagesOf('beer'), non_beer: pagesOf('non_beer') }
    this.set = wish.pages ?? 'beer'
    this.loose = wish.photos ?? []
    makeState<this, 'jobs'>(this, { loose: observableRef, jobs: observableRef, isSent: false })
  }

  /** Whoever is interrupted sees which pages have gone, and takes them for no others. */
  get chosen(): Readonly<Record<PageSet, readonly File[]>> {
    return { beer: this.#pages.beer.photos, non_beer: this.#pages.non_beer.photos }
  }

  /** The photos that still have to go. */
  get picked(): Readonly<Record<PageSet, readonly File[]>> {
    const { beer, non_beer } = this.chosen
    const isLeft = (photo: File) => !this.isSent(photo)
    return { beer: beer.filter(isLeft), non_beer: non_beer.filter(isLeft) }
  }

  isSent = (photo: File): boolean => {
    const path = this.#pages.beer.pathOf(photo) ?? this.#pages.non_beer.pathOf(photo) ?? ''
    return this.#sent.has(path)
  }

  async load(): Promise<void> {
    const { photos = [], pages, again } = this.#wish
    const jobs = await this.#lookAtRun()
    this.#known = new Set(jobs.map(({ jobId }) => jobId))
    const over = await this.#sent.load((id) => this.#known.has(id))
    for (const set of PAGE_SETS) {
      const pages = this.#pages[set]
      // Those of this record stay in sight. Another window may have sent what was chosen here.
      const hasGone = async (photo: File) =>
        over.has(pages.pathOf(photo)!) || (!this.isSent(photo) && (await this.#hasGone(set, photo)))
      await pages.bringBack(hasGone)
    }
    if (pages) await this.choose(pages)
    const isUnderWay = jobs.length > 0 && jobs.every(({ gira }) => !gira)
    runInAction(() => {
      const isChosen = photos.length > 0 || PAGE_SETS.some((set) => this.picked[set].length > 0)
      this.isDone = isUnderWay && !isChosen && !again && !this.#sent.all.length
      this.isLoading = false
    })
  }

  async #lookAtRun(): Promise<readonly DaudJob[]> {
    const jobs = (await this.app.get(RegisterDaud).statusFor(this.#wish.shopId))?.jobs ?? []
    runInAction(() => {
      this.jobs = jobs
    })
    return jobs
  }

  /** With the desk, or on their way. */
  private get held(): readonly DaudJob[] {
    return this.jobs.filter(({ gira }) => !gira)
  }

  /** Unread and refused pages may come again, and rows that go in a colleague's name only. */
  #isGone(set: PageSet, hash: string): boolean {
    const { owner } = this.app.session
    return this.held.some(
      (job) =>
        job.vargh === set &&
        job.hashes?.includes(hash) &&
        (job.bhejDiya || (job.owner === owner && !isRefused(job.bhejStatus))),
    )
  }

  sentPages(set: PageSet): number {
    return this.#sent.count(set)
  }

  pageCount(set: PageSet): number {
    return this.sentPages(set) + this.picked[set].length
  }

  /** Once the desk has the pages nobody waits any more, though the phone still deletes its copies. */
  get isSending(): boolean {
    return this.sending.busy && !this.isDone
  }

  get canSend(): boolean {
    if (this.sending.busy || this.isLoading || this.keeping > 0 || this.loose.length > 0) return false
    return this.hasPages && this.missingSet === undefined
  }

  private get hasPages(): boolean {
    return PAGE_SETS.some((set) => this.pageCount(set) > 0)
  }

  /** Without whose pages those that are there can't be sent. */
  get missingSet(): PageSet | undefined {
    const isThere = (set: PageSet) => this.pageCount(set) > 0 || this.held.some(({ vargh }) => vargh === set)
    return this.hasPages ? PAGE_SETS.find((set) => !isThere(set)) : undefined
  }

  /** Photos that can't be kept go on waiting for a set. */
  async choose(set: PageSet): Promise<void> {
    if (this.sending.busy) return
    this.set = set
    const { loose } = this
    if (!loose.length) return
    // Whoever taps the other set while they are written would have them in both.
    this.loose = []
    try {
      await this.add(loose)
    } catch (error) {
      AppLogger.error('Pages of the register could not be kept', error)
      runInAction(() => {
        this.loose = loose
      })
    }
  }

  /** As many as there is room for, and none twice: the desk would count its goods twice. Answers how many are left over. */
  async add(photos: readonly File[]): Promise<number> {
    if (this.sending.busy) return 0
    const { set } = this
    const hasRoom = () => this.pageCount(set) < MOST_REGISTER_PAGES[set]
    let left = 0
    let sent = 0
    this.keeping++
    try {
      // While the form is open, pages may turn out to be unreadable.
      await this.#lookAtRun()
      for (const photo of photos) {
        if (await this.#hasGone(set, photo)) sent++
        else if (!(await this.#pages[set].add(photo, hasRoom))) left++
      }
      if (sent > 0) this.#wish.onSent?.(sent)
      if (left > 0) this.#wish.onFull?.(set, left)
      return left
    } finally {
      runInAction(() => {
        this.keeping--
      })
    }
  }

  async #hasGone(set: PageSet, photo: File): Promise<boolean> {
    const own = this.#sent.hashesOf(set)
    if (own.length + this.held.length === 0) return false
    const hash = await this.#pages[set].hash(photo)
    return own.includes(hash) || this.#isGone(set, hash)
  }

  async remove(set: PageSet, photo: File): Promise<void> {
    if (!this.sending.busy && !this.isSent(photo)) await this.#pages[set].drop([photo])
  }

  /** The form has left the screen. What was chosen and not sent waits for its next opening. */
  leave() {
    for (const set of PAGE_SETS) this.#pages[set].leave()
  }

  /**
   * Answers true when the runner has all of it; else `sending` has the words for it. `sentElsewhere`: another window has
   * sent a register since this form was opened. With both, the desk would count the shop's goods twice.
   */
  send(notSent: string, sentElsewhere: string): Promise<true | undefined> {
    return this.sending.run(async () => {
      try {
        if (await this.#isSentElsewhere()) return new Refusal(sentElsewhere)
        return (await this.#sendAll()) || new Refusal(notSent)
      } catch (error) {
        AppLogger.error('Pages of the register were not sent', error)
        return new Refusal(notSent)
      }
    })
  }

  async #isSentElsewhere(): Promise<boolean> {
    const own = new Set(this.#sent.all.map(({ id }) => id))
    return (await this.#lookAtRun()).some(({ jobId, gira }) => !gira && !this.#known.has(jobId) && !own.has(jobId))
  }

  async #sendAll(): Promise<boolean> {
    const { picked } = this
    for (const { vargh, panne } of planPhotoJobs(picked.beer.length, picked.non_beer.length)) {
      const photos = panne.map((at) => picked[vargh][at]!)
      if (!(await this.#sendGroup(vargh, photos))) return false
    }
    if (!this.sending.isCurrent || this.#sent.all.length === 0) return false
    await this.app.get(RegisterDaud).startRun(this.#wish.shopId, this.#sent.jobs, COLUMN)
    runInAction(() => {
      this.isDone = true
      this.hasSent = true
    })
    const { chosen } = this
    for (const set of PAGE_SETS) await this.#pages[set].drop(chosen[set])
    // Last: as long as it lies here, these photos are known to have gone. One that stays behind is known to the runner.
    await this.#sent.forget().catch(() => {})
    return true
  }

  async #sendGroup(category: PageSet, photos: readonly File[]): Promise<boolean> {
    const { shopId } = this.#wish
    const isCurrent = () => this.sending.isCurrent
    if (!isCurrent()) return false
    // Of the photos as they were chosen: made smaller, they differ from phone to phone.
    const pages = this.#pages[category]
    const hashes: string[] = []
    const hash = async (photo: File) => hashes[hashes.push(await pages.hash(photo)) - 1]!
    const uploadId = await uploadIdFor(photos, shopId, category, hash)
    const stopped = () => !isCurrent()
    const job = { shopId, category, photos, stockColumn: COLUMN, uploadId, stopped }
    const { success, data: id } = await submitJob(this.app, job)
    if (!success || !id || !isCurrent()) return false
    const paths = photos.flatMap((photo) => pages.pathOf(photo) ?? [])
    await this.#sent.add(uploadId, { id, category, pages: photos.length, paths, hashes })
    return true
  }
}
