/*
 * Draws the verdict on a whole reading: a card with the number of rows, the exact total and chips
 * for what went wrong, then a strip per page, then the mismatches between the pages and the choice
 * made. All of it comes from state.result, apart from the shown rows and the total, which the
 * state supplies. The outer component is the observer; the two helpers below it receive plain data
 * and hold no state of their own.
 */
import { observer } from 'mobx-react-lite'
import { Strip, type StripTone } from '#classic/kit/layout/Strip.tsx'
import { formatExactRupees } from '#core/money/rupees.ts'
import { readIsoDay } from '#core/time/businessDay.ts'
import {
  hasValidationIssues,
  type SaleCoverageEntry,
  type SmartSaleValidation,
} from '#data/sales/smart-sale/SmartSaleResult.ts'
import { warningKey } from '#data/sales/smart-sale/warnings.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckedSealIcon, InfoIcon, PaperSearchedIcon, WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { ResultState } from '../ResultState.ts'
import { saleResultTexts } from '../texts/index.ts'
import styles from './rows.module.css'

/** How complete and how trustworthy the reading is. */
export const ReadingSummary = observer(function ReadingSummary({ state }: { state: ResultState }) {
  const t = useTexts(saleResultTexts)
  const { extractedItems, validation, coverage } = state.result
  const shown = state.shown.length
  // Pairs each count with the text function that words it. A result without validation counts as 0
  // throughout, while the last entry needs none: 12 rows read with 10 shown gives 2 of other
  // sizes.
  const counts = [
    [validation?.notFoundItems ?? 0, t.notInCatalog],
    [validation?.stockDiscrepancies ?? 0, t.stockMismatches],
    [validation?.amountMismatches ?? 0, t.amountMismatches],
    [validation?.rateMismatches ?? 0, t.rateMismatches],
    [extractedItems.length - shown, t.otherSizes],
  ] as const
  // A zero count yields an empty array, which flatMap drops, so no chip appears for it. The
  // finished text later serves as the React key, so the wordings must differ from one another.
  const said = counts.flatMap(([count, tell]) => (count > 0 ? tell(count) : []))
  return (
    <div className={shared.stack8}>
      <Card look="older" pad={12} radius={12}>
        <p className={styles.extracted}>
          <PaperSearchedIcon width={20} />
          <span>{t.rowsRead(shown, validation?.totalItems || extractedItems.length)}</span>
          <b data-testid="summary-total">{formatExactRupees(state.total)}</b>
        </p>
        <p className={styles.chips}>
          {said.map((text) => (
            <Tag key={text} tone="warn" label={text} />
          ))}
        </p>
      </Card>
      {coverage.map((page) => (
        <PageCoverage key={page.pageNumber} page={page} />
      ))}
      {validation && hasValidationIssues(validation) && <Mismatches validation={validation} />}
    </div>
  )
})

/** Which rows of a page may be missing, and which came from elsewhere. */
function PageCoverage({ page }: { page: SaleCoverageEntry }) {
  const t = useTexts(saleResultTexts)
  // The row counts of the successive passes; main < all means that later passes added rows.
  const { pageNumber, mainPassRows: main, afterVote, afterRecovery: all, setupRescueRows: guessed, expected } = page
  const missing = page.stillMissing
  // The first case that applies wins, the worst one first. With 8 rows from the main pass and 10
  // in the end, nothing missing gives 'warn' with 2 recovered, but a single missing row turns the
  // strip 'bad' and hides the recovery. The empty title of the plain case makes the heading fall
  // back to the page summary.
  const [tone, title]: [StripTone, string] =
    missing > 0
      ? ['bad', t.rowsMissing(missing)]
      : main < all
        ? ['warn', t.rowsRecovered(all - main)]
        : guessed > 0
          ? ['guess', t.rowsInjected(guessed)]
          : ['plain', '']
  // Missing rows outrank the page's notes; empty notes give way to the general account of the
  // passes.
  const text =
    missing > 0 ? t.rowsMissingExplained(expected, all) : page.notes || t.pageRead(pageNumber, all, main, afterVote)
  // Guessed rows have no icon of their own: they share InfoIcon with a plain page and differ by
  // tone.
  const Icon = missing > 0 ? WarningIcon : main < all ? CheckedSealIcon : InfoIcon
  return (
    <Strip tone={tone} icon={<Icon />} testId={`coverage-${pageNumber}`}>
      <b>{title ? t.pageSays(pageNumber, title) : t.pageSummary(pageNumber)}</b>
      <small>{text}</small>
    </Strip>
  )
}

/** What is written on the pages isn't what was chosen. */
function Mismatches({ validation: v }: { validation: SmartSaleValidation }) {
  const t = useTexts(saleResultTexts)
  const { unknown } = useTexts(olderTexts)
  const { date } = useDates()
  // What was read from the page may be no date at all.
  const dayText = (text: string | undefined) => {
    // Text that gives no day is shown as it was read, so the user still sees what stood there.
    const day = readIsoDay(text)
    return day ? date(day, 'dd MMM yyyy') : text
  }
  // A line needs both a failed match and a detected value, so something that wasn't read at all
  // isn't reported. Conditions that fail leave a non-array behind, which the filter removes.
  const mismatches = [
    !v.shopNameMatch && v.detectedShopName && [t.shopMismatch, v.expectedShopName, v.detectedShopName],
    !v.dateMatch && v.detectedDate && [t.dateMismatch, dayText(v.expectedDate), dayText(v.detectedDate)],
    !v.sizeMatch && v.detectedSize && [t.sizeMismatch, v.expectedSize, v.detectedSize],
  ].filter((one) => Array.isArray(one))
  // Drops warnings that contain these words, with exactly this capitalisation; shop, date and size
  // have their own lines above.
  const others = v.warnings.filter((text) => !/Shop name|Date|Size/.test(text)).map(warningKey)
  const counts = [
    v.stockDiscrepancies > 0 && t.stockDiscrepancies(v.stockDiscrepancies),
    v.amountMismatches > 0 && t.amountMismatchesFound(v.amountMismatches),
  ].filter((text) => text !== false)
  // Avoids a strip with a heading and nothing below it. Rate mismatches and items not found aren't
  // counted here, since the chips of the card tell of them.
  if (mismatches.length + others.length + counts.length === 0) return null
  return (
    <Strip tone="warn" icon={<WarningIcon />} testId="validation-warnings">
      <b>{t.warnings}</b>
      {mismatches.map(([title, expected = unknown, detected]) => (
        <small key={title}>
          <b>{title}</b> {t.expectedAndDetected(expected, detected ?? '')}
        </small>
      ))}
      {[...others, ...counts].map((text, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the server may say a thing twice
        <small key={at}>{text}</small>
      ))}
    </Strip>
  )
}
