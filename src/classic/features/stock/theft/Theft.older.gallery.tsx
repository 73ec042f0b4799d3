import { CustomButton } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { theftDetectionScreen } from './screens.ts'

/** What looks odd in all shops of the firm. */
export default function TheftGallery() {
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      <CustomButton label="Theft Detection" testId="theft-open" onTap={() => open(theftDetectionScreen)} />
    </main>
  )
}
