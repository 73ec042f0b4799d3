import type { ApiResponse } from '#core/server/ApiResponse.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { loginTexts } from './texts/index.ts'

/** The server speaks Hindi or nothing that a user should read. */
export function serverErrorText(bhasha: Bhasha, { said = '', reason, statusCode }: Partial<ApiResponse> = {}): string {
  const t = bhasha.of(loginTexts)
  if (statusCode !== undefined) return bhasha.language === 'hi' && /[\u0900-\u097f]/.test(said) ? said : t.notSignedIn
  // Nobody has refused him. A full phone can't keep a sign-in, and would cost a message for each further try.
  return reason ? bhasha.of(commonTexts).noInternet : t.noRoom
}
