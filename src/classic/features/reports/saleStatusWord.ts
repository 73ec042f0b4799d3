/*
 * Turns the status of a sheet into an upper-case word from two groups of texts.
 */
import type { olderTexts } from '#l10n/classic/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { reportTexts } from './texts/index.ts'

/** How a sheet stands, on its tag. */
export function saleStatusWord(
  t: TextsOf<typeof reportTexts>,
  { pending, approved, rejected }: TextsOf<typeof olderTexts>,
  status: string,
): string {
  const { returned, draft } = t
  const words: Readonly<Record<string, string>> = { pending, approved, rejected, returned, reverted: returned, draft }
  // `reverted` reads like `returned`; a status without an entry is shown as it came.
  return (words[status] ?? status).toUpperCase()
}
