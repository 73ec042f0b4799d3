import { observableRef, runInAction } from 'mobx'
import type { App } from '../App.ts'
import { InApp } from '../InApp.ts'
import { makeState } from '../makeState.ts'
import { AlreadyWritten } from './AlreadyWritten.ts'
import type { EntryShelf, LyingEntryAt } from './EntryShelf.ts'

/** The last entry of a form that its user has called the same as what is there. He may want it written after all. */
export class AsideEntry<E, Before> extends InApp {
  lying: LyingEntryAt<E, Before> | undefined = undefined
  readonly #shelf: EntryShelf<E, Before> | undefined

  constructor(app: App, shelf: EntryShelf<E, Before> | undefined) {
    super(app)
    this.#shelf = shelf
    makeState(this, { lying: observableRef })
  }

  /** He isn't asked about the same again. */
  async take(): Promise<LyingEntryAt<E, Before> | undefined> {
    const { lying } = this
    if (!lying) return undefined
    const { kept } = lying
    await this.app.get(AlreadyWritten).tellApart(kept.id, kept.there ?? [])
    runInAction(() => {
      this.lying = undefined
    })
    return { ...lying, kept: { ...kept, there: undefined } }
  }

  /** Another entry has taken its place as his last. */
  async drop(): Promise<void> {
    const { lying } = this
    this.lying = undefined
    if (!lying) return
    const { key, kept } = lying
    await this.#shelf
      ?.placeAt(key)
      .write(undefined, kept.id)
      .catch(() => {})
  }
}
