/*
 * Turns the error word of a failed request or a refused code into a sentence in the reader's
 * language. Words that ask the same of the user share one text.
 */
import type { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { phoneCodeTexts } from './texts/index.ts'

/** What the user reads when the phone service refuses, by its own word for it. */
export function phoneServiceText(bhasha: Bhasha, code: string): string {
  const t = bhasha.of(phoneCodeTexts)
  switch (code.trim()) {
    case 'invalid-phone-number':
    case 'missing-phone-number':
      return t.numberLooksWrong
    case 'invalid-verification-code':
    case 'invalid-credential':
    case 'missing-verification-code':
      return t.wrongCode
    case 'code-expired':
    case 'session-expired':
    case 'invalid-verification-id':
    case 'missing-verification-id':
      return t.codeExpired
    case 'too-many-requests':
      return t.tooManyAttempts
    case 'quota-exceeded':
      return t.smsLimit
    case 'user-disabled':
      return t.numberBlocked
    case 'network-request-failed':
      // A lost line isn't special to phone codes, so its text comes from the common ones.
      return bhasha.of(commonTexts).noInternet
    case 'not-set-up':
      return t.notSetUp
    // Takes in 'unknown' and every word without a case above, so the user is never left without a
    // text.
    default:
      return t.codeNotSent
  }
}
