import { makeAutoObservable } from 'mobx'
import { profileCalls } from '#classic/data/people/account/profileCalls.ts'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'

const EMPTY = { current: '', next: '', again: '' }
export type PasswordField = keyof typeof EMPTY

const UNKNOWN =
  'No answer came, so your password may have changed already. Try again: if the current one is refused, the new one counts.'

/** A new password. Only its length is checked; what else makes a good one is said on the page. */
export class PasswordState {
  typed: Readonly<Record<PasswordField, string>> = EMPTY
  /** Whether he has tried already: from then on each field says what is wrong with it. */
  hasTried = false
  readonly changing: Action
  readonly #app: App

  constructor(app: App) {
    this.#app = app
    this.changing = new Action(app)
    makeAutoObservable(this, { changing: false }, { autoBind: true })
  }

  get errors(): Readonly<Record<PasswordField, string>> {
    if (!this.hasTried) return EMPTY
    const { current, next, again } = this.typed
    const short = next.length < 8 ? 'Password must be at least 8 characters' : ''
    const other = again === next ? '' : 'Passwords do not match'
    return {
      current: current ? '' : 'Please enter current password',
      next: next ? short : 'Please enter new password',
      again: again ? other : 'Please confirm password',
    }
  }

  type(field: PasswordField, text: string) {
    this.typed = { ...this.typed, [field]: text }
  }

  async change(): Promise<true | undefined> {
    this.hasTried = true
    if (Object.values(this.errors).some(Boolean)) return undefined
    const { current, next } = this.typed
    const isChanged = await this.changing.run(async () => {
      const {
        isSuccess,
        mayHaveArrived,
        statusCode = 0,
        body,
        message,
      } = await profileCalls.changePassword(this.#app, current, next)
      if (isSuccess) return true
      if (mayHaveArrived && (statusCode === 0 || statusCode >= 500)) return new Refusal(UNKNOWN)
      // Elsewhere a text about passwords is a developer's own, and hidden. Here it says which of the two was wrong.
      const said = statusCode === 400 && typeof body?.error === 'string' ? body.error : message
      return new Refusal(said || 'Your password could not be changed. Please try again.')
    })
    if (isChanged) this.empty()
    return isChanged || undefined
  }

  private empty() {
    this.typed = EMPTY
    this.hasTried = false
  }
}
