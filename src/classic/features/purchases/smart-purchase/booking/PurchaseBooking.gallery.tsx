/*
 * Lays out one button for each dialog, sheet or message of the booking, and opens it with invented
 * data, so that they can be looked at without a real bill. The samples are fixed objects outside
 * the component, except for the blocked rows, which need an item made by purchaseItem. What he
 * answers in them goes nowhere: the handlers drop the results.
 */
import { useState } from 'react'
import type { KharidInkaar, KharidInkaarKism } from '#data/stock/smart-purchase/applyOutcome.ts'
import { purchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { useApp } from '#l10n/useApp.ts'
import { showBlockedRows } from './BlockedSheet.tsx'
import { askVendor } from './createVendor.tsx'
import type { Gate } from './gate.ts'
import { showKharidInkaar } from './KharidInkaarDialog.tsx'
import { askProductPhotos } from './ProductPhotosSheet.tsx'
import { askGate } from './SubmitGate.tsx'
import { tellSkippedRows } from './tellSkippedRows.tsx'

/**
 * Written by hand and not made by gateOf, so it has to follow by hand when the rules there change.
 * It shows each of the three tones, and 'zero' is left out of required: three ticks out of four
 * are enough to submit.
 */
const GATE: Gate = {
  count: 37,
  vendorName: 'Deccan Beverages',
  sections: [
    { key: 'math', tone: 'bad', title: '2 rows have math mismatches', lines: ['qty × rate ≠ amount'] },
    { key: 'dupe', tone: 'warn', title: '1 duplicate product', lines: ['Same product picked on multiple rows'] },
    { key: 'zero', tone: 'hint', title: '1 row has zero cost', lines: ['Advisory only — you can submit.'] },
    {
      key: 'unmatched',
      tone: 'warn',
      title: '2 rows not linked',
      lines: ['• SMUDGED ROW (750ml)', '• KINGBIRD (650ml)'],
    },
  ],
  required: ['math', 'dupe', 'unmatched'],
  reconciliations: [],
}

/**
 * Position 1 names position 18 as its duplicate. The second blocked row below takes that position,
 * so the two samples belong together.
 */
const rejected = {
  position: 1,
  productId: 'a',
  productName: 'Old Fort Reserve 750 ML',
  unconfirmedWarnings: ['duplicate_product', 'math_fail'],
  duplicatePartnerPositions: [18],
  costPrice: 512,
  bottles: 24,
  amount: 12_000,
  sizeMl: 750,
  suggestedFix: 'Merge both rows, or keep them',
}

/**
 * A plain list, so the compiler doesn't notice when a new kind is missing here, as it does with
 * SIGNS in the dialog.
 */
const KINDS: readonly KharidInkaarKism[] = ['chadhChuka', 'chadhRaha', 'numberPehle', 'dukaanAlag', 'anjaan']
/**
 * Shared by all the refusals, though not each of them shows it: the texts for chadhRaha,
 * dukaanAlag and anjaan use neither the number nor the date.
 */
const there: Omit<KharidInkaar, 'kism'> = { purchaseNumber: 'PUR-1046', purchaseDate: '2026-01-05' }

/**
 * Both photos are missing, so the sheet asks for two faces and its last button works only after
 * both.
 */
const photos = {
  products: [{ productId: 'a', name: 'Old Fort Reserve 750 ML', missingFront: true, missingBack: true }],
  // Succeeds at once, without a camera or a server, so a tap turns the button straight into its
  // tag.
  attach: async () => true,
}
const skipped = {
  purchaseNumber: 'PUR-1046',
  itemsCreated: 36,
  autoCreatedCount: 0,
  skippedCount: 1,
  skippedItems: [{ brandName: 'SMUDGED ROW', reason: 'no_product' }],
}

/** What is asked and told while a supplier's bill is booked. */
export default function PurchaseBookingGallery() {
  const app = useApp()
  // The function form makes the item once, when the gallery is first shown, and not again with
  // each render.
  const [row] = useState(() => purchaseItem({}))
  // One refused row comes with its item and a twin, the other without either, so that the sheet
  // can be seen in both cases.
  const blocked = [
    { rejected, row, number: '1', twins: ['20'] },
    {
      rejected: { ...rejected, position: 18, unconfirmedWarnings: ['purcha_skipped', 'other'] },
      row: undefined,
      number: '20',
      twins: [],
    },
  ]
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label="Gate" testId="booking-gate" onTap={() => askGate(app, GATE, () => {})} />
      <CustomButton label="Product photos" testId="booking-photos" onTap={() => askProductPhotos(photos)} />
      <CustomButton label="Refused rows" testId="booking-rows" onTap={() => showBlockedRows(blocked)} />
      <CustomButton label="Skipped rows" testId="booking-skipped" onTap={() => tellSkippedRows(app, skipped)} />
      {KINDS.map((kism) => (
        <CustomButton
          key={kism}
          label={`Refusal: ${kism}`}
          testId={`booking-${kism}`}
          onTap={() => showKharidInkaar({ inkaar: { kism, ...there }, billNumber: 'INV-204' })}
        />
      ))}
      <CustomButton
        label="Supplier"
        testId="booking-vendor"
        onTap={() =>
          askVendor({ name: 'Nandi Wholesale Liquors', gstNumber: '29ABCDE1234F1Z5', address: '14 Depot Road' })
        }
      />
    </main>
  )
}
