/*
 * Turns the files that a share can't bring along into lines of name and reason: the unsupported
 * ones first, then the skipped ones, both in the payload's order.
 */
import type { chatTexts } from '#data/chat/chat/texts/index.ts'
import type { SharedPayload } from '#data/chat/share-in/SharedPayload.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { shareInTexts } from './texts/index.ts'

type Left = Pick<SharedPayload, 'unsupportedFiles' | 'skipped'>

/** What stays behind, and why. */
export function notComingLines(
  { unsupportedFiles, skipped }: Left,
  { onlyPhotosAndPdfs }: TextsOf<typeof chatTexts>,
  { fileIsEmpty, noRoomForIt, replaced }: TextsOf<typeof shareInTexts>,
): readonly string[] {
  // A reason without an entry here is shown as its bare code, so its file still gets a line.
  const reasons: Readonly<Record<string, string>> = { empty: fileIsEmpty, noRoom: noRoomForIt, replaced }
  return [
    ...unsupportedFiles.map(({ name }) => `${name} — ${onlyPhotosAndPdfs}`),
    ...skipped.map(({ name, reason }) => `${name} — ${reasons[reason] ?? reason}`),
  ]
}
