/*
 * Builds the block above the rows: warnings about saving, what a reading found, its checks, the
 * rows left out and the remark. SummaryHead decides from the shared state which parts are drawn.
 * Extraction and Checks depend on `read`, which makeSummary sets for a reading but not for typed
 * or stored sales. Checks mixes counts taken from the current rows with totals from the
 * validation.
 */
import { observer } from 'mobx-react-lite'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { saleWords } from '#classic/kit/sales/saleWords.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { hasOpenDoubt, needsVerification, type SkippedItem } from '#data/sales/sale-entry/SalesSummaryItem.ts'
import type { SmartSaleValidation } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { CheckCircleIcon, NotesIcon, SparkleIcon, VisibleIcon, WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { SalesSummaryState } from '../SalesSummaryState.ts'
import styles from '../summary.module.css'
import { salesSummaryTexts } from '../texts/index.ts'

/**
 * Handed to the remark field as its maxLength, counted in characters.
 */
const MOST_LETTERS = 2000

/** What is to be known before the rows. */
export const SummaryHead = observer(function SummaryHead({ state }: { state: SalesSummaryState }) {
  const t = useTexts(salesSummaryTexts)
  const { lostEarlier, lookFirst } = useTexts(formTexts)
  // Undefined unless the summary comes from a reading. Even then the validation may be missing,
  // which is why the checks have a condition of their own.
  const { read } = state.summary
  // Each part has its own condition, so several warnings may stand together, or none. The remark
  // can be written only while the sale isn't stored.
  return (
    <div className={styles.head}>
      {state.hasEarlierSale && (
        <Strip tone="warn" icon={<WarningIcon />} testId="summary-earlier">
          {t.earlierSaved}
        </Strip>
      )}
      {state.entry?.saving.hasLostEarlier && (
        <Strip tone="warn" icon={<WarningIcon />} testId="summary-lost">
          {lostEarlier} {lookFirst}
        </Strip>
      )}
      {state.isUnsaved && (
        <Strip tone="warn" icon={<WarningIcon />} testId="summary-unsaved">
          {state.sharedRecordId ? `${t.changesNotSaved} ${t.toChangeSale}` : t.changesNotSaved}
        </Strip>
      )}
      {read && <Extraction state={state} />}
      {read?.validation && <Checks state={state} validation={read.validation} />}
      {state.missed > 0 && <Skipped title={t.skipped(state.missed)} rows={state.unmatched} testId="summary-skipped" />}
      {state.guessed.length > 0 && <Skipped title={t.notSeen} rows={state.guessed} testId="summary-guessed" />}
      {!state.isStored && (
        <CustomTextField
          label={t.remark}
          hint={t.remarkHint}
          icon={<NotesIcon width={20} />}
          lines={3}
          maxLength={MOST_LETTERS}
          value={state.remark}
          testId="summary-remark"
          onChange={state.write}
        />
      )}
    </div>
  )
})

/**
 * Sums up the reading in one card. Empty parts are filtered out before the heading is joined, so a
 * missing shop name leaves no stray dot in front: '' with the words A and B gives "A · B".
 */
const Extraction = observer(function Extraction({ state }: { state: SalesSummaryState }) {
  const t = useTexts(salesSummaryTexts)
  const app = useApp()
  const { items, quantity, missed, summary } = state
  // Tested again below, because this component is given only the state and the type still allows
  // undefined. The seconds are compared with undefined, so a time of 0 would be shown too; 12.34
  // reads as "12.3".
  const { read } = summary
  // Counted from the current rows at each drawing, so it follows what is corrected. At 0 the strip
  // is left out.
  const toVerify = items.filter(needsVerification).length
  return (
    <Card pad={12} fill="var(--accent-wash)" testId="summary-extraction">
      {read && (
        <b data-testid="summary-sale">
          {[read.shopName, ...saleWords(app, read.sale, 'dd MMM yyyy')].filter(Boolean).join(' · ')}
        </b>
      )}
      <p className={styles.found}>
        <SparkleIcon width={18} />
        {t.detected(items.length, quantity)}
      </p>
      <div className={styles.pills}>
        <Tag tone="good" label={t.matchedCount(items.length)} />
        {missed > 0 && <Tag tone="bad" ink="var(--red-deep)" label={t.missedCount(missed)} />}
        {read?.seconds !== undefined && <Tag ink="var(--ink-soft)" label={t.readIn(read.seconds.toFixed(1))} />}
      </div>
      {toVerify > 0 && (
        <div className={styles.pills}>
          <Strip tone="warn" icon={<WarningIcon />}>
            {t.rowsToVerify(toVerify)}
          </Strip>
        </div>
      )}
    </Card>
  )
})

/**
 * The validation comes apart from the state because SummaryHead has already found it to be there,
 * and Checks can read it without testing.
 */
interface ChecksProps {
  state: SalesSummaryState
  validation: SmartSaleValidation
}

/** The figures are the server's: they don't follow what is corrected here. */
const Checks = observer(function Checks({ state, validation }: ChecksProps) {
  const t = useTexts(salesSummaryTexts)
  const { issues, totalSaleComputed, totalSaleWritten, totalAmountComputed, totalAmountWritten } = validation
  // Unfixed issues with serial 0 are counted and listed by their message. Those with another
  // serial aren't counted from this list; rows enter the count through hasOpenDoubt instead.
  const general = issues.filter(({ serial, autoFixed }) => serial === 0 && !autoFixed)
  // Two rows in open doubt and one general issue make 3 open checks. Settling the rows brings this
  // down to 1 but no further, since the general issue belongs to the validation, which isn't
  // changed here.
  const open = state.items.filter(hasOpenDoubt).length + general.length
  const fixed = issues.filter(({ autoFixed }) => autoFixed).length
  const amount = t.amountOf(formatExactRupees(totalAmountComputed))
  // Only undefined counts as "not written on the sheet", so a written total of 0 is still
  // compared. The entry that turns out false is dropped by the filter before the texts are joined.
  const figures = [
    t.soldFromRows(totalSaleComputed),
    totalSaleWritten !== undefined && t.sheetSays(totalSaleWritten),
    totalAmountWritten === undefined ? amount : `${amount} (${t.sheetAmount(formatExactRupees(totalAmountWritten))})`,
  ].filter(Boolean)
  // Missed rows spoil the good tone even with no open check. The strip then warns without a
  // headline, as `open > 0 && …` gives false and React draws nothing for it; the missed rows have
  // their own strip.
  const isGood = open === 0 && state.missed === 0
  return (
    <Strip
      tone={isGood ? 'good' : 'warn'}
      icon={isGood ? <CheckCircleIcon /> : <VisibleIcon />}
      testId="summary-checks"
    >
      {isGood ? t.allChecked : open > 0 && t.openChecks(open)}
      {fixed > 0 && <small>{t.autoFixed(fixed)}</small>}
      <small>{figures.join('   ·   ')}</small>
      {general.map(({ message }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two may say the same
        <small key={at}>⚠ {message}</small>
      ))}
    </Strip>
  )
})

/**
 * One shape for two lists, the unmatched rows and the guessed ones; the title and the test id tell
 * them apart.
 */
interface SkippedProps {
  title: string
  rows: readonly SkippedItem[]
  testId: string
}

/** Rows that aren't booked. */
function Skipped({ title, rows, testId }: SkippedProps) {
  // A quantity or rate that isn't above 0 is left out below, so a row of which only the name was
  // read shows just that name in quotes.
  const t = useTexts(salesSummaryTexts)
  return (
    <Strip tone="warn" icon={<WarningIcon />} testId={testId}>
      {title}
      <span className={styles.skipped}>
        {rows.map(({ name, quantity, rate }, at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a name may come twice
          <small key={at}>
            "{name}" {quantity > 0 && t.quantityOf(quantity)} {rate > 0 && formatExactRupees(rate)}
          </small>
        ))}
      </span>
    </Strip>
  )
}
