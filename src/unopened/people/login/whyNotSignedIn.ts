/*
 * Words the failure that the shared `AuthProvider` holds at this moment, so it has to be asked
 * right after the failed call. `failed` is handed on to `failureText`.
 */
import type { App } from '#core/App.ts'
import { SMS_OFF } from '#core/server/ApiResponse.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'

/** Why the last call that signs in has failed. */
export function whyNotSignedIn(app: App, failed: string): string {
  const { failure } = app.get(AuthProvider)
  if (failure?.code === SMS_OFF) return 'SMS OTP is turned off in this app. Please use the Firebase OTP login.'
  return failureText(app.get(Bhasha), failure, failed)
}
