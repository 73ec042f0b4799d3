import { runInAction } from 'mobx'
import type { App } from '../App.ts'
import { makeState } from '../makeState.ts'
import { type EntryId, newEntryId } from '../pending/EntryId.ts'

/** Answered by work that wasn't done, with the words that tell the user why. */
export class Refusal {
  readonly why: string

  constructor(why: string) {
    this.why = why
  }
}

/**
 * One thing that the user does: while it runs, a second tap does nothing. It is made with its screen, and ends with the
 * session: what was begun for one person is told to no other.
 */
export class Action {
  busy = false
  /** Why the last try wasn't done. */
  error = ''
  #tried: string | undefined
  #id = newEntryId()
  readonly #isCurrent: () => boolean

  constructor({ session }: Pick<App, 'session'>) {
    this.#isCurrent = session.sameAsNow()
    makeState(this)
  }

  /** Answers what the work has; undefined when it wasn't done, or nobody waits for it any more. */
  async run<T extends NonNullable<unknown>>(work: () => Promise<T>): Promise<Exclude<T, Refusal> | undefined> {
    if (this.busy || !this.isCurrent) return undefined
    this.busy = true
    this.error = ''
    try {
      const end = await work()
      if (!this.isCurrent) return undefined
      if (!(end instanceof Refusal)) {
        this.#tried = undefined
        return end as Exclude<T, Refusal>
      }
      runInAction(() => {
        this.error = end.why
      })
      return undefined
    } finally {
      runInAction(() => {
        this.busy = false
      })
    }
  }

  /** The same as long as the same is tried. Under the id of a lost answer the server would take another wish for done. */
  idFor(what: unknown): EntryId {
    const wanted = JSON.stringify(what)
    if (wanted !== this.#tried) this.#id = newEntryId()
    this.#tried = wanted
    return this.#id
  }

  /** false once the session has changed. */
  get isCurrent(): boolean {
    return this.#isCurrent()
  }
}
