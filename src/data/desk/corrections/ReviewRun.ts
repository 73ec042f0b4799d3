import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { type CorrectionCode, CorrectionReplyFailure, failUnless } from './CorrectionReplyFailure.ts'

/** The steps of one review, one at a time. What comes after its item has changed counts for nothing. */
export class ReviewRun {
  readonly #action: Action
  readonly #stillCurrent: () => boolean

  constructor(app: Pick<App, 'session'>, stillCurrent: () => boolean) {
    this.#action = new Action(app)
    this.#stillCurrent = stillCurrent
    makeState(this)
  }

  get busy(): boolean {
    return this.#action.busy
  }

  /** Why the last step wasn't done. */
  get failure(): CorrectionCode | undefined {
    return (this.#action.error as CorrectionCode) || undefined
  }

  /** undefined when another step still runs, or `failure` says why. */
  run<T extends NonNullable<unknown>>(step: () => Promise<T>): Promise<Exclude<T, Refusal> | undefined> {
    return this.#action.run(async () => {
      try {
        failUnless(this.#stillCurrent(), 'changed')
        const result = await step()
        failUnless(this.#stillCurrent(), 'changed')
        return result
      } catch (error) {
        if (error instanceof CorrectionReplyFailure) return new Refusal(error.code)
        AppLogger.error('A review has failed', error)
        return new Refusal('unavailable' satisfies CorrectionCode)
      }
    })
  }
}
