import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { AccountDeletion, type KhataMitaoNatija } from '#data/people/account/AccountDeletion.ts'
import { LogoutService } from '#data/people/account/LogoutService.ts'
import { FirebasePhoneAuthService } from '#data/people/phone-code/FirebasePhoneAuthService.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { forgetPerson } from './forgetPerson.ts'

const NOTE_MS = 8000

/** From the question to the login, where nobody is signed in any more. */
export class DeleteAccountState extends InApp {
  readonly deletion: Action
  /** Set once the account is gone. */
  done: string | undefined = undefined
  private isAsking = false
  /** A try may have reached the server, and got no answer. */
  private mayBeGone = false

  constructor(app: App) {
    super(app)
    this.deletion = new Action(app)
    makeState(this, { deletion: false })
  }

  async ask(): Promise<void> {
    if (this.isAsking || this.deletion.busy) return
    this.isAsking = true
    const isSure = await confirm({
      as: 'sheet',
      title: this.text('pakka'),
      text: this.text('pakka_sub'),
      yes: this.text('haan'),
      no: this.text('nahi'),
      danger: true,
      yesTestId: 'khata-mitao-haan',
      noTestId: 'khata-mitao-nahi',
    })
    runInAction(() => {
      this.isAsking = false
    })
    if (isSure) await this.deletion.run(() => this.delete())
  }

  private async delete(): Promise<true | Refusal> {
    const person = this.person
    // Whoever has no account any more has no session: that is the answer that got lost.
    const stop = this.mayBeGone
      ? this.app.session.onExpired(() => {
          this.say(this.text('ho_gaya'))
          void forgetPerson(this.app, person)
        })
      : () => {}
    const end = await this.app.get(AccountDeletion).deleteAccount()
    stop()
    runInAction(() => {
      this.mayBeGone ||= end.mayBeDone === true
    })
    if (end.kind !== 'mitGaya') return new Refusal(this.whyNot(end))
    await this.leave(end.message ?? this.text('ho_gaya'))
    return true
  }

  private whyNot({ kind, message }: KhataMitaoNatija): string {
    return kind === 'abhiNahi' ? this.text('abhi_nahi') : (message ?? this.text('galti'))
  }

  private async leave(done: string): Promise<void> {
    this.done = done
    const app = this.app
    const { person } = this
    // All pages go with the session, this one too: the note has to stand at the login.
    const stop = app.session.onChange(() => {
      stop()
      this.say(done)
    })
    await app.get(LogoutService).logout()
    await forgetPerson(app, person)
    await app.get(FirebasePhoneAuthService).signOut()
  }

  private get person() {
    const { session } = this.app
    return { tenantId: session.getTenantId() ?? '', userId: session.getUserId() ?? '' }
  }

  private say(done: string) {
    snack(done, { tone: 'success', ms: NOTE_MS, testId: 'khata-mit-gaya' })
  }

  private text(name: string): string {
    return this.app.get(Bhasha).configText(`account.delete.${name}`)
  }
}
