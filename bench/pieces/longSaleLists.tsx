/*
 * Makes up a sale and a register of 300 rows each, and shows three buttons that switch between
 * them and an empty page. The rows are built once, when the module loads, so a tap on a button
 * costs the drawing of the list and not the making of its data. At most one list is in the page at
 * a time.
 */
import { useState } from 'react'
import { createRoot } from 'react-dom/client'
import { ReceiptTableWidget } from '#classic/features/sales/sale-review/screens.ts'
import { OcrReviewRows } from '#classic/kit/register/OcrReviewRows.tsx'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'

const PLACES = Array.from({ length: 300 }, (_, at) => at)
/**
 * Row 4 is "Old Fort 4 - 375 ml", 4 bottles at 94, which makes 376. The stock fits the quantity:
 * 16 at first, 12 at the end, 4 sold.
 */
const SALE = {
  subTotal: 0,
  totalAmount: 0,
  items: PLACES.map((at) => ({
    productName: `Old Fort ${at} - ${[180, 375, 750][at % 3]} ml`,
    quantity: 4,
    unitPrice: at + 90,
    totalPrice: (at + 90) * 4,
    openingStock: 16,
    closingStock: 12,
  })),
}
/**
 * Each ninth row, from 0 to 297, has `dekho` set: 34 of the 300.
 */
const REGISTER = PLACES.map((at) => ({
  id: `${at}`,
  name: `Old Fort ${at}`,
  sizeText: '',
  sizeMl: 750,
  quantity: 12,
  rate: 620,
  dekho: at % 9 === 0,
  mel: 'dukaanMeHai' as const,
}))

/** A sale and a register of 300 rows, each behind a button. */
export default async function longSaleLists(): Promise<void> {
  // The texts have to be there before the first render.
  await textsIn('en').load()
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <AppProvider app={benchApp().app}>
      <Lists />
    </AppProvider>,
  )
}

/**
 * Keeps the name of the chosen list. At the start it is empty and no list is drawn; "nothing" fits
 * neither list either, so that button takes away the one shown, and the next tap builds its list
 * from the beginning.
 */
function Lists() {
  const [shown, show] = useState('')
  return (
    <main data-look="older">
      {['nothing', 'sale', 'register'].map((list) => (
        <button key={list} type="button" data-testid={`show-${list}`} onClick={() => show(list)}>
          {list}
        </button>
      ))}
      {shown === 'sale' && <ReceiptTableWidget sale={SALE} />}
      {shown === 'register' && (
        <div style={{ height: 700 }}>
          <OcrReviewRows
            rows={REGISTER}
            nayaChosen={new Set()}
            submitLabel="Send"
            onRowTap={() => {}}
            onNayaChanged={() => {}}
            onSubmit={() => {}}
          />
        </div>
      )}
    </main>
  )
}
