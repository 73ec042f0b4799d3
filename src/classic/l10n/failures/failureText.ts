import type { App } from '#core/App.ts'
import { statusText } from '#core/server/errorWords.ts'
import { unanswered } from '#core/server/exchange.ts'
import { permissionText } from '#core/server/permissionText.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { failureTexts } from './texts/index.ts'

type Key = keyof TextsOf<typeof failureTexts>

/** What server calls say of themselves: they lie below all texts, and speak English. */
const SAID: Readonly<Record<Key, readonly string[]>> = {
  offline: [
    unanswered('offline', false).detail,
    'No connection. Not sent — please try again.',
    'Network interrupted — please try again.',
    'Network error - please try again',
  ],
  timeout: [
    unanswered('timeout', false).detail,
    statusText(408),
    statusText(504),
    'Upload stalled — check your network and try again.',
    'Server took too long to respond.',
  ],
  busy: [
    statusText(500),
    statusText(502),
    'Server temporarily unavailable. Try again shortly.',
    'Failed to validate email address',
    'Failed to validate phone number',
  ],
  tooMany: [statusText(429), 'Too many requests. Please wait a moment.'],
  logInAgain: [
    statusText(401),
    unanswered('signedOut', false).detail,
    'Please sign in again.',
    'Session expired. Please login again',
    'Your session has expired. Please login again.',
  ],
  notAllowed: [
    statusText(403),
    permissionText(''),
    'Permission denied',
    'You are not allowed to do this.',
    'You are not authorized to perform this action.',
  ],
  notAvailable: [statusText(404)],
  wrongInput: [statusText(400), 'Bad request. Please try again.'],
  photosTooLarge: ['Images too large. Keep each under 10 MB.'],
  readingGone: [
    'Job not found',
    'Job not found — it may have been cleaned up',
    'Job not found — it may have been cleaned up.',
  ],
  other: [statusText(0), 'Conflict'],
}

/** By the English words, to the letter: whoever rewords one where it is said does so here. */
export const failureKeys = new Map(Object.entries(SAID).flatMap(([key, said]) => said.map((one) => [one, key as Key])))

/** What a call was about, before the reason: "Could not poll job: …", "Error updating brand variant: …". */
const LEAD = /^(?:(?:(?:Could not|Error|Failed to) [a-z ]+|(?:Search|Autofix) failed|Unexpected error): )+/i
/**
 * "Something went wrong (418).", "Request failed (500)", a bare "500" after such words: nobody is helped by a number. Nor by
 * "Failed to fetch sessions" behind the reader's own words for it.
 */
const SAYS_NOTHING =
  /^(Something|Server).* \(\d+\)\.|^Request failed (\(\d+\)|with status \d+)$|^\d+$| - unexpected format$|^Failed to fetch [a-z -]+$/

/** Why a call has failed, in the reader's language. The server's own words stay as they are. */
export function failureText(app: App, said = ''): string {
  const { language, texts } = app.get(Bhasha)
  if (language === 'en') return said
  const why = said.replace(LEAD, '')
  const key = failureKeys.get(why) ?? (SAYS_NOTHING.test(why) && 'other')
  return key ? texts.of(failureTexts)[key] : why
}

/** `failed`, unless the server or the line has given a reason. */
export function whyFailed(app: App, said: string | undefined, failed: string): string {
  if (app.get(Bhasha).language === 'en') return said || failed
  // What a call says of itself: "Failed to fetch tips", "Error fetching tips: Could not connect to server."
  const reason = said?.replace(/^Error [a-z ]+: /i, '') ?? ''
  return /^(Failed to .*)?$/.test(reason) ? failed : failureText(app, reason)
}
