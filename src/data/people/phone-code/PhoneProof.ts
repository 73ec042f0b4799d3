import { InApp } from '#core/InApp.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { DeviceLimitError, VerifyOtpResponse } from '#data/people/account/authRecords.ts'
import type { DeviceLimitException } from '#data/people/account/DeviceLimitException.ts'
import { FirebaseV2PhoneOtp } from './FirebaseV2PhoneOtp.ts'

/** What became of a proof at the server. With neither answer nor limit, `AuthProvider.failure` tells why. */
interface ProofEnd {
  readonly answer?: VerifyOtpResponse | undefined
  /** The user is signed in on too many phones. */
  readonly limit?: DeviceLimitError
  /** No further try gets in with it. Mostly it has served, and the answer to that was lost. */
  readonly isSpent?: boolean
}

/**
 * From a code to the server's answer. A code serves once, so the phone service's proof stays until somebody is signed in
 * with it: a failing server must not cost a new message.
 */
export class PhoneProof extends InApp {
  readonly otp: FirebaseV2PhoneOtp = new FirebaseV2PhoneOtp(this.app)
  /** Empty when none is held. */
  idToken = ''
  private readonly auth = this.app.get(AuthProvider)

  drop() {
    this.idToken = ''
  }

  /** Without a new proof, the one that is held goes again. */
  async exchange(idToken = this.idToken): Promise<ProofEnd> {
    this.idToken = idToken
    try {
      const answer = await this.auth.verifyFirebaseToken(idToken)
      const isSpent = !answer && this.auth.failure?.statusCode === 401
      if (isSpent || answer?.isLogin) this.drop()
      return { answer, isSpent }
    } catch (error) {
      return { limit: (error as DeviceLimitException).limit }
    } finally {
      await this.otp.signOut()
    }
  }
}
