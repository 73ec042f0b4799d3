import { runInAction } from 'mobx'
import type { App } from '../App.ts'
import { InApp } from '../InApp.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { makeState } from '../makeState.ts'
import type { EntryId } from './EntryId.ts'
import type { EntryPlace, KeptEntry } from './KeptEntry.ts'

/** Whether one entry lies on the phone, and in which window it is sent. Without a `place` it ends with the app. */
export class EntryKeeping<E, Before> extends InApp {
  /** As it was last sent. */
  isKept = false
  place: EntryPlace<E, Before> | undefined

  constructor(app: App, place: EntryPlace<E, Before> | undefined) {
    super(app)
    this.place = place
    makeState(this, { place: false })
  }

  /** In one window at a time. undefined: the phone has refused the lock, and nothing has begun. */
  async alone<End>(step: () => Promise<End>): Promise<End | undefined> {
    try {
      const { locks } = this.app.platform
      return await (this.place ? locks.exclusive(`entry:${this.place.key}`, step) : step())
    } catch (error) {
      AppLogger.error('An entry could not be sent', error)
      return undefined
    }
  }

  /** undefined: it needn't lie there any more. */
  async write(kept: KeptEntry<E, Before> | undefined, id: EntryId): Promise<void> {
    let isKept = false
    try {
      await this.place?.write(kept, id)
      isKept = kept !== undefined && this.place !== undefined
    } catch (error) {
      AppLogger.error('The phone can’t keep an entry, or forget it', error)
    }
    runInAction(() => {
      this.isKept = isKept
    })
  }

  /** Another window may have ended it, or gone on with another one. */
  async liesHere(id: EntryId): Promise<boolean> {
    const there = await this.place?.idThere().catch(() => id)
    return !this.place || there === id
  }
}
