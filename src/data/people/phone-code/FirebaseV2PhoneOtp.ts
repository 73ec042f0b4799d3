import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import type { ReadCode } from '#platform/phoneSignIn/PhoneSignIn.ts'
import { codeOf, FirebasePhoneAuthService } from './FirebasePhoneAuthService.ts'
import { type OtpRequestPause, OtpRequestPolicy } from './OtpRequestPolicy.ts'

/** How a request for a code ended: with exactly one of the first three. */
export interface V2OtpBheja {
  /** A code was sent. */
  readonly verificationId?: string
  /** No code is needed: the number is proved. */
  readonly idToken?: string
  /** The phone service's word, "unknown", "network-request-failed" or "request-paused". */
  readonly error?: string
  /** Beside "request-paused". */
  readonly pause?: OtpRequestPause
}

/** A code was refused. `code` is the phone service's word, or "unknown". */
export class V2OtpGalti extends Error {
  override readonly name = 'V2OtpGalti'
  readonly code: string

  constructor(code: string) {
    super(code)
    this.code = code
  }
}

const PROOF_PATIENCE_MS = 10_000
const SEND_PATIENCE_MS = 75_000
const LOST = { error: 'network-request-failed' }

/** Phone codes for the newer screens, never more often than `OtpRequestPolicy` allows. */
export class FirebaseV2PhoneOtp extends InApp {
  private readonly service: FirebasePhoneAuthService
  private readonly policy = this.app.get(OtpRequestPolicy)
  private readonly clock = this.app.platform.clock

  constructor(app: App, name?: string) {
    super(app)
    this.service = new FirebasePhoneAuthService(app, name)
  }

  get currentPause(): OtpRequestPause | undefined {
    return this.policy.currentPause
  }

  prepare = () => this.service.prepare()

  /** `phone`: "+91" and ten digits. Never rejects. */
  async sendCode(phone: string): Promise<V2OtpBheja> {
    // On a slow line its code alone can take longer than a lost one is waited for.
    const lost = await this.within(SEND_PATIENCE_MS, this.prepare())
    const known = lost ?? (await this.within(PROOF_PATIENCE_MS, this.knownProof(phone)))
    if (known) return known
    const pause = this.policy.reserve()
    if (pause) return { error: 'request-paused', pause }
    try {
      return await this.within(SEND_PATIENCE_MS, this.send(phone))
    } finally {
      this.policy.release()
    }
  }

  /** Answers the proof that the server takes. Rejects with `V2OtpGalti`. */
  async verify(verificationId: string, code: string): Promise<string> {
    try {
      return await this.service.verifyCode(verificationId, code)
    } catch (error) {
      throw new V2OtpGalti(codeOf(error))
    }
  }

  codeEvents = (listener: (read: ReadCode) => void) => this.service.codeEvents(listener)

  /** Never rejects. */
  signOut = () => this.service.signOut()

  private async knownProof(phone: string): Promise<V2OtpBheja | undefined> {
    try {
      const idToken = await this.service.verifiedIdTokenFor(phone)
      return idToken ? { idToken } : undefined
    } catch (error) {
      const code = codeOf(error)
      const isNobody = code === 'user-token-expired' || code === 'invalid-user-token'
      return isNobody ? undefined : this.refused(code)
    }
  }

  private async send(phone: string): Promise<V2OtpBheja> {
    const result = await this.service.sendCode(phone)
    if (result.status === 'error') return this.refused(result.errorCode)
    if (!result.verificationId) return { error: 'unknown' }
    this.policy.pauseAfterCodeSent()
    return { verificationId: result.verificationId }
  }

  private refused(error: string): V2OtpBheja {
    if (error === 'too-many-requests' || error === 'quota-exceeded') this.policy.pauseAfterRateLimit()
    return { error }
  }

  private within<T>(ms: number, work: Promise<T>): Promise<T | typeof LOST> {
    return Promise.race([work, this.clock.wait(ms).then(() => LOST)])
  }
}
