/*
 * Draws buttons that open the stock setup with different input, or ask the question that follows
 * the first stock. Empty input begins at the photos, a category without a size begins at the
 * sizes, and `queueMode` has the pages read in the background.
 */
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { askNextAfterStock } from './askNextAfterStock.tsx'
import type { StockSetupInput } from './StockSetupState.ts'
import { aiStockSetupScreen } from './screens.ts'

async function setUp(input: StockSetupInput) {
  // Makes the answer visible: closing the screen without `true` shows nothing.
  if (await open(aiStockSetupScreen, input)) SnackbarHelper.showInfo('true')
}

export default function StockSetupGallery() {
  const app = useApp()
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label="Opening stock" testId="gallery-stock" onTap={() => setUp({})} />
      <CustomButton
        label="Opening stock: whisky"
        testId="gallery-stock-whisky"
        onTap={() => setUp({ categoryName: 'Whisky' })}
      />
      <CustomButton
        label="Opening stock: our team checks it"
        testId="gallery-stock-team"
        onTap={() => setUp({ queueMode: true })}
      />
      <CustomButton label="After the first stock" testId="gallery-after-stock" onTap={() => askNextAfterStock(app)} />
    </main>
  )
}
