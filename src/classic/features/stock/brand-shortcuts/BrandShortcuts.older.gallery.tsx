/*
 * Draws one button, inside a frame marked with the older look, that opens the brand shortcuts
 * screen without any arguments.
 */
import { CustomButton } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { brandShortcutsScreen } from './screens.ts'

export default function BrandShortcutsGallery() {
  return (
    <main data-look="older" style={{ display: 'grid', padding: 16 }}>
      <CustomButton label="Brand Shortcuts" testId="brand-shortcuts" onTap={() => open(brandShortcutsScreen)} />
    </main>
  )
}
