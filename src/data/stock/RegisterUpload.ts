import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { uploadIdFor } from '#core/jobs/uploadId.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import type { Box } from '#platform/boxes/Boxes.ts'
import type { PhotoJobPata } from './DaudHaalat.ts'
import { PAGE_SETS, type PageSet, planPhotoJobs } from './planPhotoJobs.ts'
import { RegisterDaud } from './RegisterDaud.ts'
import { submitJob } from './registerCalls.ts'

/** So many pages each set may have. */
export const MOST_PAGES: Readonly<Record<PageSet, number>> = { beer: 5, non_beer: 10 }
const COLUMN = 'opening'

/** Pages that the server has. */
interface SentPages {
  readonly id: string
  readonly category: PageSet
  readonly pages: number
}

export interface RegisterWish {
  readonly shopId: string
  readonly photos?: readonly File[] | undefined
  /** Which pages the photos are. */
  readonly pages?: PageSet | undefined
  /** More pages, although others are under way. */
  readonly again?: boolean | undefined
}

/**
 * The pages of one shop's register, from the choice to the runner that follows them. What the server has is written down
 * after each group: whoever is interrupted sends only the others.
 */
export class RegisterUpload {
  picked: Readonly<Record<PageSet, readonly File[]>> = { beer: [], non_beer: [] }
  set: PageSet
  /** Photos that came along, and nobody has said yet which pages they are. */
  loose: readonly File[] = []
  sent: ReadonlyMap<string, SentPages> = new Map()
  isLoading = true
  /** All that was chosen is with the runner. */
  isDone = false
  /** New pages have been accepted from here. */
  hasSent = false
  readonly sending: Action
  /** Sets of which pages are with the desk, or on their way. */
  private held: ReadonlySet<string> = new Set()
  readonly #app: App
  readonly #wish: RegisterWish
  readonly #box: Box
  readonly #key: string

  constructor(app: App, wish: RegisterWish) {
    this.#app = app
    this.#wish = wish
    this.#box = app.platform.boxes.open('register')
    this.#key = `v2-register-upload:${app.session.getTenantId()}:${app.session.getUserId()}:${wish.shopId}`
    this.sending = new Action(app)
    this.set = wish.pages ?? 'beer'
    const { photos = [] } = wish
    if (wish.pages) this.picked = { ...this.picked, [wish.pages]: photos.slice(0, MOST_PAGES[wish.pages]) }
    else this.loose = photos
    makeAutoObservable(this, { picked: observableRef, loose: observableRef, sent: observableRef }, { autoBind: true })
  }

  async load(): Promise<void> {
    const { shopId, photos = [], again } = this.#wish
    const [kept, run] = await Promise.all([
      this.#box.get(this.#key).catch(() => undefined),
      this.#app.get(RegisterDaud).statusFor(shopId),
    ])
    const jobs = run?.jobs ?? []
    // The app may have died between the runner's record and the end of this one.
    const sent = readSent(kept).filter(([, { id }]) => !jobs.some(({ jobId }) => jobId === id))
    const isUnderWay = jobs.length > 0 && jobs.every(({ gira }) => !gira)
    runInAction(() => {
      this.sent = new Map(sent)
      this.held = new Set(jobs.filter(({ gira }) => !gira).map(({ vargh }) => vargh))
      this.isDone = isUnderWay && !photos.length && !again && !sent.length
      this.isLoading = false
    })
  }

  sentPages(set: PageSet): number {
    return [...this.sent.values()].reduce((sum, { category, pages }) => (category === set ? sum + pages : sum), 0)
  }

  pageCount(set: PageSet): number {
    return this.sentPages(set) + this.picked[set].length
  }

  get canSend(): boolean {
    if (this.sending.busy || this.isLoading || this.loose.length > 0) return false
    const counts = PAGE_SETS.map((set) => this.pageCount(set))
    return counts.some(Boolean) && PAGE_SETS.every((set, at) => counts[at] || this.held.has(set))
  }

  choose(set: PageSet) {
    if (this.sending.busy) return
    this.set = set
    const { loose } = this
    this.loose = []
    if (loose.length > 0) this.put(set, [...this.picked[set], ...loose].slice(0, MOST_PAGES[set]))
  }

  /** As many as there is room for. */
  add(photos: readonly File[]) {
    if (this.sending.busy) return
    const room = Math.max(0, MOST_PAGES[this.set] - this.pageCount(this.set))
    this.put(this.set, [...this.picked[this.set], ...photos.slice(0, room)])
  }

  remove(set: PageSet, photo: File) {
    if (!this.sending.busy) this.put(set, without(this.picked[set], [photo]))
  }

  /** Answers true when the runner has all of it; else `sending` has the words for it. */
  send(notSent: string): Promise<true | undefined> {
    return this.sending.run(async () => {
      try {
        return (await this.#sendAll()) || new Refusal(notSent)
      } catch (error) {
        AppLogger.error('Pages of the register were not sent', error)
        return new Refusal(notSent)
      }
    })
  }

  async #sendAll(): Promise<boolean> {
    const { picked } = this
    for (const { vargh, panne } of planPhotoJobs(picked.beer.length, picked.non_beer.length)) {
      const photos = panne.map((at) => picked[vargh][at]!)
      if (!(await this.#sendGroup(vargh, photos))) return false
    }
    if (!this.sending.isCurrent || this.sent.size === 0) return false
    await this.#app.get(RegisterDaud).startRun(this.#wish.shopId, inOrder([...this.sent.values()]), COLUMN)
    // One that stays behind brings the same jobs again, and they are known by then.
    await this.#box.delete(this.#key).catch(() => {})
    runInAction(() => {
      this.isDone = true
      this.hasSent = true
    })
    return true
  }

  async #sendGroup(category: PageSet, photos: readonly File[]): Promise<boolean> {
    const { shopId } = this.#wish
    const isCurrent = () => this.sending.isCurrent
    if (!isCurrent()) return false
    // Of the photos as they were chosen: made smaller, they differ from phone to phone.
    const hash = (photo: File) =>
      this.#app
        .get(PhotoWorker)
        .run('hash', photo)
        .catch(() => sha256(photo))
    const uploadId = await uploadIdFor(photos, shopId, category, hash)
    if (!this.sent.has(uploadId)) {
      const stopped = () => !isCurrent()
      const job = { shopId, category, photos, stockColumn: COLUMN, uploadId, stopped }
      const { isSuccess, data: id } = await submitJob(this.#app, job)
      if (!isSuccess || !id || !isCurrent()) return false
      const sent = new Map(this.sent).set(uploadId, { id, category, pages: photos.length })
      await this.#box.put(this.#key, JSON.stringify(Object.fromEntries(sent)))
      runInAction(() => {
        this.sent = sent
      })
    }
    this.put(category, without(this.picked[category], photos))
    return true
  }

  private put(set: PageSet, photos: readonly File[]) {
    this.picked = { ...this.picked, [set]: photos }
  }
}

const without = (all: readonly File[], gone: readonly File[]) => all.filter((photo) => !gone.includes(photo))

/** Beer first; each begins where the one before has ended. */
function inOrder(sent: readonly SentPages[]): PhotoJobPata[] {
  let dikhOffset = 0
  return PAGE_SETS.flatMap((set) => sent.filter(({ category }) => category === set)).map(({ id, category, pages }) => {
    const job = { jobId: id, vargh: category, dikhOffset, panne: pages }
    dikhOffset += pages
    return job
  })
}

/** What can't be read is sent again, and the server knows it. */
function readSent(kept: unknown): [uploadId: string, SentPages][] {
  try {
    return Object.entries(JSON.parse(String(kept ?? '{}'))).map(([uploadId, entry]) => {
      const json = new JsonFields(entry)
      const category = json.text('category') === 'beer' ? 'beer' : 'non_beer'
      return [uploadId, { id: json.required('text', 'id'), category, pages: json.required('wholeNumber', 'pages') }]
    })
  } catch {
    return []
  }
}
