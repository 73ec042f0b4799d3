import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { errorOrMessage } from '#core/server/errorWords.ts'
import { profileCalls } from '#data/people/account/profileCalls.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { peopleTexts } from '../texts/index.ts'

const EMPTY = { current: '', next: '', again: '' }
export type PasswordField = keyof typeof EMPTY

/** A new password. Only its length is checked; what else makes a good one is said on the page. */
export class PasswordState extends InApp {
  typed: Readonly<Record<PasswordField, string>> = EMPTY
  /** Whether he has tried already: from then on each field says what is wrong with it. */
  hasTried = false
  readonly changing: Action

  constructor(app: App) {
    super(app)
    this.changing = new Action(app)
    makeState(this, { changing: false })
  }

  get errors(): Readonly<Record<PasswordField, string>> {
    if (!this.hasTried) return EMPTY
    const { current, next, again } = this.typed
    const short = next.length < 8 ? this.t.passwordTooShort : ''
    const other = again === next ? '' : this.t.passwordsDiffer
    return {
      current: current ? '' : this.t.enterCurrentPassword,
      next: next ? short : this.t.enterNewPassword,
      again: again ? other : this.t.repeatNewPassword,
    }
  }

  type(field: PasswordField, text: string) {
    this.typed = { ...this.typed, [field]: text }
  }

  async change(): Promise<true | undefined> {
    this.hasTried = true
    const { current, next } = this.typed
    const isChanged = await this.changing.run(async () => {
      // What the last try was refused for no longer stands beside it.
      if (Object.values(this.errors).some(Boolean)) return new Refusal('')
      const answer = await profileCalls.changePassword(this.app, current, next)
      const { success, mayHaveArrived, statusCode = 0, body = {} } = answer
      if (success) return true
      if (mayHaveArrived && (statusCode === 0 || statusCode >= 500)) return new Refusal(this.t.passwordUnknown)
      // Elsewhere a text about passwords is a developer's own, and hidden. Here it says which of the two was wrong.
      const said = statusCode === 400 || statusCode === 401 ? errorOrMessage(body) : undefined
      return new Refusal(failureText(this.app.get(Bhasha), said ? { said } : answer, this.t.passwordNotChanged))
    })
    if (isChanged) this.empty()
    return isChanged || undefined
  }

  private get t() {
    return this.app.get(Bhasha).of(peopleTexts)
  }

  private empty() {
    this.typed = EMPTY
    this.hasTried = false
  }
}
