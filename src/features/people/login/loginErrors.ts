import type { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { loginTexts } from './texts/index.ts'

/** The server speaks Hindi or nothing that a user should read. */
export function serverErrorText(bhasha: Bhasha, said = '', status?: number): string {
  const t = bhasha.of(loginTexts)
  if (/internet|network|connection|timed out|timeout/i.test(said)) return bhasha.of(commonTexts).noInternet
  // Nobody has refused him. A full phone can't keep a sign-in, and would cost a message for each further try.
  if (status === undefined) return t.noRoom
  return bhasha.language === 'hi' && /[\u0900-\u097f]/.test(said) ? said : t.notSignedIn
}
