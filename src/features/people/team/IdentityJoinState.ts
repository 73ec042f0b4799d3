/*
 * Leads the holder of a phone number through consent and a one-time code into the team. `send`
 * requests the code and keeps its verification id, `verify` turns the typed code into a proof, and
 * either may end in `join`, which passes the proof to the input's `onVerified`. Both run inside
 * `work`, so one Action carries the busy state and the refusals. `close` stops the countdown and
 * drops the proof.
 */
import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { makeState } from '#core/makeState.ts'
import { ApiException } from '#core/server/ApiException.ts'
import { V2OtpGalti } from '#data/people/phone-code/FirebaseV2PhoneOtp.ts'
import { MembershipPhoneOtp } from '#data/people/phone-code/MembershipPhoneOtp.ts'
import { CODE_PAUSE_SECONDS } from '#data/people/phone-code/OtpRequestPolicy.ts'
import { phoneServiceText } from '#data/people/phone-code/phoneServiceText.ts'
import { ResendCountdown } from '#data/people/phone-code/ResendCountdown.ts'
import { phoneCodeTexts } from '#data/people/phone-code/texts/index.ts'
import { teamTexts } from '#data/people/team/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { JoinInput } from './doors.ts'

/** From the holder's consent over the code on his phone to his place in the team. */
export class IdentityJoinState {
  hasConsent = false
  makeDefault = true
  code = ''
  readonly step: Action
  hasJoined = false
  readonly countdown: ResendCountdown
  private verificationId: string | undefined = undefined
  /** A code can be checked once. What it has proved serves until he has joined. */
  #proof: string | undefined
  readonly #input: JoinInput
  readonly #otp: MembershipPhoneOtp
  readonly #bhasha: Bhasha

  constructor(app: App, input: JoinInput) {
    this.#input = input
    this.#otp = new MembershipPhoneOtp(app)
    this.countdown = new ResendCountdown(app.platform.clock)
    this.#bhasha = app.get(Bhasha)
    this.step = new Action(app)
    makeState(this, { countdown: false, step: false })
  }

  get isCodeSent(): boolean {
    return this.verificationId !== undefined
  }

  get maySend(): boolean {
    return this.hasConsent && !this.step.busy && this.countdown.secondsLeft === 0
  }

  /**
   * Before a code is out, going on means sending, so the countdown counts. Afterwards it means
   * checking: with 20 seconds left `maySend` is false, yet a code can still be entered and
   * checked.
   */
  get mayGoOn(): boolean {
    return this.isCodeSent ? this.hasConsent && !this.step.busy : this.maySend
  }

  setConsent(hasConsent: boolean) {
    this.hasConsent = hasConsent
  }

  setMakeDefault(makeDefault: boolean) {
    this.makeDefault = makeDefault
  }

  /**
   * Another code needs its own proof; with the old one kept, `verify` would join whatever was
   * typed.
   */
  setCode(code: string) {
    this.code = code
    this.#proof = undefined
  }

  async send(): Promise<void> {
    if (!this.maySend) return
    await this.work(async () => {
      const { error, pause, idToken, verificationId } = await this.#otp.send(this.#input.request.phone ?? '')
      // A token can come back at once, without any code to type; it is a proof like any other.
      if (idToken) return this.join(idToken)
      // A pause is no refusal: the step ends well, and the countdown keeps `maySend` false until
      // it reaches 0.
      if (pause) return this.countdown.start(pause.seconds, true)
      if (error || !verificationId) return new Refusal(phoneServiceText(this.#bhasha, error ?? 'unknown'))
      return this.expectCode(verificationId)
    })
  }

  async verify(): Promise<void> {
    const { verificationId, code } = this
    if (!verificationId || !this.mayGoOn) return
    await this.work(async () => {
      // Exactly six digits: "12345" or "12 456" is refused before a check is spent on it.
      if (!/^\d{6}$/.test(code)) return new Refusal(this.#bhasha.of(phoneCodeTexts).sixDigitsNeeded)
      // If joining failed after a good code, the next try takes the kept proof and skips the
      // check.
      return this.join(this.#proof ?? (await this.check(verificationId, code)))
    })
  }

  /** Nothing of the member's number outlives the sheet. */
  close() {
    this.countdown.stop()
    this.#proof = undefined
    void this.#otp.close()
  }

  private expectCode(verificationId: string) {
    this.verificationId = verificationId
    // Also clears the proof, so after a new code is sent only that code counts.
    this.setCode('')
    this.countdown.start(CODE_PAUSE_SECONDS)
  }

  private async check(verificationId: string, code: string): Promise<string> {
    try {
      return await this.#otp.verify(verificationId, code)
    } finally {
      // Else the next request for this number would be answered without asking its holder.
      await this.#otp.close()
    }
  }

  private async join(proof: string): Promise<void> {
    // Kept before anything can stop or fail below, so that a later `verify` can use it.
    this.#proof = proof
    // Consent may have been withdrawn while the code was sent or checked; then nobody joins and
    // `hasJoined` stays false.
    if (!this.hasConsent) return
    await this.#input.onVerified(proof, this.makeDefault)
    // After an `await` the code no longer runs inside a MobX action, so the change needs one of
    // its own.
    runInAction(() => {
      this.hasJoined = true
    })
  }

  private async work(run: () => Promise<Refusal | void>): Promise<void> {
    await this.step.run(async () => {
      try {
        // A run that returns nothing counts as true; a Refusal passes through as it is.
        return (await run()) ?? true
      } catch (failure) {
        return new Refusal(this.textOf(failure))
      }
    })
  }

  private textOf(failure: unknown): string {
    const t = this.#bhasha.of(teamTexts)
    if (failure instanceof V2OtpGalti) {
      return failure.code === 'unknown' ? t.staffNotAdded : phoneServiceText(this.#bhasha, failure.code)
    }
    if (!(failure instanceof ApiException)) return t.staffNotAdded
    // No status is told as missing internet, 403 as not being allowed to add staff, and others
    // such as 500 as not added for now.
    const { statusCode } = failure.answer
    if (statusCode === 403) return t.cannotAddStaff
    return statusCode === undefined ? this.#bhasha.of(commonTexts).noInternet : t.notAddedNow
  }
}
