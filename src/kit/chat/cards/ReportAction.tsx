import { OpenOutsideIcon } from '#kit/icons.ts'
import { snack } from '#kit/stack/snack.ts'
import { DOUBLE_TAP_MS } from '#kit/touch/useStill.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { CardButton, CardButtons } from '../bubble/CardButtons.tsx'
import { cardTexts } from './texts/index.ts'

/** Opens the report that a message announces, outside the app. */
export function ReportAction({ messageId, link }: { messageId: string; link: string }) {
  const { links, clock } = useApp().platform
  const t = useTexts(cardTexts)
  const show = () => {
    // Within the tap itself, or the browser takes it for an advertisement.
    if (!links.open(link)) return snack(t.reportDidNotOpen, { tone: 'error' })
    return new Promise<void>((done) => clock.after(DOUBLE_TAP_MS, done))
  }
  return (
    <CardButtons>
      <CardButton
        Icon={OpenOutsideIcon}
        label={t.openReport}
        testId={`open-extraction-report-${messageId}`}
        onTap={show}
      />
    </CardButtons>
  )
}
