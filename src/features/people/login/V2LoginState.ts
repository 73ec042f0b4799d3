import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import type { Language } from '#core/config/languages.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { V2OtpBheja } from '#data/people/phone-code/FirebaseV2PhoneOtp.ts'
import { CODE_PAUSE_SECONDS, LIMIT_PAUSE_SECONDS, OtpRequestPolicy } from '#data/people/phone-code/OtpRequestPolicy.ts'
import type { PhoneProof } from '#data/people/phone-code/PhoneProof.ts'
import { phoneServiceText } from '#data/people/phone-code/phoneServiceText.ts'
import { ResendCountdown } from '#data/people/phone-code/ResendCountdown.ts'
import { phoneCodeTexts } from '#data/people/phone-code/texts/index.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { BhashaProvider } from '#l10n/BhashaProvider.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { CodeStepMemory } from './CodeStepMemory.ts'
import { serverErrorText } from './loginErrors.ts'
import { loginTexts } from './texts/index.ts'

/** The language, the number, the code, and a new account for a number that no shop knows. */
export type Kadam = 'bhasha' | 'phone' | 'otp' | 'khata'

const isCode = (text: string) => /^\d{6}$/.test(text)

/** From the choice of a language to the home. The router leaves the login by itself once somebody is signed in. */
export class V2LoginState extends InApp {
  step: Kadam = 'bhasha'
  language: Language
  phone = ''
  code = ''
  errorText = ''
  busy = false
  /** Proves to the server that a new account may be opened for this number. */
  registrationToken = ''
  readonly countdown: ResendCountdown
  #verificationId = ''
  /** Moves on whenever an answer that is still under way must no longer count. */
  #generation = 0
  #isShown = false
  readonly #auth = this.app.get(AuthProvider)
  readonly #bhasha = this.app.get(Bhasha)
  readonly #languages = this.app.get(BhashaProvider)
  readonly #policy = this.app.get(OtpRequestPolicy)
  /** Comes with the number's step: whoever only looks at the first page needs nothing of it. */
  readonly #load: () => Promise<PhoneProof>
  #proof: PhoneProof | undefined
  readonly #memory: CodeStepMemory
  #stopHearingCodes: Promise<() => void> | undefined

  constructor(app: App) {
    super(app)
    this.#load = async () => {
      const { PhoneProof } = await import('#data/people/phone-code/PhoneProof.ts')
      this.#proof ??= new PhoneProof(app)
      return this.#proof
    }
    this.#memory = new CodeStepMemory(app.platform)
    this.countdown = new ResendCountdown(app.platform.clock)
    this.language = this.#bhasha.language
    const sent = this.#memory.read()
    if (sent) {
      this.phone = sent.phone
      this.#verificationId = sent.verificationId
      this.step = 'otp'
    }
    makeState(this, { countdown: false, fullPhone: false })
  }

  get secondsLeft(): number {
    return this.countdown.secondsLeft
  }

  get isCodeComplete(): boolean {
    return isCode(this.code)
  }

  get fullPhone(): string {
    return `+91${this.phone.trim()}`
  }

  /** When the screen is shown. The answer is for its end. */
  start(): () => void {
    this.#isShown = true
    // Whoever opens this address himself may be signed in already, and is led home then.
    if (!this.#auth.initialized) this.#auth.restoreSession().catch(() => {})
    const pause = this.#policy.currentPause
    if (pause && pause.seconds > this.secondsLeft) this.countdown.start(pause.seconds, pause.limited)
    if (this.#verificationId) this.hearCodes()
    return () => {
      this.#isShown = false
      this.countdown.stop()
      void this.#stopHearingCodes?.then((stop) => stop())
      this.#stopHearingCodes = undefined
    }
  }

  goToStep(step: Kadam, galti = '') {
    this.step = step
    this.errorText = galti
    if (step === 'phone') void this.prepare()
  }

  /** What fails to load now is fetched with the first code. */
  private async prepare() {
    this.#auth.prepare()
    const proof = await this.#load().catch(() => undefined)
    proof?.otp.prepare()
  }

  /** One step back; nothing while something runs. */
  peeche() {
    if (this.busy || this.step === 'bhasha') return
    if (this.step === 'phone') return this.goToStep('bhasha')
    this.leaveCode()
    this.goToStep('phone')
  }

  /** The number has to be proved anew. */
  proveAgain(galti: string) {
    this.leaveCode()
    this.goToStep('phone', galti)
  }

  async pickLanguage(language: Language): Promise<void> {
    this.language = language
    const isThere = await this.#languages.setLanguage(language, { loginSe: true }).catch(() => false)
    // Without a network a language may be missing. The mark then goes back to the one that is spoken.
    if (isThere || this.language !== language) return
    runInAction(() => this.speak(this.#bhasha.language))
    snack(this.#bhasha.of(commonTexts).noInternet, { tone: 'error' })
  }

  async bhashaSeAage(): Promise<void> {
    await this.pickLanguage(this.language)
    if (this.#isShown && this.step === 'bhasha') this.goToStep('phone')
  }

  setPhone(phone: string) {
    this.phone = phone
  }

  /** Also for a further code to the same number. */
  async sendCode(): Promise<void> {
    if (this.busy || this.secondsLeft > 0) return
    const phone = this.phone.trim()
    if (phone.length !== 10) {
      this.errorText = this.#bhasha.of(loginTexts).fullNumberNeeded
      return
    }
    this.begin()
    const { verificationId, idToken, error = 'unknown', pause } = await this.request(this.fullPhone)
    if (!this.#isShown) return
    runInAction(() => {
      this.busy = false
      if (pause) return this.countdown.start(pause.seconds, pause.limited)
      if (error === 'too-many-requests' || error === 'quota-exceeded') this.countdown.start(LIMIT_PAUSE_SECONDS, true)
      if (this.phone.trim() !== phone) return
      if (idToken || verificationId) this.#generation += 1
      if (idToken) void this.exchange(idToken)
      else if (verificationId) this.expectCode(phone, verificationId)
      else this.errorText = phoneServiceText(this.#bhasha, error)
    })
  }

  otpBadla(code: string) {
    this.code = code
    this.#proof?.drop()
    this.errorText = ''
  }

  async otpJaancho(): Promise<void> {
    if (this.busy) return
    const t = this.#bhasha.of(phoneCodeTexts)
    if (!this.isCodeComplete) this.errorText = t.sixDigitsNeeded
    else if (this.#proof?.idToken) await this.exchange()
    else if (!this.#verificationId) this.errorText = t.codeExpired
    else await this.check(this.#verificationId, this.code)
  }

  /** A request begins: nothing else may start, and what was wrong before is forgotten. */
  begin() {
    this.busy = true
    this.errorText = ''
  }

  end(galti = '') {
    this.busy = false
    this.errorText = galti
  }

  private async request(phone: string): Promise<V2OtpBheja> {
    try {
      return await (await this.#load()).otp.sendCode(phone)
    } catch {
      // `sendCode` never rejects: the file that holds it could not be fetched.
      return { error: 'network-request-failed' }
    }
  }

  private async check(verificationId: string, code: string) {
    const generation = this.#generation
    this.begin()
    try {
      const idToken = await (await this.#load()).otp.verify(verificationId, code)
      if (generation !== this.#generation || verificationId !== this.#verificationId) return
      this.#memory.forget()
      await this.exchange(idToken)
    } catch (error) {
      if (!this.#isShown || generation !== this.#generation) return
      this.end(phoneServiceText(this.#bhasha, (error as { code?: string }).code ?? 'unknown'))
    }
  }

  /** Without a proof: the one that the server hasn't taken yet. */
  private async exchange(idToken?: string) {
    const generation = this.#generation
    const t = this.#bhasha.of(loginTexts)
    this.begin()
    const { answer, limit, isSpent } = await (await this.#load()).exchange(idToken)
    // Signed in: the screen stays as it is for the moment until the home stands.
    if (!this.#isShown || generation !== this.#generation || answer?.isLogin) return
    if (limit) return this.end(t.tooManyPhones)
    if (isSpent && !idToken) return this.end(this.#bhasha.of(phoneCodeTexts).codeExpired)
    if (!answer) return this.end(serverErrorText(this.#bhasha, this.#auth.failure))
    if (answer.requires2fa && answer.pendingToken) return this.end(t.hasSecondFactor)
    const { needsRegistration, registrationToken } = answer
    if (!needsRegistration || !registrationToken) return this.end(t.notSignedIn)
    runInAction(() => {
      this.busy = false
      this.registrationToken = registrationToken
      this.goToStep('khata')
    })
  }

  private expectCode(phone: string, verificationId: string) {
    this.#verificationId = verificationId
    this.#proof?.drop()
    this.code = ''
    this.#memory.keep({ phone, verificationId })
    this.hearCodes()
    this.countdown.start(CODE_PAUSE_SECONDS)
    this.goToStep('otp')
  }

  private hearCodes() {
    this.#stopHearingCodes ??= this.#load().then(({ otp }) =>
      otp.codeEvents(({ code, verificationId }) => {
        const isWanted = this.#isShown && this.step === 'otp' && verificationId === this.#verificationId && !this.busy
        if (!isWanted || !isCode(code)) return
        runInAction(() => this.otpBadla(code))
        void this.otpJaancho()
      }),
    )
    this.#stopHearingCodes.catch(() => {
      this.#stopHearingCodes = undefined
    })
  }

  private leaveCode() {
    this.#generation += 1
    this.#proof?.drop()
    this.registrationToken = ''
    this.#verificationId = ''
    this.#memory.forget()
  }

  private speak(language: Language) {
    this.language = language
  }
}
