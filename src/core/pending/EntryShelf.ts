import type { App } from '../App.ts'
import type { DraftBox } from '../drafts/DraftBox.ts'
import { typedForms } from '../drafts/typedForms.ts'
import { InApp } from '../InApp.ts'
import { JsonFields, type JsonObject, type Read } from '../json/JsonFields.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import type { EntryId } from './EntryId.ts'
import { type EntryPlace, type KeptEntry, readKeptEntry } from './KeptEntry.ts'
import { type OlderEntry, olderEntries } from './olderEntries.ts'

interface ShelfRules<E> {
  readonly form: string
  readonly read: Read<E> | undefined
  readonly photosIn: ((typed: JsonFields) => readonly string[]) | undefined
  readonly older: readonly OlderEntry<E>[]
}

export interface LyingEntryAt<E, Before> {
  readonly key: string
  readonly kept: KeptEntry<E, Before>
}

interface Lying<E, Before> {
  readonly found: LyingEntryAt<E, Before> | undefined
  readonly aside: LyingEntryAt<E, Before> | undefined
  readonly lost: boolean
}

/** Where the entries of one form lie on the phone, side by side: a second one may be begun while the first is in doubt. */
export class EntryShelf<E, Before> extends InApp {
  readonly #rules: ShelfRules<E>
  readonly #box: DraftBox<JsonObject>
  readonly #name: string

  constructor(app: App, rules: ShelfRules<E>) {
    super(app)
    this.#rules = rules
    this.#name = `${app.session.getUserId()}:${rules.form}`
    this.#box = typedForms(app)
  }

  newPlace = (): EntryPlace<E, Before> => this.placeAt(`${this.#name}:${crypto.randomUUID()}`)

  placeAt(key: string): EntryPlace<E, Before> {
    return {
      key: this.#name,
      write: (kept) => (kept ? this.#box.save(key, this.#recordOf(kept)) : this.#box.remove(key)),
      idThere: async () => (await this.#box.get(key))?.id as EntryId | undefined,
    }
  }

  /**
   * With which one the form begins: the oldest that may have arrived, else the newest that is half typed. `aside`: the
   * last one that its user has called the same as what is there. `lost`: one that can't be read is told once, and deleted.
   */
  async first(waits: (typed: JsonFields) => boolean): Promise<Lying<E, Before>> {
    const older = await this.#takeOlder()
    void this.#box.dropExpired().catch(() => {})
    const all = await this.#box.entries(this.#name)
    const own = all.filter(([key]) => key === this.#name || key.startsWith(`${this.#name}:`))
    const readable: LyingEntryAt<E, Before>[] = []
    for (const [key, record] of own) {
      const kept = this.#read(record)
      if (kept) readable.push({ key, kept })
      else await this.#box.remove(key)
    }
    readable.sort((a, b) => a.kept.savedAt.getTime() - b.kept.savedAt.getTime())
    const aside = readable.findLast(({ kept }) => kept.there)
    const open = readable.filter(({ kept }) => !kept.there)
    const found =
      open.find(({ kept }) => kept.tries.length > 0) ?? open.findLast(({ kept }) => waits(new JsonFields(kept.typed)))
    return { found, aside, lost: older.lost || readable.length < own.length }
  }

  async #takeOlder(): Promise<{ lost: boolean }> {
    let lost = false
    for (const place of this.#rules.older) {
      for (const { kept, forget } of await olderEntries<E, Before>(this.app, place, this.#rules)) {
        lost ||= !kept
        // On a full disk it stays where it is: it would be gone with the app.
        const moved = kept && this.#box.save(`${this.#name}:${kept.id}`, this.#recordOf(kept))
        await moved?.then(forget, () => {})
        if (!kept) await forget()
      }
    }
    return { lost }
  }

  #read(record: JsonObject): KeptEntry<E, Before> | undefined {
    try {
      return readKeptEntry(new JsonFields(record), this.#rules.read)
    } catch (error) {
      AppLogger.error('What was entered can’t be read any more', error)
      return undefined
    }
  }

  #recordOf(kept: KeptEntry<E, Before>): JsonObject {
    const all = [kept.typed, ...kept.tries.map(({ typed }) => typed)]
    const photos = all.flatMap((typed) => this.#rules.photosIn?.(new JsonFields(typed)) ?? [])
    return { ...kept, photos: [...new Set(photos)] }
  }
}
