import type { App } from '../App.ts'
import { ApiResponse } from '../server/ApiResponse.ts'
import type { EntryId } from './EntryId.ts'
import type { SentOnce } from './SentOnce.ts'
import { SENT_ELSEWHERE, SureSave } from './SureSave.ts'

interface Compared<Seen> {
  /** Reads from the server what the write changes; undefined when it can't be read. */
  readonly see: () => Promise<Seen | undefined>
  readonly send: (id: EntryId) => Promise<ApiResponse>
  /** Whether `now` shows that the write has arrived. undefined: what has changed may be somebody else's work. */
  readonly isDone: (now: Seen, before: Seen) => boolean | undefined
  /** Called before each try. An answer says why nothing may be sent: a colleague may have done the same meanwhile. */
  readonly hindrance?: () => Promise<ApiResponse | undefined>
}

/**
 * A `SureSave` for a write that can't be found by an id. What the server has is read right before sending, and compared
 * afterwards: the difference shows whether the write has arrived.
 */
export class ComparedSave<Seen> {
  readonly saving: SureSave
  /** What the server had before the first try. */
  before: Seen | undefined
  /**
   * Called right before the first try, and before the first one after `resume`: for a draft that must remember `before`
   * when the app ends. An answer says why nothing may be sent.
   */
  keep: () => Promise<ApiResponse | undefined | void> = async () => {}
  #isBroughtBack = false
  readonly #start: Seen | undefined

  /** `start`: what the server has, where that is certain and needn't be read first. `once`: as for a `SureSave`. */
  constructor(app: App, { start, once }: { start?: Seen; once?: SentOnce | undefined } = {}) {
    this.saving = new SureSave(app, once)
    this.#start = start
  }

  /**
   * For a write that was being sent when the app ended. The next `save` must bring the same write, and first looks
   * whether the server has it.
   */
  resume(id: EntryId, before: Seen) {
    this.before = before
    this.#isBroughtBack = true
    this.saving.resumeAsKept(id)
  }

  save({ see, send, isDone, hindrance }: Compared<Seen>) {
    if (!this.saving.locked) this.before = this.#start
    return this.saving.save(
      async (id) => {
        const isFirst = this.before === this.#start
        // Also after `resume`: it is sent from here now. The window that sent it first may still be open, and would send
        // it again after a refusal.
        const mustKeep = isFirst || this.#isBroughtBack
        this.before ??= await see()
        // Without `before` nobody could find out after a lost answer whether the write has arrived.
        if (this.before === undefined) return ApiResponse.notSent()
        const refusal = await hindrance?.()
        if (refusal) return refusal
        this.#isBroughtBack = false
        if (mustKeep) {
          const { once } = this.saving
          if (once.isSentElsewhere) return ApiResponse.notSent(SENT_ELSEWHERE)
          once.sending()
          const hindered = await this.keep()
          if (hindered) return hindered
        }
        return send(id)
      },
      async () => {
        const now = await see()
        const isThere = now === undefined || this.before === undefined ? undefined : isDone(now, this.before)
        return isThere === undefined ? undefined : { isDone: isThere }
      },
    )
  }
}
