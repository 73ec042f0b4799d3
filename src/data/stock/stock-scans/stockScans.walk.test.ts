/*
 * Runs random steps of a manager's work against the `StockScanStore` of two app windows on one
 * `Handset`, and keeps a plain model beside them. Most steps change a sheet through a store and
 * then make the same change to `table`, so that `look` can compare both windows with it. Sending
 * moves the names from `table` to `sent`, while deleted and retaken pages go to `thrownAway`. The
 * desk's pages are held against these two lists, and `close` sends what is left until the desk has
 * exactly what was sent.
 */
import fc from 'fast-check'
import { expect } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import type { App } from '#core/App.ts'
import { DeskWatch } from '#core/randomDays/DeskWatch.ts'
import { Handset, type Trouble, troubles } from '#core/randomDays/Handset.ts'
import { walk } from '#core/randomDays/walk.ts'
import { scanFolder } from './StockScanFiles.ts'
import { isLocked, StockScanStore } from './StockScanStore.ts'
import { sheetOf } from './scanRecords.ts'

const MANAGER = '9000000003'
const SETUP = '/api/inventory/stocks/smart-setup'
const SUBMIT = `POST ${SETUP}/submit`
const READING_MS = 20_000
const KINDS = ['beer', '180'] as const
type Kind = (typeof KINDS)[number]

/** A manager who photographs a shop's stock register sheet by sheet, in two windows, and sends it to the desk. */
class Scanner {
  readonly phone: Handset
  readonly shopId: string
  /** The pages that he sees of each sheet, in their order. */
  table: Readonly<Record<Kind, readonly string[]>> = { beer: [], '180': [] }
  /** Of registers that he was told to be with the desk. */
  readonly sent: string[] = []
  /**
   * Names stay unique because `#photos` only counts up, so a page listed here can't be mistaken
   * for a later one.
   */
  readonly thrownAway: string[] = []
  readonly #desk: DeskWatch
  /**
   * The app of window 1; window 0 is `phone.app`. A restart must clear it, or `#store(1)` would go
   * on using the app from before.
   */
  #second: App | undefined
  #photos = 0
  /**
   * Kept for `move` alone: the steps that photograph notice a full phone by the failed write.
   */
  #isFull = false

  constructor(phone: Handset) {
    this.phone = phone
    this.shopId = phone.world.get(Shops).all[6]!.id
    this.#desk = new DeskWatch(phone.world, this.shopId)
    phone.onRestart = () => {
      this.#second = undefined
      for (const window of [0, 1]) void this.#store(window).drain(true)
    }
    // Called once by hand, so that the first start drains both windows' stores just as each
    // restart does.
    phone.onRestart()
  }

  async add(window: number, kind: Kind, count: number) {
    if (this.#isLocked(window, kind)) return
    const pages = await this.#photograph(count)
    await this.phone.until(this.#store(window).addPages(this.shopId, kind, pages.map(captured)))
    // A sheet holds five pages at most. With four there and three new ones, the first new one
    // stays and the other two are dropped.
    this.#put(kind, [...this.table[kind], ...pages.map(nameOf)].slice(0, 5))
  }

  /** At the same moment, one in each window. */
  async addTwice(kind: Kind) {
    // Both photos must fit: three pages and two new ones make five. With four, one would be cut
    // off, and which one would depend on the order.
    if (this.#isLocked(0, kind) || this.#isLocked(1, kind) || this.table[kind].length > 3) return
    const [one, other] = [await this.#photograph(1), await this.#photograph(1)]
    const add = (window: number, pages: readonly string[]) =>
      this.#store(window).addPages(this.shopId, kind, pages.map(captured))
    await this.phone.until(Promise.all([add(0, one), add(1, other)]))
    // Only the order of the two new names comes from the store. A page that it lost still goes
    // into `table`, so `look` would miss it in the window.
    const shown = this.#shown(0, kind)
    const added = [...one, ...other].map(nameOf)
    // Either may be the first.
    this.#put(kind, [...this.table[kind], ...added.toSorted((a, b) => shown.indexOf(a) - shown.indexOf(b))])
  }

  async delete(window: number, kind: Kind, at: number, isLast: boolean) {
    const page = this.table[kind][at]
    if (!page || this.#isLocked(window, kind)) return
    await this.phone.until(this.#store(window).deletePage(this.shopId, kind, at))
    this.thrownAway.push(page)
    this.#put(kind, this.table[kind].toSpliced(at, 1))
    // Restarting right after the deletion shows whether it outlives the app: `look` would find the
    // page again if it came back.
    if (isLast) await this.phone.restart()
  }

  async retake(window: number, kind: Kind, at: number) {
    const page = this.table[kind][at]
    if (!page || this.#isLocked(window, kind)) return
    const [path] = await this.#photograph(1)
    // A full phone gave no photo, so the old page stays and isn't counted as thrown away.
    if (!path) return
    await this.phone.until(this.#store(window).replacePage(this.shopId, kind, at, [captured(path)]))
    this.thrownAway.push(page)
    this.#put(kind, this.table[kind].with(at, nameOf(path)))
  }

  async move(window: number, kind: Kind, at: number) {
    const page = this.table[kind][at + 1]
    // A full phone forgets it, which harms nobody.
    if (!page || this.#isFull || this.#isLocked(window, kind)) return
    await this.phone.until(this.#store(window).movePage(this.shopId, kind, at, at + 1))
    // Changes places with the next page: of a, b, c with `at` 0, taking out a leaves b, c, and
    // putting it back at 1 gives b, a, c.
    this.#put(kind, this.table[kind].toSpliced(at, 1).toSpliced(at + 1, 0, this.table[kind][at]!))
  }

  /** `then`: what he makes of rows that the desk refuses, or of no answer. */
  async send(window: number, trouble: Trouble, then: 'anyway' | 'reread' | 'retake') {
    if (this.#onTable.length === 0) await this.add(window, '180', 2)
    const store = this.#store(window)
    if (!store.canSubmit(this.shopId)) await this.wait()
    // One wait is all the sheets get to become ready; after that the step ends without a try.
    if (!store.canSubmit(this.shopId)) return
    const submit = (anyway: boolean) => this.phone.during(trouble, SUBMIT, () => this.#submit(store, anyway))
    await submit(false)
    // Done whatever the first try brought. If it went through, `table` is empty and `retake` finds
    // no page; if the sheet is locked, `retake` leaves it alone.
    if (then === 'retake') return this.retake(window, this.table.beer.length > 0 ? 'beer' : '180', 0)
    // Another store here means that the phone restarted during the try, and the old store's view
    // no longer tells what this window shows.
    if (store !== this.#store(window)) return
    const { status, rejected } = store.setupFor(this.shopId).submit
    if (status !== 'unverified') return
    if (then === 'anyway') {
      expect(store.canSendAnyway(this.shopId)).toBe(true)
      await submit(true)
    } else {
      for (const row of rejected) await this.phone.until(store.rereadRow(this.shopId, row))
      await submit(false)
    }
  }

  fill(isFull: boolean) {
    this.#isFull = isFull
    this.phone.fill(isFull)
  }

  connect = (isOnline: boolean) => this.phone.connect(isOnline)
  restart = (isWarned: boolean) => this.phone.restart(isWarned)
  /** The server reads. Second by second: in one leap each request would meet its time-out. */
  wait = () => this.phone.until(this.phone.clock.wait(READING_MS))

  async look() {
    await this.phone.pass(1000)
    // Has to come before the comparison: pages that arrived without his being told would still be
    // in `table` while the windows are empty.
    this.#mayBeGone()
    for (const kind of KINDS) for (const window of [0, 1]) expect(this.#shown(window, kind)).toEqual(this.table[kind])
    const there = this.#desk.pages
    // A set drops repeats and keeps the order, so a page that arrived twice makes the lists
    // differ.
    expect(there).toEqual([...new Set(there)])
    expect(there.filter((page) => this.thrownAway.includes(page))).toEqual([])
    // The desk may have more than `sent`: a page can have arrived while he got no answer and still
    // has it on the table.
    expect(there).toEqual(expect.arrayContaining(this.sent))
  }

  /** He makes room, goes where the network is, and sends what is left. */
  async close() {
    this.phone.fill(false)
    this.phone.connect(true)
    await this.phone.restart()
    for (let tries = 0; this.#onTable.length > 0; tries++) {
      await this.wait()
      // Five rounds are allowed, `tries` 0 to 4; the sixth fails with the reason from `#why`.
      expect(tries, this.#why).toBeLessThan(5)
      await this.send(0, 'none', 'anyway')
    }
    await this.phone.pass()
    await this.look()
    // With the table empty, nothing may be at the desk that he wasn't told of. Sorted, because the
    // order of arrival doesn't matter.
    expect(this.#desk.pages.toSorted()).toEqual(this.sent.toSorted())
  }

  async #submit(store: StockScanStore, anyway: boolean) {
    // Taken before the request, so that the callback books the pages that were there when he
    // pressed send.
    const table = this.#onTable
    await store.submit(this.shopId, anyway, () => this.#leave(table))
  }

  /** The phone died, or the other window did it: nothing is left here, so all of it must be there. */
  #mayBeGone() {
    const isEmpty = KINDS.every((kind) => this.#shown(0, kind).length === 0)
    const there = this.#desk.pages
    // If even one page is lacking at the desk, `table` stays as it is and the comparison in `look`
    // fails.
    if (isEmpty && this.#onTable.length > 0 && this.#onTable.every((page) => there.includes(page)))
      this.#leave(this.#onTable)
  }

  get #why(): string {
    const { sheets, submit } = this.#store(0).setupFor(this.shopId)
    const states = sheets.map(({ kind, status, reason, error }) => [kind, status, reason, error].join(' '))
    return `${this.#onTable} never went: ${submit.status} ${submit.error}, ${states}`
  }

  #leave(table: readonly string[]) {
    this.sent.push(...table)
    this.table = { beer: [], '180': [] }
  }

  #put(kind: Kind, pages: readonly string[]) {
    this.table = { ...this.table, [kind]: pages }
  }

  get #onTable(): readonly string[] {
    return KINDS.flatMap((kind) => this.table[kind])
  }

  /** Of a full phone the camera brings nothing. */
  async #photograph(count: number): Promise<string[]> {
    const paths: string[] = []
    for (let taken = 0; taken < count; taken++) {
      const path = `${scanFolder(this.shopId)}/${++this.#photos}.jpg`
      const photo = new Blob([`photo ${path}`])
      const isTaken = await this.phone.app.platform.files.write(path, photo).then(
        () => true,
        () => false,
      )
      // The number is used up all the same, and the caller gets fewer paths than it asked for,
      // perhaps none.
      if (!isTaken) continue
      await this.#desk.name(photo, nameOf(path))
      paths.push(path)
    }
    return paths
  }

  #shown = (window: number, kind: Kind): readonly string[] =>
    sheetOf(this.#store(window).setupFor(this.shopId), kind).pages.map(({ file }) => file)

  #isLocked = (window: number, kind: Kind) => isLocked(this.#store(window).setupFor(this.shopId), kind)

  #store(window: number): StockScanStore {
    if (window === 1) this.#second ??= this.phone.openWindow()
    return (window === 1 ? this.#second! : this.phone.app).get(StockScanStore)
  }
}

const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1)

const captured = (path: string) => ({
  path,
  width: 1500,
  height: 2000,
  bytes: 9,
  source: 'camera' as const,
  mime: 'image/jpeg' as const,
  orientation: undefined,
  binarised: false,
  upscaleSkipped: false,
})

const window = fc.nat(1)
const kind = fc.constantFrom(...KINDS)
/**
 * Reaches the first three places only; steps that find no page there do nothing.
 */
const place = fc.nat(2)
/**
 * True about once in three, so the phone is mostly neither full nor offline.
 */
const seldom = fc.constantFrom(true, false, false)

walk('the stock register, sheet by sheet', {
  shop: fc.constant({}),
  begin: async () => new Scanner(await Handset.of(MANAGER)),
  steps: {
    add: [window, kind, fc.integer({ min: 1, max: 3 })],
    addTwice: [kind],
    delete: [window, kind, place, fc.boolean()],
    retake: [window, kind, place],
    move: [window, kind, place],
    send: [window, troubles, fc.constantFrom('anyway', 'reread', 'retake')],
    fill: [seldom],
    connect: [seldom.map((isOffline) => !isOffline)],
    restart: [fc.boolean()],
    wait: [],
  },
  often: { add: 2, delete: 3, send: 5, fill: 2 },
  mostSteps: 40,
})
