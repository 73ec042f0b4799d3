/**
 * Turns an error code of Firebase phone sign-in into a sentence for the page. The keys carry no
 * `auth/` prefix, so a code that still has it misses the table and gets the general sentence.
 */
const wrongCode = 'Invalid OTP. Please check and try again'
const expired = 'OTP expired. Please request a new one'

/**
 * Codes that mean the same to the reader share one constant, so their wording cannot drift apart.
 * A code without an entry is shown inside the general sentence.
 */
const TEXTS: Readonly<Record<string, string>> = {
  'invalid-phone-number': 'Please enter a valid 10-digit mobile number',
  'too-many-requests': 'Too many attempts. Please try again after some time',
  'invalid-verification-code': wrongCode,
  'invalid-credential': wrongCode,
  'session-expired': expired,
  'code-expired': expired,
  'network-request-failed': 'Network error. Please check your connection',
  'quota-exceeded': 'SMS limit reached. Please try again later',
  'user-disabled': 'This account has been disabled',
  'operation-not-allowed': 'Phone authentication is not enabled',
  'invalid-verification-id': 'Verification session expired. Please request a new OTP',
  'missing-client-identifier': 'App verification failed. Please update the app or try again',
  'app-not-authorized': 'App not authorized for phone auth. Please contact support',
  'captcha-check-failed': 'Verification check failed. Please try again',
  'web-context-cancelled': 'Verification cancelled. Please try again',
}

/** What the older pages say when the phone service refuses. They are in English only. */
export const firebaseErrorText = (code: string): string =>
  TEXTS[code] ?? `Verification failed (${code}). Please try again`
