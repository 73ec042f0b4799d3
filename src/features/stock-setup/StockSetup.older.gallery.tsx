/*
 * Offers one button that opens the question asked after the first stock, so that it can be tried
 * by itself.
 */
import { CustomButton } from '#kit/controls/Button.tsx'
import { useApp } from '#l10n/useApp.ts'
import { askNextAfterStock } from './screens.ts'

export default function StockSetupGallery() {
  const app = useApp()
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label="After the first stock" testId="gallery-after-stock" onTap={() => askNextAfterStock(app)} />
    </main>
  )
}
