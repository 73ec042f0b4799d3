import type { App } from '../App.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import { SureSave } from './SureSave.ts'

interface Compared<Seen> {
  /** What the server shows now of whatever the write changes; undefined when that can't be said. */
  readonly see: () => Promise<Seen | undefined>
  readonly send: () => Promise<ApiResponse>
  /** Whether the write is in what is there now. undefined: what has changed may be somebody else's work. */
  readonly isDone: (now: Seen, before: Seen) => boolean | undefined
  /** Asked before each try: why nothing is sent. Before a later one, others may have done the same meanwhile. */
  readonly hindrance?: () => Promise<ApiResponse | undefined>
}

/**
 * A `SureSave` for what the server gives no id: it is looked at right before it is sent, and what has come since then
 * is the proof.
 */
export class ComparedSave<Seen> {
  readonly saving: SureSave
  /** As it was before the first try. */
  before: Seen | undefined
  /**
   * Called right before the first try, also of one that was brought back: for a draft that must remember `before` when
   * the app ends. It may answer why nothing is sent.
   */
  keep: () => Promise<ApiResponse | undefined | void> = async () => {}
  #isBroughtBack = false
  readonly #start: Seen | undefined

  /** `start`: what is there for certain, so that nobody has to look first. `draft`: as for a `SureSave`. */
  constructor(app: App, { start, draft }: { start?: Seen; draft?: string } = {}) {
    this.saving = new SureSave(app, undefined, draft)
    this.#start = start
  }

  /** For what was on its way when the app ended: the next `save` must be the same again, and looks first. */
  resume(before: Seen) {
    this.before = before
    this.#isBroughtBack = true
    this.saving.resumeAsKept()
  }

  save({ see, send, isDone, hindrance }: Compared<Seen>) {
    if (!this.saving.locked) this.before = this.#start
    return this.saving.save(
      async () => {
        const isFirst = this.before === this.#start
        // The window that sent it first may live on: refused there, it would be sent once more.
        const mustKeep = isFirst || this.#isBroughtBack
        this.before ??= await see()
        // Without it nobody could tell afterwards whether a lost answer was a yes.
        if (this.before === undefined) return ApiResponse.notSent()
        const refusal = await hindrance?.()
        if (refusal) return refusal
        this.#isBroughtBack = false
        return (mustKeep ? await this.keep() : undefined) ?? send()
      },
      async () => {
        const now = await see()
        const isThere = now === undefined || this.before === undefined ? undefined : isDone(now, this.before)
        return isThere === undefined ? undefined : { isDone: isThere }
      },
    )
  }
}
