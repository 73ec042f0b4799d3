/*
 * Opens the AI sales entry for whisky or beer and supplies a simple sheet for the step that
 * follows it. The slot salesSummary is filled while the module loads, before a button can be
 * tapped. It passes the result to showRows, which lists the items and can open them on their
 * images. Closing the sheet as booked gives true, which the slot answers with "submitted".
 */
import { phoneToday } from '#core/time/businessDay.ts'
import type { SmartSaleResult } from '#data/smart-sale/SmartSaleResult.ts'
import { aiSalesEntryScreen } from '#features/ai-sales-entry/screens.ts'
import { slots as aiEntrySlots } from '#features/ai-sales-entry/slots.ts'
import { smartSaleImageReviewScreen } from '#features/smart-sale/pageScreens.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { open } from '#kit/stack/open.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { useApp } from '#l10n/useApp.ts'

/** In place of the screens where rows are checked and booked. */
const showRows = (title: string, { extractedItems, imageUrls }: SmartSaleResult) =>
  showSheet<true>(
    (close) => (
      <div style={{ display: 'grid', gap: 8 }}>
        <SheetHead title={title} titleTestId="rows-title" />
        <ol data-testid="rows">
          {extractedItems.map(({ brandName, quantity, productId, source }, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a brand may come twice
            <li key={at}>
              {brandName}: {quantity} {productId ? source : '(no product)'}
            </li>
          ))}
        </ol>
        <CustomButton
          label="Review on image"
          testId="rows-on-image"
          onTap={() =>
            open(smartSaleImageReviewScreen, {
              pageBytes: [],
              imageUrls,
              rows: extractedItems,
              shopName: title,
              dateText: 'Sale register',
            })
          }
        />
        <CustomButton label="As if booked" testId="rows-booked" onTap={() => close(true)} />
      </div>
    ),
    { look: 'older' },
  )

// A salesSummary that is already set stays, because ??= fills only an empty slot. The default for
// size keeps the word "undefined" out of the title. If the sheet ends with a falsy value, &&
// returns that value and not "submitted".
aiEntrySlots.salesSummary ??= async ({ shopName, day, category, size = '', result }) =>
  (await showRows(`${shopName} ${day} ${category} ${size}`, result)) && 'submitted'

export default function SmartSaleGallery() {
  // Today by the clock of the app's platform, so a platform with another clock changes the date
  // given to the entry.
  const date = phoneToday(useApp().platform.clock.now())
  // enter('Whisky') only builds the handler; the screen opens on the tap, not during render. Both
  // categories start with the same size.
  const enter = (category: string) => () => open(aiSalesEntryScreen, { category, size: '750ML', date })
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label="AI sales entry: Whisky" testId="gallery-ai-entry" onTap={enter('Whisky')} />
      <CustomButton label="AI sales entry: Beer" testId="gallery-ai-beer" onTap={enter('Beer')} />
    </main>
  )
}
