import type { App } from '#core/App.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { thrownText } from '#core/text/thrownText.ts'
import { type PhoneSignIn, PhoneSignInError, type ReadCode } from '#platform/phoneSignIn/PhoneSignIn.ts'

export type FirebasePhoneAuthResult =
  | { readonly status: 'codeSent'; readonly verificationId: string }
  | { readonly status: 'error'; readonly errorCode: string }

/** Sends a code to a phone and turns it into the proof that the server takes. A name gives a user of its own. */
export class FirebasePhoneAuthService {
  private readonly open: () => Promise<PhoneSignIn>

  constructor(app: App, name?: string) {
    this.open = () =>
      app.platform.phoneSignIn(name).catch((error) => {
        // What isn't its own refusal is a part of the app that could not be fetched.
        throw error instanceof PhoneSignInError ? error : new PhoneSignInError('network-request-failed', String(error))
      })
  }

  /** Loads what it needs, so that the first code doesn't wait for it. Never rejects: what fails is tried again. */
  async prepare(): Promise<void> {
    await this.open().catch(() => {})
  }

  /** `phone`: "+91" and ten digits. Never rejects. */
  async sendCode(phone: string): Promise<FirebasePhoneAuthResult> {
    try {
      const verificationId = await (await this.open()).sendCode(phone)
      return { status: 'codeSent', verificationId }
    } catch (error) {
      const errorCode = codeOf(error)
      AppLogger.error(`[FirebasePhoneAuth] Verification failed: ${errorCode} - ${thrownText(error)}`)
      return { status: 'error', errorCode }
    }
  }

  async verifyCode(verificationId: string, code: string): Promise<string> {
    const proof = await (await this.open()).checkCode(verificationId, code)
    if (!proof) throw new Error('Failed to get Firebase ID token')
    return proof
  }

  /** A fresh proof when this number was proved already and nobody has signed out since. */
  async verifiedIdTokenFor(phone: string): Promise<string | undefined> {
    return (await this.open()).proofOf(phone)
  }

  /** Hears codes that the phone reads out of the message by itself. */
  async codeEvents(listener: (read: ReadCode) => void): Promise<() => void> {
    return (await this.open()).onCode(listener)
  }

  async signOut(): Promise<void> {
    try {
      await (await this.open()).signOut()
    } catch (error) {
      AppLogger.error('[FirebasePhoneAuth] Sign out error: ', error)
    }
  }
}

/** The phone service's word for a failure. */
export const codeOf = (error: unknown): string => (error instanceof PhoneSignInError && error.code) || 'unknown'
