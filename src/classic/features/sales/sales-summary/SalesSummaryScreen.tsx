/*
 * Shows the rows of one sale and, depending on where they come from, books them, hands them back
 * to the caller or lets a stored sheet be corrected. The source is first made into a summary and a
 * SalesSummaryState; until that is ready a waiting page stands there. The body, the totals and the
 * foot all observe this one state, and changes go through its methods. The caller learns the
 * outcome through `close`: a checked sale when there is something to take over, nothing when the
 * user just left.
 */
import { observer } from 'mobx-react-lite'
import { useDeferredValue, useEffect, useState } from 'react'
import { SaleGrandTotalCard } from '#classic/features/sales/sale-review/screens.ts'
import { editSubmittedSale } from '#classic/features/sales/sales-entry/screens.ts'
import { BottomActionBar } from '#classic/kit/controls/BottomActionBar.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SortableList } from '#classic/kit/layout/SortableList.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Refusal } from '#core/async/Action.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { toolTexts } from '#features/tools/screens.ts'
import { SureDoubt } from '#kit/forms/SureDoubt.tsx'
import { LastEntry, useKeptEntry, useSentWork, useWritten } from '#kit/forms/SureForm.tsx'
import { BellIcon, ReceiptIcon, WarningIcon } from '#kit/icons.ts'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import { openPhotos } from '#kit/photos/openPhotos.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snacks } from '#kit/stack/snack.ts'
import { useBack, useBusy } from '#kit/stack/useLayer.ts'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { MissingBrandTile } from './cards/MissingBrandTile.tsx'
import { SummaryHead } from './cards/SummaryHead.tsx'
import { TotalsBar } from './cards/TotalsBar.tsx'
import { makeSummary, type SummarySource } from './makeSummary.ts'
import { SummaryRow } from './rows/SummaryRow.tsx'
import { SalesSummaryState } from './SalesSummaryState.ts'
import type { CheckedSale } from './screens.ts'
import { askReviewed } from './sheets/askReviewed.tsx'
import styles from './summary.module.css'
import { salesSummaryTexts } from './texts/index.ts'

/** So many rows stand there at once; the others follow before anybody has scrolled to them. */
const FIRST_ROWS = 6
/**
 * In milliseconds: a refusal stands for six seconds.
 */
const REFUSED_MS = 6000

/** Its rows are in the books: nobody asks for them. */
const SUBMITTED: CheckedSale = { rows: [], notes: '' }

type Props = ScreenProps<{ source: SummarySource }, CheckedSale>

/** The last look at a sale's rows before they are booked, and the first at a sale that is. */
export default function SalesSummaryScreen({ source, close }: Props) {
  const app = useApp()
  const [state, setState] = useState<SalesSummaryState>()
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each visit
  useEffect(() => {
    // Turned off when the page goes, so that a summary arriving late neither sets state nor closes
    // anything.
    let isOpen = true
    void makeSummary(app, source).then(async (summary) => {
      if (!isOpen) return
      if (summary !== 'booked') {
        const made = new SalesSummaryState(app, summary)
        // The rows are not drawn before the entry is ready. A summary without a reading has no
        // entry and goes straight on. As this waits, `isOpen` is looked at once more afterwards.
        await made.entry?.ready
        return isOpen && setState(made)
      }
      SnackbarHelper.showSuccess(app.get(Bhasha).of(salesSummaryTexts).savedAlready)
      // Nothing is left to check here, so the page closes with the same answer as after a booking.
      close(SUBMITTED)
    })
    return () => {
      isOpen = false
    }
  }, [])
  return state ? (
    <Summary state={state} close={close} />
  ) : (
    <Page top={<Bar onBack={close} />}>
      <Waiting />
    </Page>
  )
}

function Bar({ onBack }: { onBack: () => void }) {
  const { title } = useTexts(salesSummaryTexts)
  return (
    <SectionScreenHeader
      title={title}
      onBack={onBack}
      backTestId="summary-back"
      actions={<BellIcon className={styles.bell} />}
    />
  )
}

interface SummaryProps {
  state: SalesSummaryState
  close: Props['close']
}

/**
 * Leaving has three ways. Edits that the caller can take over are handed back with `isLeft`,
 * without a question; other edits are given up only after a yes; without edits it closes at once.
 * While sent rows are locked `hasEdits` is false, so nobody is asked then either.
 */
const Summary = observer(function Summary({ state, close }: SummaryProps) {
  const t = useTexts(salesSummaryTexts)
  const { goBack } = useTexts(olderTexts)
  const { items, summary, known } = state
  // `start` returns its own ending, which React runs when the page goes. Without it, a row moved
  // less than 500 ms before leaving could lose its new place.
  useEffect(() => state.start(), [state])
  useBusy(state.isSending)
  const leave = async () => {
    const { confirm: entered } = state.summary
    if (state.hasEdits && entered) return close({ rows: entered(items), notes: state.remark, isLeft: true })
    const question = { title: t.askLeave, text: t.leaveExplained, danger: true, yesTestId: 'summary-leave' }
    if (!state.hasEdits || (await confirm({ ...question, yes: goBack, no: t.keepEditing }))) close()
  }
  // The system's way back asks the same question as the arrow in the bar.
  useBack(leave)
  // False in the first render and true in the one that follows: of 120 rows 6 are drawn first,
  // then all 120.
  const isWhole = useDeferredValue(true, false)
  const { photos } = summary
  // Without photos this is undefined, and both the totals bar and the grand total card get no way
  // to open them.
  const verify =
    photos.length > 0 ? () => openPhotos({ photos, title: t.receiptPages(photos.length), maxZoom: 5 }) : undefined
  // Work is handed to the page only when there is no entry, as ReadSale looks after the entry's
  // own work. The empty view needs `known` to be empty too: once all rows are removed, their
  // products are still known, so the tile for adding them stays while the foot goes.
  return (
    <Page
      work={state.entry ? undefined : state.work}
      testId="sales-summary"
      top={
        <>
          <Bar onBack={leave} />
          {items.length > 0 && <TotalsBar state={state} onVerify={verify} />}
        </>
      }
      bottom={items.length > 0 && <Foot state={state} close={close} />}
    >
      {items.length === 0 && known.size === 0 ? (
        <StateView
          icon={<ReceiptIcon width={48} />}
          title={t.noItems}
          action2={{ label: goBack, onTap: () => close() }}
        />
      ) : (
        <fieldset className={styles.body} disabled={state.isLocked}>
          {state.entry && <ReadSale entry={state.entry} state={state} close={close} />}
          <SummaryHead state={state} />
          <StillRows ids={items.map(({ key }) => key)}>
            <SortableList
              items={isWhole ? items : items.slice(0, FIRST_ROWS)}
              keyOf={({ key }) => key}
              onMove={state.move}
              testId="summary-rows"
            >
              {(row, at) => <SummaryRow state={state} row={row} at={at} />}
            </SortableList>
          </StillRows>
          {(items.length === 0 || known.size > items.length) && <MissingBrandTile state={state} />}
          <SaleGrandTotalCard rows={items} onVerify={verify} />
        </fieldset>
      )}
    </Page>
  )
})

interface ReadSaleProps extends SummaryProps {
  entry: NonNullable<SalesSummaryState['entry']>
}

/**
 * A component of its own because hooks can't be called conditionally: it is mounted only where
 * there is an entry.
 */
const ReadSale = observer(function ReadSale({ entry, state, close }: ReadSaleProps) {
  useSentWork(entry.work, entry.saving)
  useKeptEntry(entry)
  // If what was written belongs to another reading, the page stays open, as this reading's own
  // rows are brought back and still have to be settled.
  useWritten(entry.saving, () => state.isOfOtherReading || close(SUBMITTED))
  const { isThrownAway } = state
  // Closing changes the parent, so it waits for the effect instead of happening during the render.
  useEffect(() => {
    if (isThrownAway) close()
  }, [isThrownAway, close])
  return <LastEntry of={entry} />
})

/**
 * Has three forms, tried in this order: a stored sale gets the edit button, a sending with unknown
 * outcome gets the doubt, and anything else gets the submit button.
 */
const Foot = observer(function Foot({ state, close }: SummaryProps) {
  const app = useApp()
  const t = useTexts(salesSummaryTexts)
  const { moreTools, photos } = useTexts(toolTexts)
  const [isLoading, setLoading] = useState(false)
  const { items, summary, oversold, isSending, sharedRecordId, entry } = state
  if (state.isStored) {
    // Editing opens one sheet. Rows from several sheets, or a first row without a record, have no
    // shared id and therefore no button.
    if (!sharedRecordId) return null
    const edit = async () => {
      setLoading(true)
      // `finally` frees the button even when the editing fails; the page closes only after a real
      // correction.
      const isCorrected = await editSubmittedSale(app, [sharedRecordId]).finally(() => setLoading(false))
      if (isCorrected) close()
    }
    return (
      <BottomActionBar
        label={isLoading ? t.loading : t.editAndResubmit}
        testId="summary-edit"
        onTap={isLoading ? undefined : edit}
      />
    )
  }
  const submit = async () => {
    // What was wrong with the last try would be read as the answer to this one.
    snacks.hide()
    // Three ends are possible: true closes the page, a Refusal is shown with its reason, and
    // undefined leaves everything standing, for instance when the user wants to look at the issues
    // again.
    const end = await state.submit((issues) => askReviewed(app, issues))
    if (end instanceof Refusal) SnackbarHelper.showError(end.why, REFUSED_MS)
    // Only a summary with `confirm` turns its items into rows for the caller; a reading that was
    // booked gives none.
    if (end === true) close({ rows: summary.confirm?.(items) ?? [], notes: state.remark })
  }
  // The same `submit` serves here: as long as the rows are locked, the state skips its checks and
  // saves the entry again.
  if (entry && state.isUnknown) {
    return (
      <PageFoot>
        <SureDoubt of={entry.saving} look="older" onSave={submit} />
      </PageFoot>
    )
  }
  const mayWritePayment = app.get(AuthProvider).may('seeReports')
  // Oversold rows block only while they can still be corrected. Locked rows can't be changed, so
  // blocking them would leave no way to send them again. With one oversold row the label is
  // toFix(1) and a tap does nothing.
  const mayNotSubmit = isSending || (oversold.length > 0 && !state.isLocked)
  return (
    <>
      {/* Nobody is asked, and he would look for this money in his cash after the day's close. */}
      {summary.read && !state.isLocked && (
        <div className={styles.unknown}>
          <Strip tone="warn" icon={<WarningIcon />} testId="summary-no-payment">
            {t.noPayment} {mayWritePayment && t.withPayment(moreTools, photos)}
          </Strip>
        </div>
      )}
      <BottomActionBar
        label={isSending ? t.submitting : mayNotSubmit ? t.toFix(oversold.length) : t.submit}
        testId="summary-submit"
        onTap={mayNotSubmit ? undefined : submit}
      />
    </>
  )
})
