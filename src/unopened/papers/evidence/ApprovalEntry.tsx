/*
 * Shows one approval card, either as approved with a way to undo it, or as a lane card that can be
 * approved or opened. Approving and undoing both pass through decide, which runs them in the
 * card's own Action and tells the outcome in a snack. The store does the work, and the card's
 * status picks the view on the next render.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { editSubmittedSale } from '#classic/features/sales/sales-entry/screens.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import type { EvidenceResult } from '#data/papers/evidence/EvidenceResult.ts'
import { errorWithTrace } from '#data/papers/evidence/evidenceErrorText.ts'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { DarjCard } from '#unopened/kit/chat/cards/DarjCard.tsx'
import type { ApprovalEntryProps } from '#unopened/papers/evidence/screens.ts'
import { LaneCard } from './LaneCard.tsx'
import { ShopHaalStore } from './ShopHaalStore.ts'

export default observer(function ApprovalEntry({ shopId, card }: ApprovalEntryProps) {
  const app = useApp()
  const store = app.get(ShopHaalStore)
  // Each card has its own: while one is on its way, the others can be tapped.
  const [acting] = useState(() => new Action(app))
  const [opened] = useState(() => ({ serverTime: app.platform.clock.now(), clockSkewSec: 0 }))
  // A failed result is an answer and not an exception, so it is turned into a Refusal for the
  // Action to hold as its error.
  const decide = async (work: () => Promise<EvidenceResult<unknown>>, done?: string) => {
    const isDone = await acting.run(async () => {
      const result = await work()
      return result.ok || new Refusal(errorWithTrace(result.error))
    })
    if (acting.error) snack(acting.error, { tone: 'error', ms: 6000 })
    else if (isDone && done) snack(done, { ms: 5000 })
  }
  if (card.status === 'approved') {
    return (
      <DarjCard
        card={card}
        envelope={store.envelopeOf(shopId, card.recordId) ?? opened}
        lines={card.lineCount}
        amount={card.total ?? card.linesTotal}
        undoing={acting.busy}
        onUndo={() =>
          decide(() => store.undo(shopId, card), 'मंज़ूरी वापस ली — किताब में कुछ नहीं गया। दिन फिर से pending में है।')
        }
      />
    )
  }
  const openSlip = async () => {
    // Only a sale that was really edited makes a forced refresh worth it.
    if (await editSubmittedSale(app, [card.recordId])) await store.refresh({ force: true })
  }
  return (
    <LaneCard
      card={card}
      capabilities={store.capabilities.capabilities}
      lastError={store.lastError}
      recording={acting.busy}
      onRecord={() => decide(() => store.approve(shopId, card))}
      onOpen={openSlip}
    />
  )
})
