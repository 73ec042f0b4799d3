/*
 * Turns the scanner's error type into a sentence. Two types serve directly as text keys; whatever
 * else comes, even no type, gets the general failure text.
 */
import type { ScannerResult } from '#core/photos/scanner.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { olderTexts } from './texts/index.ts'

/** Why a scan of papers has failed. */
export function scanTrouble(t: TextsOf<typeof olderTexts>, { errorType }: ScannerResult): string {
  if (errorType === 'permissionDenied') return t.cameraNotAllowed
  return errorType === 'cameraUnavailable' || errorType === 'outOfMemory' ? t[errorType] : t.scanFailed
}
