/*
 * Shows one `PurchaseEntryState` according to its phase: the form for the photos, the progress of
 * a reading, its failure, or the review. The state does the work and moves the phase on; the
 * components read it and call its methods, and `observer` draws them again when it changes. The
 * header, the way back and the stop button all leave through `leavePurchase`.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { PagesBeingRead } from '#classic/kit/photos/PagesBeingRead.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { DownloadIcon } from '#kit/icons.ts'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack } from '#kit/stack/useLayer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ProcessButton } from './capture/ProcessButton.tsx'
import { SlipForm } from './capture/SlipForm.tsx'
import { downloadGatePass } from './downloadGatePass.ts'
import { leavePurchase } from './leavePurchase.ts'
import { noRowsText } from './noRowsText.ts'
import { PurchaseEntryState, type PurchaseInput } from './PurchaseEntryState.ts'
import { PurchaseReadFailure } from './PurchaseReadFailure.tsx'
import { phaseText } from './phaseText.ts'
import { ReviewPhase } from './ReviewPhase.tsx'
import type { PurchaseEnd } from './screens.ts'
import { smartPurchaseTexts } from './texts/index.ts'

/** A supplier's bill on its way into the books: its photos, the reading, and the check of what was read. */
export default observer(function AIPurchaseEntryScreen({ close, ...input }: ScreenProps<PurchaseInput, PurchaseEnd>) {
  const app = useApp()
  const { configText } = app.get(Bhasha)
  const t = useTexts(smartPurchaseTexts)
  // Made once, in the initializer: a new state at the next render would have lost the pages and
  // the job. An `input` that changes later has no effect.
  const [state] = useState(() => new PurchaseEntryState(app, input))
  // `start` returns its own cleanup, which runs when the screen goes: it writes the draft out,
  // lets the phone sleep and makes late answers count for nothing.
  useEffect(() => state.start(), [state])
  const leave = () => leavePurchase(app, state, close)
  useBack(leave)
  const { phase } = state
  // The download needs rows as well as the phase, since `resume` also opens the review for an
  // unconfirmed booking whose `result` may be undefined.
  const top = (
    <SectionScreenHeader
      title={configText('purchase.title')}
      onBack={leave}
      backTestId="ai-purchase-back"
      actions={state.jobId && phase === 'review' && state.result && <Download state={state} />}
    />
  )
  if (phase === 'review') return <ReviewPhase state={state} top={top} close={close} />
  return (
    <Page
      work={state.work}
      top={top}
      bottom={phase === 'upload' && state.pageCount > 0 && <ProcessButton state={state} />}
      testId="ai-purchase"
    >
      {phase === 'upload' && <SlipForm state={state} />}
      {phase === 'processing' && (
        <PagesBeingRead
          title={configText('purchase.processing_invoice')}
          status={phaseText(app.get(Bhasha), state.stage)}
          progress={state.progress}
          stop={{ label: t.stop, danger: true, testId: 'purchase-stop', onTap: leave }}
          testId="purchase-processing"
        />
      )}
      {phase === 'error' && (
        <PurchaseReadFailure
          details={noRowsText(app.get(Bhasha), state.failure)}
          onRetry={state.retry}
          onManual={() => close('switch_manual')}
        />
      )}
    </Page>
  )
})

/**
 * Reads nothing of the state while it is drawn, so it needs no `observer` of its own; the screen
 * decides when it is there.
 */
function Download({ state }: { state: PurchaseEntryState }) {
  const app = useApp()
  const { downloadSheet } = useTexts(smartPurchaseTexts)
  return (
    <IconButton
      label={downloadSheet}
      icon={<DownloadIcon width={24} />}
      tone="var(--green-deep)"
      testId="purchase-download-gp"
      onTap={() => downloadGatePass(app, state)}
    />
  )
}
