import type { Box, BoxValue } from '#platform/boxes/Boxes.ts'
import type { App } from '../App.ts'
import { KeyedQueue } from '../async/KeyedQueue.ts'
import { KeptFiles } from '../files/KeptFiles.ts'
import { InApp } from '../InApp.ts'
import { JsonFields } from '../json/JsonFields.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import type { EntryId } from '../pending/EntryId.ts'
import { PuraniAppSafai } from '../session/PuraniAppSafai.ts'
import { Unwritten } from './Unwritten.ts'

interface DraftRules<D extends object> {
  read(json: JsonFields): D
  expired(draft: D, now: Date): boolean
  /** Photos and papers of the draft: they stay on the phone as long as it names them. */
  files?(draft: D): readonly string[]
}

/** Half-done work of one kind, on the phone's disk. Keys of one person begin with his id and ":". */
export class DraftBox<D extends object> extends InApp {
  private readonly name: string
  private readonly rules: DraftRules<D>
  private readonly clock = this.app.platform.clock
  private readonly files = this.app.get(KeptFiles)
  private readonly fileTurns = new KeyedQueue()
  private readonly kept = new Set<string>()
  private readonly open: () => Promise<Box>
  private opening: Promise<Box> | undefined
  private box: Box | undefined
  private readonly unwritten = this.app.get(Unwritten)

  constructor(app: App, name: string, rules: DraftRules<D>) {
    super(app)
    this.name = name
    this.rules = rules
    const { boxes } = app.platform
    const cleanUp = app.get(PuraniAppSafai)
    this.open = async () => {
      await cleanUp.kholneSePehle(`hive:${name}`)
      this.box = boxes.open(name)
      return this.box
    }
  }

  /**
   * Once the box is open, the write begins in this very call: a page that goes gives no second moment. A throw: the disk
   * refuses it, and it is there only as long as the app runs.
   */
  save(key: string, draft: D): Promise<void> {
    return this.change(key, JSON.stringify(draft), this.filesOf(draft))
  }

  remove(key: string): Promise<void> {
    return this.change(key, undefined, [])
  }

  /** Once this entry is over. The next one may lie there by now, from another window. */
  async removeEntry(key: string, id: EntryId): Promise<void> {
    const lying: { readonly id?: unknown } | undefined = await this.get(key)
    if (lying?.id === id) await this.remove(key)
  }

  /** undefined too when it can't be read or is too old. */
  async get(key: string): Promise<D | undefined> {
    const draft = this.read(await this.valueAt(key))
    return draft && !this.isExpired(draft) ? draft : undefined
  }

  withPrefix = async (prefix: string): Promise<D[]> => (await this.entries(prefix)).map(([, draft]) => draft)

  /** What this person has left open, the newest first. None when the disk can't be read: nobody needs a draft to begin. */
  async own(prefix: string, timeOf: (draft: D) => Date): Promise<D[]> {
    const userId = this.app.session.getUserId()
    if (!userId) return []
    const drafts = await this.withPrefix(`${userId}:${prefix}`).catch((error): D[] => {
      AppLogger.error(`What lies in ${this.name} can’t be read`, error)
      return []
    })
    return drafts.sort((a, b) => timeOf(b).getTime() - timeOf(a).getTime())
  }

  /** With their keys. One that can't be read hides no other. */
  async entries(prefix: string): Promise<[key: string, D][]> {
    const box = await this.opened()
    const unwritten = this.unwritten.of(this.name, prefix)
    return [...new Map<string, BoxValue | undefined>([...(await box.withPrefix(prefix)), ...unwritten])].flatMap(
      ([key, value]) => {
        const draft = this.read(value)
        return draft && !this.isExpired(draft) ? [[key, draft]] : []
      },
    )
  }

  /** What can't be read stays: a newer version of the app may know it. */
  async dropExpired(): Promise<void> {
    for (const key of await (await this.opened()).keys()) {
      // Read one by one: its owner may have begun anew while the others were deleted.
      const draft = this.read(await this.valueAt(key))
      if (draft && this.isExpired(draft)) await this.remove(key)
    }
  }

  private change(key: string, text: string | undefined, named: readonly string[]): Promise<void> {
    const write = async (box: Box) => {
      const old = this.rules.files && box.get(key)
      const written = text === undefined ? box.delete(key) : box.put(key, text)
      await this.unwritten.until(this.name, key, text, written)
      if (old) await this.fileTurns.run(key, async () => this.keepOnly(key, named, this.filesIn(await old)))
    }
    return this.box ? write(this.box) : this.opened().then(write)
  }

  private async valueAt(key: string): Promise<BoxValue | undefined> {
    const box = await this.opened()
    const unwritten = new Map(this.unwritten.of(this.name, key))
    return unwritten.has(key) ? unwritten.get(key) : box.get(key)
  }

  private async keepOnly(key: string, named: readonly string[], before: readonly string[]) {
    const by = `draft:${this.name}:${key}`
    for (const path of named) {
      if (!this.kept.has(by + path)) await this.files.keep(path, by)
      this.kept.add(by + path)
    }
    for (const path of before) {
      if (named.includes(path)) continue
      await this.files.release(path, by)
      this.kept.delete(by + path)
    }
  }

  private opened(): Promise<Box> {
    this.opening ??= this.open().finally(() => {
      if (!this.box) this.opening = undefined
    })
    return this.opening
  }
  private isExpired = (draft: D) => this.rules.expired(draft, this.clock.now())
  private filesOf = (draft: D) => this.rules.files?.(draft) ?? []

  private filesIn(value: BoxValue | undefined): readonly string[] {
    const draft = this.rules.files && this.read(value)
    return draft ? this.filesOf(draft) : []
  }

  private read(value: BoxValue | undefined): D | undefined {
    if (typeof value !== 'string') return undefined
    try {
      return this.rules.read(new JsonFields(JSON.parse(value)))
    } catch {
      return undefined
    }
  }
}

/** Whole hours, as ages of drafts are counted: 24 h 59 min is 24. */
export const wholeHoursSince = (savedAt: Date, now: Date): number =>
  Math.floor((now.getTime() - savedAt.getTime()) / 3_600_000)
