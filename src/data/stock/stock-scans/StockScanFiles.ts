import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { KeyedQueue } from '#core/async/KeyedQueue.ts'
import { KeptFiles } from '#core/files/KeptFiles.ts'
import { InApp } from '#core/InApp.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { PhotoDiskCache } from '#core/photos/PhotoDiskCache.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import type { Files } from '#platform/files/Files.ts'
import type { Locks } from '#platform/locks/Locks.ts'
import type { Windows } from '#platform/windows/Windows.ts'
import { isWaiting, newSetup, readSetup, type SizeSheet, type StockScanSetup, setupJson } from './scanRecords.ts'

export type SetupChange = (setup: StockScanSetup) => StockScanSetup

/** For as long as nobody else, in whatever window, can change the shop's scan. */
export interface ShopTurn {
  readonly read: () => Promise<StockScanSetup>
  readonly change: (change: SetupChange) => Promise<StockScanSetup>
  /**
   * false: the phone is full, and would know nothing of it after a restart. Then nothing has changed: written later, it
   * would undo what another window has noted since.
   */
  readonly changeIfRoom: (change: SetupChange) => Promise<boolean>
  /** With all its photos. */
  readonly remove: () => Promise<void>
}

export interface WaitingSheet {
  readonly shopId: string
  readonly sheet: SizeSheet
}

const FOLDER = 'bv_stock_scan'
const QUEUE = `${FOLDER}/queue.json`
const KEEPER = 'stock_scan'
const TOPIC = 'stock_scans'

export const scanFolder = (shopId: string): string => `${FOLDER}/${shopId.replace(/[^A-Za-z0-9_-]/g, '_')}`
const setupPath = (shopId: string) => `${scanFolder(shopId)}/setup.json`

/** The scans of all shops as they lie on the phone's disk. */
export class StockScanFiles extends InApp {
  /** By shop, as far as this window knows. */
  setups: ReadonlyMap<string, StockScanSetup> = new Map()
  hasLoaded = false
  readonly #files: Files
  readonly #kept = this.app.get(KeptFiles)
  readonly #cache = this.app.get(PhotoDiskCache)
  readonly #locks: Locks
  readonly #windows: Windows
  readonly #clock: Clock
  /** What was written or read last: the same text is the same object, so that nobody draws it anew. */
  readonly #known = new Map<string, { readonly text: string; readonly setup: StockScanSetup | undefined }>()
  /** What the disk had no room for. Made anew on what another window has written meanwhile. */
  readonly #unwritten = new Map<string, readonly SetupChange[]>()
  readonly #loads = new KeyedQueue()
  #order: readonly string[] = []

  constructor(app: App) {
    super(app)
    const { files, locks, windows, clock } = app.platform
    this.#files = files
    this.#locks = locks
    this.#windows = windows
    this.#clock = clock
    makeState(this, { setups: observableRef, waiting: false })
  }

  /** Hears when another window has changed something. */
  onElsewhere(listener: () => void): () => void {
    return this.#windows.hear(TOPIC, listener)
  }

  /** Reads all of it anew. One after the other: what an earlier one brings would pass for a change made here. */
  load(): Promise<void> {
    return this.#loads.run('', () => this.#load())
  }

  async #load(): Promise<void> {
    for (const shopId of this.#unwritten.keys()) await this.change(shopId, (setup) => setup)
    const before = this.setups
    const setups = await this.#readAll().catch(() => [...before.values()])
    this.#order = await this.#readOrder()
    runInAction(() => {
      const next = new Map(setups.map((setup) => [setup.shopId, setup]))
      for (const id of new Set([...before.keys(), ...this.setups.keys()])) {
        // What was changed here meanwhile is newer.
        const setup = this.setups.get(id)
        if (before.get(id) === setup && !this.#unwritten.has(id)) continue
        if (setup) next.set(id, setup)
        else next.delete(id)
      }
      const isSame = next.size === this.setups.size && [...next].every(([id, setup]) => this.setups.get(id) === setup)
      if (!isSame) this.setups = next
      this.hasLoaded = true
    })
  }

  /** In the order in which they came. One that isn't in the stored order is the last. */
  waiting(): WaitingSheet[] {
    const placeOf = ({ shopId, sheet }: WaitingSheet) => {
      const place = this.#order.indexOf(keyOf(shopId, sheet))
      return place < 0 ? this.#order.length : place
    }
    return [...this.setups.values()].flatMap(waitingIn).sort((a, b) => placeOf(a) - placeOf(b))
  }

  change(shopId: string, change: SetupChange): Promise<StockScanSetup> {
    return this.inTurn(shopId, (turn) => turn.change(change))
  }

  inTurn<T>(shopId: string, step: (turn: ShopTurn) => Promise<T>): Promise<T> {
    return this.#locks.exclusive(`${TOPIC}:${shopId}`, () =>
      step({
        read: async () => (await this.#read(shopId)) ?? newSetup(shopId, this.#clock.now()),
        change: (change) => this.#change(shopId, change),
        changeIfRoom: async (change) => (await this.#changeIfRoom(shopId, change)) !== undefined,
        remove: () => this.#remove(shopId),
      }),
    )
  }

  async #readAll(): Promise<StockScanSetup[]> {
    const entries = await this.#files.list(FOLDER)
    const paths = entries.map(({ path }) => path).filter((path) => path.endsWith('/setup.json'))
    return (await Promise.all(paths.map((path) => this.#readAt(path)))).filter((setup) => setup !== undefined)
  }

  async #read(shopId: string): Promise<StockScanSetup | undefined> {
    const setup = await this.#readAt(setupPath(shopId))
    const unwritten = this.#unwritten.get(shopId)
    return (
      unwritten?.reduce((changed, change) => change(changed), setup ?? newSetup(shopId, this.#clock.now())) ?? setup
    )
  }

  async #readAt(path: string): Promise<StockScanSetup | undefined> {
    const text = (await (await this.#files.read(path))?.text()) ?? ''
    const known = this.#known.get(path)
    if (known?.text === text) return known.setup
    const setup = text ? this.#parse(text) : undefined
    this.#known.set(path, { text, setup })
    return setup
  }

  /** A scan that can't be read costs no other shop its own. */
  #parse(text: string): StockScanSetup | undefined {
    try {
      return readSetup(new JsonFields(JSON.parse(text)), this.#clock.now())
    } catch (error) {
      AppLogger.error('A stock scan could not be read', error)
      return undefined
    }
  }

  async #change(shopId: string, change: SetupChange): Promise<StockScanSetup> {
    const kept = await this.#changeIfRoom(shopId, change)
    if (kept) return kept
    const found = (await this.#read(shopId)) ?? newSetup(shopId, this.#clock.now())
    const setup = change(found)
    // Still no room, and nothing new: other windows would answer this one without an end.
    if (setup === found) return found
    this.#unwritten.set(shopId, [...(this.#unwritten.get(shopId) ?? []), change])
    return this.#tell(shopId, found, setup)
  }

  /** undefined: the phone is full, and nothing has changed. */
  async #changeIfRoom(shopId: string, change: SetupChange): Promise<StockScanSetup | undefined> {
    const before = await this.#read(shopId)
    const found = before ?? newSetup(shopId, this.#clock.now())
    const setup = change(found)
    const unwritten = this.#unwritten.get(shopId)
    if (setup === found && !unwritten) return found
    const path = setupPath(shopId)
    const had = new Set(before ? [path, ...photosOf(before)] : [])
    const has = new Set([path, ...photosOf(setup)])
    const text = JSON.stringify(setupJson(setup))
    const isWritten = () =>
      this.#files.write(path, text).then(
        () => true,
        () => false,
      )
    for (const file of has) if (!had.has(file)) await this.#kept.keep(file, KEEPER).catch(() => {})
    const isKept = (await isWritten()) || (await this.#cache.empty().then(isWritten))
    for (const file of had) if (!has.has(file)) await this.#kept.release(file, KEEPER).catch(() => {})
    // The photos that have just gone may have made room. Else a deleted page would come back with the next start.
    if (!isKept && !(await isWritten())) return undefined
    this.#unwritten.delete(shopId)
    this.#known.set(path, { text, setup })
    return this.#tell(shopId, before, setup)
  }

  async #tell(shopId: string, before: StockScanSetup | undefined, setup: StockScanSetup): Promise<StockScanSetup> {
    this.put(shopId, setup)
    if (keysIn(before) !== keysIn(setup)) await this.#writeOrder()
    this.#windows.post(TOPIC, shopId)
    return setup
  }

  /** Not its folder as a whole: another window may just have photographed a page of the next one. */
  async #remove(shopId: string): Promise<void> {
    const setup = await this.#read(shopId)
    const paths = [...(setup ? photosOf(setup) : []), setupPath(shopId)]
    for (const path of paths) await this.#kept.release(path, KEEPER).catch(() => {})
    this.#unwritten.delete(shopId)
    this.#known.delete(setupPath(shopId))
    this.put(shopId, undefined)
    await this.#writeOrder()
    this.#windows.post(TOPIC, shopId)
  }

  private put(shopId: string, setup: StockScanSetup | undefined) {
    const setups = new Map(this.setups)
    if (setup) setups.set(shopId, setup)
    else setups.delete(shopId)
    this.setups = setups
  }

  async #readOrder(): Promise<readonly string[]> {
    try {
      const keys: unknown = JSON.parse((await (await this.#files.read(QUEUE))?.text()) || '[]')
      return Array.isArray(keys) ? keys.map(String) : []
    } catch {
      return []
    }
  }

  /** Without it only the order is lost: what waits is told by the sheets themselves. */
  async #writeOrder(): Promise<void> {
    await this.#locks.exclusive(QUEUE, async () => {
      this.#order = await this.#readOrder()
      this.#order = this.waiting().map(({ shopId, sheet }) => keyOf(shopId, sheet))
      await this.#kept.keep(QUEUE, KEEPER).catch(() => {})
      await this.#files.write(QUEUE, JSON.stringify(this.#order)).catch(() => {})
    })
  }
}

const keyOf = (shopId: string, { kind }: SizeSheet) => `${shopId}|${kind}`

const waitingIn = ({ shopId, sheets }: StockScanSetup): WaitingSheet[] =>
  sheets.filter(isWaiting).map((sheet) => ({ shopId, sheet }))

const keysIn = (setup: StockScanSetup | undefined) =>
  setup
    ? waitingIn(setup)
        .map(({ sheet }) => sheet.kind)
        .join()
    : ''

const photosOf = ({ shopId, sheets }: StockScanSetup) =>
  sheets.flatMap(({ pages }) => pages.map(({ file }) => `${scanFolder(shopId)}/${file}`))
