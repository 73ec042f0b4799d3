import type { CorrectionDayReplyBinding } from '#data/desk/corrections/bindings.ts'
import { nightReview } from '#features/desk/day-close/screens.ts'
import { open } from '#kit/stack/open.tsx'

/** Leads from an answer to the night's form that says another amount. */
export function openNightOf(
  { target, userId }: CorrectionDayReplyBinding,
  shopId: string,
  stillCurrent: () => boolean,
) {
  const scope = { groupId: target.groupId, shopId, userId, businessDay: target.businessDay }
  return open(nightReview, { scope, stillCurrent, isEnabled: stillCurrent, onRecorded: () => {}, leadsOn: true })
}
