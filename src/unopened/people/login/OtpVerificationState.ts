/*
 * Runs the page for a code sent by SMS: typing or reading it, sending it, asking for another and
 * going on once it is accepted. `start` must run first, and what it returns ends the page's life;
 * after each wait for the server the code checks `#isShown`, so a late answer changes nothing.
 * `verify` sends the code, `makeRoom` comes in when there are too many devices, and both hand an
 * accepted answer to `follow`. What the page shows is derived from `entry`, `failures` and the
 * timer together.
 */
import { runInAction } from 'mobx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { errorOrMessage } from '#core/server/errorWords.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { DeviceLimitError, VerifyOtpResponse } from '#data/people/account/authRecords.ts'
import { DeviceLimitException } from '#data/people/account/DeviceLimitException.ts'
import { OtpRequestPolicy } from '#data/people/phone-code/OtpRequestPolicy.ts'
import { OTPAutoFillService } from '#unopened/people/phone-code/OTPAutoFillService.ts'
import { OTPTimerService } from '#unopened/people/phone-code/OTPTimerService.ts'
import { chooseSession, withSecondFactor } from './afterProof.ts'
import type { NextPlace, SentCode } from './screens.ts'
import { whyNotSignedIn } from './whyNotSignedIn.ts'

export type OTPState = 'idle' | 'smsDetected' | 'verifying' | 'success' | 'error' | 'expired'

/**
 * The fifth refusal fixes the state at 'error' with its own message. A newly sent code sets the
 * count back to 0.
 */
export const MOST_FAILURES = 5
const SUBMIT_AFTER_MS = 800
const CLEAR_AFTER_MS = 500
const FILL_AFTER_MS = 300
const CHECK_FILLED_AFTER_MS = 500
const TOAST_MS = 2100
const SUCCESS_MS = 1000

/** A code that the server has sent, for a sign-in or a new account: its answer decides which. */
export class OtpVerificationState extends InApp {
  code = ''
  /** Codes that were refused since the last one was sent. */
  failures = 0
  /** The phone has read the code by itself. */
  isDetected = false
  isResending = false
  readonly timer = this.app.get(OTPTimerService)
  private entry: OTPState = 'idle'
  private error = ''
  /**
   * Replaced whole when a code is resent, so each request must read phone and session from here at
   * the time it is made.
   */
  #sent: SentCode
  #isShown = false
  /**
   * Does nothing until `submitSoon` sets it, so it can be called at any time.
   */
  #cancelSubmit = () => {}
  readonly #auth = this.app.get(AuthProvider)
  readonly #autoFill = this.app.get(OTPAutoFillService)
  readonly #policy = this.app.get(OtpRequestPolicy)
  readonly #clock = this.app.platform.clock
  readonly #haptics = this.app.platform.haptics
  readonly #close: (next: NextPlace) => void

  constructor(app: App, sent: SentCode, close: (next: NextPlace) => void) {
    super(app)
    this.#sent = sent
    this.#close = close
    // The timer is left as it is. Fields with # can't be seen by MobX, so a change to them redraws
    // nothing.
    makeState(this, { timer: false })
  }

  get state(): OTPState {
    // What is going on now comes first. The timer's 'expired' shows just when nothing else is
    // happening and tries are left.
    if (this.entry !== 'idle') return this.entry
    if (this.failures >= MOST_FAILURES) return 'error'
    return this.timer.state === 'expired' ? 'expired' : 'idle'
  }

  /** What is wrong. After the last try it stays until there is a new code. */
  get message(): string {
    return this.failures >= MOST_FAILURES ? 'Too many attempts. Please request a new code.' : this.error
  }

  get busy(): boolean {
    // 'smsDetected' isn't busy: he may still type or send the code himself.
    return this.isResending || this.entry === 'verifying' || this.entry === 'success'
  }

  /** When the page is shown. The answer is for its end. */
  start(): () => void {
    this.#isShown = true
    this.#auth.prepare()
    this.timer.start(this.#sent.expiresAt)
    const stopListening = this.#autoFill.listen((code) => void this.fill(code))
    return () => {
      this.#isShown = false
      this.#cancelSubmit()
      stopListening()
      this.timer.stop()
    }
  }

  /**
   * Each change calls off the delayed sending, so a corrected digit isn't overtaken by the old
   * code.
   */
  type(code: string) {
    this.#cancelSubmit()
    this.code = code
    this.error = ''
    if (this.entry === 'error') this.entry = 'idle'
  }

  /** All six digits are there. He may still see that one is wrong. */
  submitSoon() {
    this.#haptics.heavy()
    this.#cancelSubmit()
    this.#cancelSubmit = this.#clock.after(SUBMIT_AFTER_MS, () => void this.verify())
  }

  async verify(): Promise<void> {
    this.#cancelSubmit()
    // The delayed sending, the button and the code read from the SMS all end here, so one that
    // comes during another's request is dropped.
    if (!this.#isShown || this.busy) return
    if (this.code.length !== 6) return this.fail('Please enter a valid 6-digit code')
    this.#haptics.medium()
    this.enter('verifying')
    const { phone, sessionId } = this.#sent
    let answer: VerifyOtpResponse | undefined
    try {
      answer = await this.#auth.verifyOtp(phone, this.code, sessionId)
    } catch (error) {
      if (!this.#isShown) return
      // Idle before the device sheet opens: if he cancels there, the page can be used again.
      this.enter('idle')
      if (error instanceof DeviceLimitException) await this.makeRoom(error.limit)
      return
    }
    if (!this.#isShown) return
    if (answer) return this.follow(answer, 'Unexpected response. Please try again.')
    const { failure = {} } = this.#auth
    // A refusal counts and clears the code just below 500. A 401 does; a 503, or a failure without
    // a status, keeps the code and the count.
    this.fail(classifyOtpError(failure), (failure.statusCode ?? 500) < 500)
  }

  async resend(): Promise<void> {
    if (this.busy || this.timer.cooldownSeconds > 0) return
    // Either a pause, which is shown as a cooldown, or a reservation that has to be given back.
    const pause = this.#policy.reserve()
    if (pause) return this.timer.backendCooldown(pause.seconds)
    this.isResending = true
    // A rejection becomes undefined, so the release below happens either way. It also comes before
    // the check for a closed page, or leaving early would keep the reservation.
    const sent = await this.#auth.sendOtp(this.#sent.phone).catch(() => undefined)
    this.#policy.release()
    if (sent) this.#policy.pauseAfterCodeSent()
    if (!this.#isShown) return
    runInAction(() => {
      this.isResending = false
      // The new answer is laid over the old record, so what it doesn't name is kept.
      if (sent) this.expect({ ...this.#sent, ...sent })
      else this.notResent()
    })
  }

  private expect(sent: SentCode) {
    this.#sent = sent
    this.code = ''
    this.failures = 0
    this.enter('idle')
    this.timer.start(sent.expiresAt)
    SnackbarHelper.showSuccess('New code sent')
  }

  private notResent() {
    // "Please wait 42 seconds" gives 42 and starts that cooldown. Without a match `seconds` is
    // undefined and the timer is left alone.
    const [, seconds] = /wait (\d+) second/.exec(wordsOf(this.#auth.failure)) ?? []
    if (seconds) this.timer.backendCooldown(Number(seconds))
    SnackbarHelper.showError(whyNotSignedIn(this.app, 'Failed to send OTP'))
  }

  private async fill(code: string) {
    if (this.busy) return
    this.enter('smsDetected')
    this.isDetected = true
    this.#clock.after(TOAST_MS, () =>
      runInAction(() => {
        this.isDetected = false
      }),
    )
    // A short wait, so that the notice is seen before the digits appear.
    await this.#clock.wait(FILL_AFTER_MS)
    this.type(code)
    await this.#clock.wait(CHECK_FILLED_AFTER_MS)
    // He may have sent the code himself in the meantime; then this leaves it be. If he has typed
    // something else instead, it isn't sent for him.
    if (this.entry !== 'smsDetected') return
    if (this.code === code) await this.verify()
    else this.enter('idle')
  }

  private async makeRoom(limit: DeviceLimitError) {
    const leaving = await chooseSession(limit)
    if (leaving === undefined || !this.#isShown) return
    // The page was idle under the sheet, so the code may have changed or been cleared since it was
    // first sent.
    if (this.code.length !== 6) return SnackbarHelper.showError('Please enter the 6-digit code first')
    this.enter('verifying')
    const { phone, sessionId } = this.#sent
    const answer = await this.#auth.forceLoginOtp(phone, this.code, sessionId, leaving).catch(() => undefined)
    if (!this.#isShown) return
    if (answer) return this.follow(answer, 'Login failed')
    const { failure } = this.#auth
    // Just a code that is to blame counts as a refusal and is cleared. For other failures the code
    // stays.
    const isOld = failure?.statusCode === 401 || /expired|invalid/i.test(wordsOf(failure))
    const why = whyNotSignedIn(this.app, 'Login failed')
    this.fail(isOld ? 'Code expired or invalid. Please request a new code.' : why, isOld)
  }

  private async follow(answer: VerifyOtpResponse, unexpected: string) {
    const end = await withSecondFactor(answer)
    if (!this.#isShown) return
    // No answer came out of the second factor, so he is back at the code without an error.
    if (!end) return this.enter('idle')
    if (!end.isLogin && !end.needsRegistration) return this.fail(unexpected)
    this.#haptics.heavy()
    this.enter('success')
    // 'success' counts as busy, so nothing else can be sent while it is shown.
    await this.#clock.wait(SUCCESS_MS)
    if (!this.#isShown) return
    const { phone } = this.#sent
    const { registrationToken } = end
    // The token is added just when there is one, so the key is otherwise absent rather than
    // undefined.
    this.#close(end.isLogin ? { to: 'home' } : { to: 'owner', phone, ...(registrationToken && { registrationToken }) })
  }

  private enter(entry: OTPState) {
    this.entry = entry
    this.error = ''
  }

  /** A refused code goes by itself, but not what he has typed since. */
  private fail(text: string, isRefused = false) {
    // Remembered for the check after 500 ms: if he has begun a new code by then, it differs and
    // stays. The code is cleared directly and not through `type`, which would take the error text
    // away with it.
    const refused = this.code
    this.#haptics.heavy()
    this.entry = 'error'
    this.error = text
    if (!isRefused) return
    this.failures += 1
    this.#clock.after(CLEAR_AFTER_MS, () => {
      if (this.code !== refused || this.entry !== 'error') return
      runInAction(() => {
        this.code = ''
      })
    })
  }
}

/** The server tells the reasons only in words. */
const wordsOf = ({ body = {} }: Partial<ApiResponse> = {}): string => errorOrMessage(body)?.toLowerCase() ?? ''

/**
 * The first match wins, so the order counts: "Invalid OTP or expired" is told as an incorrect
 * code, not as an expired one. A failure with a reason but no status is taken for a network error,
 * after the server's words have been tried.
 */
export function classifyOtpError(failure: Partial<ApiResponse>): string {
  const said = wordsOf(failure)
  if (/invalid otp|wrong code|incorrect/.test(said)) return 'Incorrect code. Please try again.'
  if (said.includes('expired')) return 'Code expired. Please request a new one.'
  if (failure.statusCode === 429 || /too many attempts|rate limit/.test(said)) {
    return 'Too many attempts. Please wait and try again.'
  }
  if (failure.reason && !failure.statusCode) return 'Network error. Please check your connection.'
  return 'Verification failed. Please try again.'
}
