import type { App } from '#core/App.ts'
import { ApiException } from '#core/server/ApiException.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { readVerifyOtpResponse, type VerifyOtpResponse } from '#data/people/account/authRecords.ts'
import { DeviceLimitException } from '#data/people/account/DeviceLimitException.ts'

/**
 * Signs in with the second factor; `AuthProvider.failure` tells why it failed. Where the user is signed in on too many phones,
 * the server's words say so: he can't choose one here. It lies apart because the login that everybody uses doesn't ask for it.
 */
export function verifyTwoFactor(app: App, code: string, pendingToken: string): Promise<VerifyOtpResponse | undefined> {
  const auth = app.get(AuthProvider)
  const body = { pending_token: pendingToken, code }
  return auth.call(async (calls) => {
    const asked = calls.ask('/api/auth/verify-2fa', body, readVerifyOtpResponse)
    const answer = await asked.catch((error) => {
      if (!(error instanceof DeviceLimitException)) throw error
      throw new ApiException(new ApiResponse({ success: false, statusCode: 409, said: error.limit.message }))
    })
    if (answer.isLogin) await auth.completeSignIn(answer, 'two_factor')
    return answer
  })
}
