import { Button } from '#kit/controls/Button.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Notice } from './Notice.tsx'
import { appTexts } from './texts/index.ts'

/** In the place of a page that has an address but isn't built. */
export default function ComingScreen({ close }: ScreenProps<object>) {
  return (
    <Notice title={useTexts(appTexts).pageIsComing}>
      <Button label={useTexts(commonTexts).back} onTap={() => close()} />
    </Notice>
  )
}
