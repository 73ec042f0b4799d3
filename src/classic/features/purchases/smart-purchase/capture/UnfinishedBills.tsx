/*
 * Lists the drafts of earlier purchases as cards, and a tap on one resumes it in the given state.
 * Each card shows the bill number if it was read, the date and category, and how far the draft has
 * come. Without drafts nothing is rendered, not even the heading.
 */
import { observer } from 'mobx-react-lite'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { JsonFields } from '#core/json/JsonFields.ts'
import { mayBeBooked, type SmartPurchaseDraft } from '#data/stock/smart-purchase/SmartPurchaseDraft.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { ReceiptIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseEntryState } from '../PurchaseEntryState.ts'
import { smartPurchaseTexts } from '../texts/index.ts'
import styles from './capture.module.css'
import { usePurchaseWords } from './usePurchaseWords.ts'

/** Bills that were begun before, beside the new one. */
export const UnfinishedBills = observer(function UnfinishedBills({ state }: { state: PurchaseEntryState }) {
  const { unfinishedBills } = useTexts(smartPurchaseTexts)
  if (state.drafts.length === 0) return null
  return (
    <section className={styles.section}>
      <h2>{unfinishedBills}</h2>
      {state.drafts.map((draft) => (
        <BillCard key={draft.key} draft={draft} onTap={() => state.resume(draft)} />
      ))}
    </section>
  )
})

function BillCard({ draft, onTap }: { draft: SmartPurchaseDraft; onTap: () => unknown }) {
  const t = useTexts(smartPurchaseTexts)
  const { notKnownYet } = useTexts(formTexts)
  const { configText } = useApp().get(Bhasha)
  const { category, date } = usePurchaseWords(draft)
  // A draft without a result is treated as an empty one, so it has no number and the card gets the
  // general title.
  const number = new JsonFields(draft.resultJson ?? {}).anyText('invoice_number')
  return (
    <Card look="older" pad={12} testId="purchase-draft" onTap={onTap}>
      <Row
        inCard
        lead={<IconBox icon={<ReceiptIcon />} />}
        title={number ? t.billNumbered(number) : configText('purchase.invoice')}
        sub={[`${date} · ${category}`, mayBeBooked(draft) ? notKnownYet : standOf(draft, t)]}
        chevron
      />
    </Card>
  )
}

/**
 * The card asks this only for drafts that can't have been booked already; for the others it says
 * that the outcome isn't known.
 */
function standOf(draft: SmartPurchaseDraft, t: TextsOf<typeof smartPurchaseTexts>): string {
  const rows = draft.resultJson?.items
  // The result is loose JSON, so the rows are counted only if they really are a list. A ready
  // draft without one falls through to the lines below.
  if (draft.status === 'ready' && Array.isArray(rows)) return t.rowsToCheck(rows.length)
  if (draft.jobId && draft.status !== 'upload') return t.beingRead
  // No reading is under way, so the pages of both papers are counted: 2 of the bill and 1 of the
  // gate pass give 3.
  return t.pages(draft.billPaths.length + draft.gatePassPaths.length)
}
