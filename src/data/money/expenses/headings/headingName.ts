import type { TextsOf } from '#l10n/texts.ts'
import type { ExpenseHeader } from './ExpenseHeaderProvider.ts'
import type { headingTexts } from './texts/index.ts'

type Texts = TextsOf<typeof headingTexts>

/** What the reader calls it. Kept and sent is its `name`. */
export const headingName = (t: Texts, { id, name, isDefault }: ExpenseHeader): string =>
  (isDefault && t[id as keyof Texts]) || name

/** What the reader calls an expense that was kept or sent. */
export function expenseName(t: Texts, headers: readonly ExpenseHeader[], sent: string): string {
  const header = headers.find(({ name }) => name === sent)
  return header ? headingName(t, header) : sent
}
