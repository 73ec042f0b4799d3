/*
 * Signs a user in by a code or a Firebase token, and asks for codes. Each request goes through
 * `ask`, which turns a refusal into an exception and a good answer into a typed record. The
 * sign-in calls add the phone's own details first and store the answer only if it is a complete
 * login. `AuthProvider` is used here for storing, while failures leave as exceptions for the
 * caller to handle.
 */
import { InApp } from '#core/InApp.ts'
import { JsonFields, type Read } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiException } from '#core/server/ApiException.ts'
import { ApiResponse, SMS_OFF } from '#core/server/ApiResponse.ts'
import { isSmsPath } from '#core/server/serverPaths.ts'
import { AuthProvider } from './AuthProvider.ts'
import {
  deviceKeys,
  readDeviceLimitError,
  readSendOtpResponse,
  readVerifyOtpResponse,
  type VerifyOtpResponse,
} from './authRecords.ts'
import { DeviceLimitException } from './DeviceLimitException.ts'

/** The calls that sign in. Screens reach them through `AuthProvider`, which also tells why one has failed. */
export class SignInCalls extends InApp {
  private readonly api = this.app.get(ApiClient)
  private readonly auth = this.app.get(AuthProvider)
  private readonly device = this.app.platform.device

  sendOtp = (mobile: string) => this.askForCode('/api/auth/send-otp', { mobile })

  sendOtpForRegistration = (email: string, firstName: string, phone: string) =>
    this.askForCode('/api/auth/send-otp-registration', { phone, email, first_name: firstName })

  verifyOtp(mobile: string, otp: string, sessionId?: string) {
    // A null stays in JSON as a key, where an undefined would drop out.
    const body = { mobile, otp, session_id: sessionId ?? null }
    return this.signIn('/api/auth/verify-otp', body, (answer) => this.auth.completeSignIn(answer, 'phone_otp', mobile))
  }

  verifyFirebaseToken(idToken: string) {
    const body = { firebase_id_token: idToken }
    return this.signIn('/api/auth/verify-firebase-token', body, (answer) =>
      this.auth.completeSignIn(answer, 'firebase_phone'),
    )
  }

  forceLoginOtp(mobile: string, otp: string, sessionId: string | undefined, sessionIdToRemove: string) {
    const body = { mobile, otp, session_id: sessionId ?? null, session_id_to_remove: sessionIdToRemove }
    // Stores directly, without the sign-in method that the other two pass to `completeSignIn`.
    return this.signIn('/api/auth/force-login-otp', body, (answer) => this.auth.store(answer))
  }

  private async askForCode(path: string, body: object) {
    // For a path that counts as SMS nothing is sent: the caller gets the same kind of exception as
    // for a failed call, made on the phone.
    if (!isSmsPath(path)) return this.ask(path, body, readSendOtpResponse)
    throw new ApiException(ApiResponse.notSent(SMS_OFF))
  }

  private async signIn(path: string, body: object, store: (answer: VerifyOtpResponse) => Promise<unknown>) {
    const named = { ...body, ...deviceKeys(await this.device.info()) }
    const answer = await this.ask(path, named, readVerifyOtpResponse)
    // An answer that asks for a registration or a second factor is a success too. It goes back to
    // the caller unstored, to be told apart by its flags.
    if (answer.isLogin) await store(answer)
    return answer
  }

  async ask<T>(path: string, body: object, read: Read<T>): Promise<T> {
    const answer = await this.api.post(path, { body, token: 'none', tenant: 'none' })
    const { statusCode, data } = answer
    // Has to come before the general check, or a 409 would end as an `ApiException` and the list
    // of signed-in phones would be lost.
    if (statusCode === 409) throw new DeviceLimitException(readDeviceLimitError(new JsonFields(data)))
    if (!answer.success || !data) throw new ApiException(answer)
    try {
      // Readers throw on a missing or malformed field. That becomes an `ApiException` with the
      // reason `unreadable`, so callers needn't know the readers' own errors.
      return read(new JsonFields(data))
    } catch (error) {
      throw new ApiException(
        new ApiResponse({ success: false, statusCode, reason: 'unreadable', error: String(error) }),
      )
    }
  }
}
