import type { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { loginTexts } from './texts/index.ts'

/** The server speaks Hindi or nothing that a user should read. */
export function serverErrorText(bhasha: Bhasha, said = ''): string {
  if (/internet|network|connection|timed out|timeout/i.test(said)) return bhasha.of(commonTexts).noInternet
  return bhasha.language === 'hi' && /[\u0900-\u097f]/.test(said) ? said : bhasha.of(loginTexts).notSignedIn
}
