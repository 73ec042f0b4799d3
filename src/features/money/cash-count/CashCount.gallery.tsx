/*
 * Shows the chat card with sample figures, and has buttons that open the cash details sheet and a
 * shop's count. Whatever the sheet or the count answers appears as a snack; closing without an
 * answer shows nothing. The same sample notes feed the card and the sheet.
 */
import { useEffect } from 'react'
import { notesFrom } from '#data/money/cash/count/CountedNotes.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import CashCountChatCard from './CashCountChatCard.tsx'
import { cashDetailsSheet, openCashCountForGroup } from './screens.ts'

/**
 * 999,999 × 500 + 3 × 100 is 499,999,800, the total given in the summary below, so change both
 * together. The 0 for the note of 10 is what tells the two sheet buttons apart.
 */
const some = notesFrom((note) => ({ 500: 999_999, 100: 3, 10: 0 })[note as 500])
const summary = {
  messageId: 'm',
  businessDate: '2026-01-14',
  purpose: 'night',
  totalRupees: 499_999_800,
  notes: some,
} as const

/** With a server, `gallery.html?phone#CashCount` after signing in to the app, also a count of the first shop. */
export default function CashCountGallery() {
  const app = useApp()
  const shops = app.get(ShopSelectionProvider)
  // `void` drops the promise, because an effect may return only a cleanup function.
  useEffect(() => void shops.ensureLoaded(), [shops])
  const count = async () => {
    const receipt = await openCashCountForGroup(app, { shopId: shops.shops[0]?.id ?? '' })
    if (receipt) snack(`Receipt for ₹${receipt.totalRupees}`)
  }
  const details = async (preserveExplicitZero: boolean) => {
    const counted = await open(cashDetailsSheet, {
      initialDenominations: some,
      preserveExplicitZero,
      contextLabel: 'Balaji Wines Main Road',
    })
    // The entries are spread into an array first, as JSON.stringify makes `{}` of a Map.
    if (counted) snack(`${JSON.stringify([...counted.denominations])} ₹${counted.total}`)
  }
  return (
    <div data-look="v2" style={{ display: 'grid', gap: 12, padding: 12 }}>
      <CashCountChatCard summary={{ ...summary, purpose: 'night' }} />
      <Button label="Cash details" testId="cash-details" onTap={() => details(false)} />
      <Button label="Cash details with zeros" testId="cash-details-zeros" onTap={() => details(true)} />
      <Button label="Count the first shop’s cash" testId="cash-count-shop" onTap={count} />
    </div>
  )
}
