import type { DeclChatSummary } from '#data/day-reports/DeclChatSummary.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'

/** A day's report in the chat, or the answer to it. `role`: of whoever reads. */
export const DeclChatCard = definePiece<{ summary: DeclChatSummary; role: string }>(() => import(`./DeclChatCard.tsx`))
