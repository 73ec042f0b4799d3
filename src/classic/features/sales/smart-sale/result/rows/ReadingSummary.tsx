import { observer } from 'mobx-react-lite'
import {
  hasValidationIssues,
  type SaleCoverageEntry,
  type SmartSaleValidation,
} from '#classic/data/sales/smart-sale/SmartSaleResult.ts'
import { warningKey } from '#classic/data/sales/smart-sale/warnings.ts'
import { Strip, type StripTone } from '#classic/kit/layout/Strip.tsx'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckedSealIcon, InfoIcon, PaperSearchedIcon, WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import type { ResultState } from '../ResultState.ts'
import styles from './rows.module.css'

/** How complete and how trustworthy the reading is. */
export const ReadingSummary = observer(function ReadingSummary({ state }: { state: ResultState }) {
  const { extractedItems, validation, coverage } = state.result
  const shown = state.shown.length
  const counts = [
    [validation?.notFoundItems ?? 0, 'not in catalog'],
    [validation?.stockDiscrepancies ?? 0, 'stock mismatches'],
    [validation?.amountMismatches ?? 0, 'amount mismatches'],
    [validation?.rateMismatches ?? 0, 'rate mismatches'],
    [extractedItems.length - shown, 'other-size rows hidden'],
  ] as const
  return (
    <div className={styles.about}>
      <Card look="older" pad={12} radius={12}>
        <p className={styles.extracted}>
          <PaperSearchedIcon width={20} height={20} aria-hidden="true" />
          <span>
            AI extracted {shown} of {validation?.totalItems || extractedItems.length} rows seen on the image
          </span>
          <b data-testid="summary-total">{formatWholeRupees(state.total)}</b>
        </p>
        <p className={styles.chips}>
          {counts.map(([count, what]) => count > 0 && <Tag key={what} tone="warn" label={`${count} ${what}`} />)}
        </p>
      </Card>
      {coverage.map((page) => (
        <PageCoverage key={page.pageNumber} page={page} />
      ))}
      {validation && hasValidationIssues(validation) && <Mismatches validation={validation} />}
    </div>
  )
})

const s = (count: number) => (count === 1 ? '' : 's')

/** Which rows of a page may be missing, and which came from elsewhere. */
function PageCoverage({ page }: { page: SaleCoverageEntry }) {
  const { pageNumber, mainPassRows: main, afterVote, afterRecovery: all, setupRescueRows: guessed, expected } = page
  const missing = page.stillMissing
  const [tone, title]: [StripTone, string] =
    missing > 0
      ? ['bad', `${missing} row${s(missing)} may be missing`]
      : main < all
        ? ['warn', `AI recovered ${all - main} extra row${s(all - main)}`]
        : guessed > 0
          ? ['guess', `${guessed} row${s(guessed)} auto-injected from approved stock setup`]
          : ['plain', '']
  const text =
    missing > 0
      ? `AI reported ${expected} rows on this page but only extracted ${all}. Open the original photo and verify no row is missing before saving.`
      : page.notes ||
        `Page ${pageNumber}: ${all} rows extracted (main ${main}, vote ${afterVote}, after-rescue ${all}).`
  const Icon = missing > 0 ? WarningIcon : main < all ? CheckedSealIcon : InfoIcon
  return (
    <Strip tone={tone} icon={<Icon aria-hidden="true" />} testId={`coverage-${pageNumber}`}>
      <b>{title ? `Page ${pageNumber}: ${title}` : `Page ${pageNumber} extraction summary`}</b>
      <small>{text}</small>
    </Strip>
  )
}

/** What is written on the pages isn't what was chosen. */
function Mismatches({ validation: v }: { validation: SmartSaleValidation }) {
  const mismatches = [
    !v.shopNameMatch && v.detectedShopName && ['Shop Mismatch', v.expectedShopName, v.detectedShopName],
    !v.dateMatch && v.detectedDate && ['Date Mismatch', v.expectedDate, v.detectedDate],
    !v.sizeMatch && v.detectedSize && ['Size Mismatch', v.expectedSize, v.detectedSize],
  ].filter((one) => Array.isArray(one))
  const others = v.warnings.filter((text) => !/Shop name|Date|Size/.test(text)).map(warningKey)
  const counts = [
    v.stockDiscrepancies > 0 && `${v.stockDiscrepancies} Stock Discrepancies`,
    v.amountMismatches > 0 && `${v.amountMismatches} Amount Mismatches`,
  ].filter((text) => text !== false)
  if (mismatches.length + others.length + counts.length === 0) return null
  return (
    <Strip tone="warn" icon={<WarningIcon aria-hidden="true" />} testId="validation-warnings">
      <b>Validation Warnings</b>
      {mismatches.map(([title, expected = 'Unknown', detected]) => (
        <small key={title}>
          <b>{title}</b> Expected: {expected} Detected: {detected}
        </small>
      ))}
      {[...others, ...counts].map((text) => (
        <small key={text}>{text}</small>
      ))}
    </Strip>
  )
}
