/*
 * Gives the chat its card and localized title for a message that says a count was recorded; where
 * cashCountSummary finds nothing, that empty result goes back instead, and the card's module loads
 * through a dynamic import.
 */
import { cashCountSummary } from '#data/money/cash/count/CashCountChatSummary.ts'
import type { MessageCards } from '#features/chat/chat/screens.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { CardProps } from './CashCountChatCard.tsx'

const CashCountChatCard = definePiece<CardProps>(() => import(`./CashCountChatCard.tsx`))

export default {
  cash_count_recorded: (message, _, app) => {
    const summary = cashCountSummary(message)
    return (
      summary && { card: <CashCountChatCard summary={summary} />, title: app.get(Bhasha).configText('count.title') }
    )
  },
} satisfies MessageCards
