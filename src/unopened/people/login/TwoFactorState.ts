/*
 * Cleans what is typed for the second factor and exchanges it, with the pending token of the first
 * step, for a login. `verify` does nothing until `isComplete` holds, and a refusal empties the
 * field for the next try. The login goes back to the caller of `verify`; nothing is closed here.
 */
import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { VerifyOtpResponse } from '#data/people/account/authRecords.ts'
import { verifyTwoFactor } from '#unopened/people/account/verifyTwoFactor.ts'
import { whyNotSignedIn } from './whyNotSignedIn.ts'

const RECOVERY_LENGTH = 'xxxxx-xxxxx'.length

/** The second factor: a code of the authenticator app, or one of those that were saved for the day when it is lost. */
export class TwoFactorState extends InApp {
  code = ''
  usesRecovery = false
  busy = false
  error = ''
  readonly #haptics = this.app.platform.haptics
  readonly #pendingToken: string

  constructor(app: App, pendingToken: string) {
    super(app)
    this.#pendingToken = pendingToken
    makeState(this)
  }

  get isComplete(): boolean {
    return this.code.length === (this.usesRecovery ? RECOVERY_LENGTH : 6)
  }

  type(text: string) {
    const allowed = this.usesRecovery ? /[^a-z0-9-]/g : /\D/g
    // Cuts after cleaning, so stray characters take no place: `00000x0` becomes `000000`.
    this.code = text.replace(allowed, '').slice(0, this.usesRecovery ? RECOVERY_LENGTH : 6)
    this.error = ''
  }

  switchMode() {
    this.usesRecovery = !this.usesRecovery
    this.code = ''
    this.error = ''
  }

  /** Answers the login. */
  async verify(): Promise<VerifyOtpResponse | undefined> {
    if (!this.isComplete || this.busy) return undefined
    this.busy = true
    this.error = ''
    const answer = await verifyTwoFactor(this.app, this.code, this.#pendingToken)
    this.#haptics.heavy()
    // `busy` stays true after a login, so a further tap cannot send the same code again.
    if (answer?.isLogin) return answer
    runInAction(() => {
      this.busy = false
      this.error = whyNotSignedIn(this.app, 'Invalid two-factor code')
      this.code = ''
    })
    return undefined
  }
}
