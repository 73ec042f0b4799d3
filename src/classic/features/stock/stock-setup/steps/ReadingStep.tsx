/*
 * Draws the wait while the pages are read, in one of two forms chosen by `state.job.slow`. The
 * usual form shows the job's own text and progress, with a button to stop. Once `slow` is set,
 * that button gives way to a notice and two others: look again now, or come back later. Being an
 * observer, it redraws as the job changes.
 */
import { observer } from 'mobx-react-lite'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { PagesBeingRead } from '#classic/kit/photos/PagesBeingRead.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { StockSetupState } from '../StockSetupState.ts'

interface Props {
  state: StockSetupState
  onLater: () => void
  onStop: () => unknown
}

/** While the server reads the pages. */
export const ReadingStep = observer(function ReadingStep({ state, onLater, onStop }: Props) {
  const app = useApp()
  const { configText } = app.get(Bhasha)
  const { readingContinues } = useTexts(saleSheetTexts)
  const { checkNow, returnLater } = useTexts(stockTexts)
  const { cancel } = useTexts(commonTexts)
  // More than a flag: its value is also what takeUp is given to go on with the job.
  const { slow, text, progress } = state.job
  const look = async () => {
    // takeUp hands back an error to show, and a falsy result shows nothing. Without `slow` it is
    // not called at all.
    const error = slow && (await state.takeUp(slow))
    if (error) SnackbarHelper.showError(error)
  }
  // In the slow form the status is blank and the bar stands at 0.95 whatever the job last
  // reported, so a job at 0.4 moves to 0.95.
  return (
    <PagesBeingRead
      title={configText('stock.sheet.reading')}
      status={slow ? '' : text}
      progress={slow ? 0.95 : progress}
      {...(!slow && { stop: { label: cancel, testId: 'ai-stock-stop', onTap: onStop } })}
      testId="ai-stock-being-read"
    >
      {slow && (
        <>
          <Strip tone="warn" testId="ai-stock-chal-rahi-hai">
            {readingContinues}
          </Strip>
          <CustomButton label={checkNow} testId="ai-stock-phir-dekho" onTap={look} />
          <CustomButton kind="text" label={returnLater} testId="ai-stock-baad-me" onTap={onLater} />
        </>
      )}
    </PagesBeingRead>
  )
})
