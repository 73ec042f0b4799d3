import { cashSumConfirmedNote } from '#data/money/cash/notices/cashSummary.ts'
import type { DrawInMessage } from '#features/chat/chat/screens.ts'
import { Bhasha } from '#l10n/Bhasha.ts'

/** Many notices bring the day's cash with them. */
export const inAnyMessage: DrawInMessage = (message, _, app) => {
  const note = cashSumConfirmedNote(message, app.get(Bhasha))
  return note !== undefined && { note }
}
