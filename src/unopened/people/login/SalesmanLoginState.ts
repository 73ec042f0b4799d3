/*
 * Runs a phone sign-in as a machine of four stages. request brings either a verification id, for
 * which the user types a code, or an idToken at once; exchange takes the proof to the server, and
 * follow closes the page towards home or the firm's form. A device limit leads through makeRoom, a
 * second factor through withSecondFactor. begin and end move stage and error together, and no step
 * leads on to the next after an await unless #isShown still holds.
 */
import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { DeviceLimitError, VerifyOtpResponse } from '#data/people/account/authRecords.ts'
import { PhoneProof } from '#data/people/phone-code/PhoneProof.ts'
import { ResendCountdown } from '#data/people/phone-code/ResendCountdown.ts'
import { RegistrationTokenStore } from '#unopened/people/account/RegistrationTokenStore.ts'
import { chooseSession, withSecondFactor } from './afterProof.ts'
import { firebaseErrorText } from './firebaseErrorText.ts'
import type { NextPlace } from './screens.ts'
import { whyNotSignedIn } from './whyNotSignedIn.ts'

/**
 * 'idle' and 'otpSent' wait for the user; the other two are busy. Which busy stage is chosen
 * decides whether the code field stays visible.
 */
type Stage = 'idle' | 'sendingOtp' | 'otpSent' | 'verifying'

const NOT_SENT = 'OTP नहीं भेज पाए, दोबारा कोशिश करें।'
const FORCE_FAILED = 'Login failed. Please try again.'

/** Number and code on one page. */
export class SalesmanLoginState extends InApp {
  stage: Stage = 'idle'
  phone = ''
  code = ''
  error = ''
  readonly countdown: ResendCountdown
  /**
   * Filled while a sent code can be checked. exchange also goes by it to tell which stage to
   * return to.
   */
  #verificationId = ''
  #isShown = false
  readonly #auth = this.app.get(AuthProvider)
  /**
   * Keeps the proof between tries, so that a failure of the server after a correct code doesn't
   * cost the user a new one.
   */
  readonly #proof: PhoneProof
  readonly #newNumbers = this.app.get(RegistrationTokenStore)
  readonly #close: (next: NextPlace) => void

  constructor(app: App, close: (next: NextPlace) => void) {
    super(app)
    this.#proof = new PhoneProof(app)
    this.#close = close
    this.countdown = new ResendCountdown(app.platform.clock)
    makeState(this, { countdown: false })
  }

  get busy(): boolean {
    return this.stage === 'sendingOtp' || this.stage === 'verifying'
  }

  /** The field of the code is open. */
  get hasCode(): boolean {
    return this.stage === 'otpSent' || this.stage === 'verifying'
  }

  /** When the page is shown. The answer is for its end. */
  start(): () => void {
    this.#isShown = true
    this.#auth.prepare()
    void this.#proof.otp.prepare()
    // The countdown is new with the page, but a pause from earlier requests may still be running;
    // this picks it up.
    this.followPause()
    return () => {
      this.#isShown = false
      this.countdown.stop()
    }
  }

  setPhone(phone: string) {
    this.phone = phone
    this.error = ''
    // A proof belongs to the number it was made for. If it stayed, the next sendCode would
    // exchange it under the new number.
    this.#proof.drop()
  }

  setCode(code: string) {
    this.code = code
    this.error = ''
  }

  async sendCode(): Promise<void> {
    if (this.stage !== 'idle') return
    if (this.phone.length !== 10) {
      this.error = 'Enter a valid 10-digit phone number'
      return
    }
    // Proved already, only the server has failed.
    if (this.#proof.idToken) return this.exchange()
    // Stands after the test for a proof: a pause holds back new requests, but not a proof already
    // in hand.
    if (this.countdown.secondsLeft > 0) return
    await this.request('sendingOtp', () => NOT_SENT)
  }

  async resend(): Promise<void> {
    if (this.stage !== 'otpSent' || this.countdown.secondsLeft > 0) return
    // verify looks for a proof first, so an old one left here would be exchanged in place of the
    // new code.
    this.#proof.drop()
    // Uses 'verifying' and not 'sendingOtp', because hasCode would turn false and the code field
    // would vanish during the request.
    await this.request('verifying', firebaseErrorText)
  }

  async verify(): Promise<void> {
    if (this.stage !== 'otpSent') return
    // The code was accepted earlier and only the exchange failed, so it isn't checked a second
    // time.
    if (this.#proof.idToken) return this.exchange()
    if (this.code.length !== 6) return this.end('otpSent', 'Enter the complete 6-digit OTP')
    if (!this.#verificationId) return this.end('otpSent', 'Session expired. Please resend OTP.')
    this.begin('verifying')
    let idToken: string
    try {
      idToken = await this.#proof.otp.verify(this.#verificationId, this.code)
    } catch (error) {
      return this.end('otpSent', refusedCodeText((error as { code?: string }).code ?? ''))
    }
    if (this.#isShown) await this.exchange(idToken)
  }

  changeNumber() {
    // With the old id left in place, a later exchange would return to 'otpSent' for a number that
    // got no code. The countdown runs on, so changing the number doesn't shorten the pause.
    this.#verificationId = ''
    this.#proof.drop()
    this.code = ''
    this.end('idle')
  }

  /** A code, or the proof of a number that needs none. */
  private async request(meanwhile: Stage, refused: (code: string) => string) {
    // 'idle' from sendCode, 'otpSent' from resend. A failed resend thus returns to the open code
    // field with the earlier id untouched.
    const before = this.stage
    this.begin(meanwhile)
    const { verificationId, idToken, error = 'unknown' } = await this.#proof.otp.sendCode(`+91${this.phone}`)
    if (!this.#isShown) return
    this.followPause()
    if (idToken) return this.exchange(idToken)
    // A paused request gets no error text, since the countdown started above already tells how
    // long to wait.
    if (!verificationId) return this.end(before, error === 'request-paused' ? '' : refused(error))
    // One action for all of it, so the page doesn't show the new stage with the old code.
    runInAction(() => {
      this.#verificationId = verificationId
      this.code = ''
      this.end('otpSent')
    })
  }

  private async exchange(idToken?: string) {
    // Without a code of its own the page has none to ask for.
    const before = this.#verificationId ? 'otpSent' : 'idle'
    // Keeps the layout as it was: from 'idle' no code field appears, from 'otpSent' it stays.
    this.begin(before === 'idle' ? 'sendingOtp' : 'verifying')
    const { answer, limit, isSpent } = await this.#proof.exchange(idToken)
    if (!this.#isShown) return
    if (limit) {
      // Ends the busy stage before the user is asked to choose a session; if he chooses none, the
      // page is already usable again.
      this.end(before)
      return this.makeRoom(limit)
    }
    // At the first try the server has its own reason, such as a blocked number.
    if (isSpent && !idToken) return this.end(before, 'OTP expired. Please request a new one.')
    if (!answer) return this.end(before, whyNotSignedIn(this.app, 'Verification failed'))
    await this.follow(answer, before, 'Unexpected response. Please try again.')
  }

  private async makeRoom(limit: DeviceLimitError) {
    const sessionId = await chooseSession(limit)
    if (sessionId === undefined || !this.#isShown) return
    // The forced login sends the typed code and not the idToken, so a proof alone isn't enough.
    if (this.code.length !== 6) {
      // Proved without a code: the next tap has to ask for one.
      if (!this.hasCode) this.#proof.drop()
      return this.end(this.stage, 'Please enter the 6-digit code first')
    }
    this.begin('verifying')
    // Still one phone too many: he may try again, and choose the next one.
    const answer = await this.#auth.forceLoginOtp(`+91${this.phone}`, this.code, undefined, sessionId).catch(() => {})
    if (!this.#isShown) return
    if (answer) await this.follow(answer, 'otpSent', FORCE_FAILED)
    else this.end('otpSent', whyNotSignedIn(this.app, FORCE_FAILED))
  }

  private async follow(answer: VerifyOtpResponse, before: Stage, unexpected: string) {
    const end = await withSecondFactor(answer)
    if (!this.#isShown) return
    // No answer from the second factor: back to the earlier stage without an error.
    if (!end) return this.end(before)
    // Closes without calling end, so the stage stays busy and further taps do nothing while the
    // page leaves.
    if (end.isLogin) return this.#close({ to: 'home' })
    if (!end.needsRegistration || !end.registrationToken) return this.end(before, unexpected)
    // Kept before closing, because the next place is told only the phone and the token has to be
    // found in the store.
    this.#newNumbers.keep(this.phone, end.registrationToken)
    this.#close({ to: 'firmWithShops', phone: this.phone })
  }

  private followPause() {
    const pause = this.#proof.otp.currentPause
    if (pause) this.countdown.start(pause.seconds, pause.limited)
  }

  private begin(stage: Stage) {
    this.stage = stage
    this.error = ''
  }

  private end(stage: Stage, error = '') {
    this.stage = stage
    this.error = error
  }
}

/** By the phone service's own word. */
function refusedCodeText(code: string): string {
  // Searched for as parts, because Firebase puts a prefix before the word, as in
  // "auth/code-expired". An error without a code arrives as '' and gets the last, general text.
  if (/invalid-verification-code|invalid-credential/.test(code)) return 'Invalid OTP. Please check and try again.'
  if (/session-expired|code-expired/.test(code)) return 'OTP expired. Please request a new one.'
  if (code.includes('invalid-verification-id')) return 'Session expired. Please request a new OTP.'
  if (code.includes('network')) return 'Network error. Check your connection.'
  return 'Verification failed. Please try again.'
}
