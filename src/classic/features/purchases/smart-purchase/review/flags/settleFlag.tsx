/*
 * Carries out what follows a tap on a flag, by the flag's kind. Another brand switches the row's
 * name at once, a variant opens a sheet with three ways out, and the rest show both values, with a
 * question only where a review is needed. All changes go through the review object, by change,
 * confirm or skip. Where a dialog or sheet was awaited, review.isShown is read again before
 * anything is written.
 */
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { tell } from '#classic/kit/stack/tell.tsx'
import type { App } from '#core/App.ts'
import { hasOtherBrand, rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { CrossValFlag, SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { CancelledIcon, CheckCircleIcon, SearchIcon, SwapIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { pickAlternative } from '../pick/pickAlternative.tsx'
import { reviewTexts } from '../texts/index.ts'
import styles from './flags.module.css'
import { flagTitle, mustBeReviewed } from './flagWords.ts'

/** What a tap on a disagreement of bill and gate pass leads to. */
export async function settleFlag(
  app: App,
  review: PurchaseReview,
  row: SmartPurchaseItem,
  flag: CrossValFlag,
): Promise<void> {
  const t = app.get(Bhasha).of(reviewTexts)
  const { close } = app.get(Bhasha).of(commonTexts)
  // This comes before the tests on kind, so a flag that hasOtherBrand accepts never reaches the
  // variant sheet or the question.
  if (hasOtherBrand(flag)) {
    // The tap is a switch: the first one takes the gate pass name, the next one goes back to the
    // bill's. The new value is worked out before the change, so that the message tells what was
    // just set.
    const promotedGatePassBrand = !row.promotedGatePassBrand
    review.change(row, { promotedGatePassBrand })
    const said = promotedGatePassBrand ? t.usingGatePassName(flag.gatePassValue) : t.usingBillName
    return SnackbarHelper.showSuccess(said)
  }
  if (flag.kind === 'variant_mismatch') return settleVariant(app, review, row, flag)
  const title = flagTitle(t, flag.kind)
  const values = <Values bill={flag.billValue} other={['onGatePass', flag.gatePassValue]} detail={flag.detail} />
  // Such a flag is only explained. Nothing is stored on the row, so the same tap explains it
  // again.
  if (!mustBeReviewed(flag)) return void tell(title, values, { button: close })
  const question = { title, text: values, no: close, yes: t.iHaveReviewed, yesTestId: 'flag-reviewed' }
  // The order matters: isShown is read after the answer, because the review may have gone while
  // the question was open. Answering no leaves the flag as it was.
  if ((await confirm(question)) && review.isShown) review.confirm(row, flag.kind)
}

interface ValuesProps {
  bill: string
  /**
   * The label is the key of a text, not the text itself: the second value comes from the gate pass
   * in one place and from the shop's list in the other.
   */
  other: readonly [label: 'onGatePass' | 'inList', value: string]
  detail: string
}

/**
 * An empty value drops its whole line, label included, so a flag with only a detail shows just
 * that.
 */
function Values({ bill, other: [label, value], detail }: ValuesProps) {
  const t = useTexts(reviewTexts)
  return (
    <div className={styles.values}>
      {bill && (
        <p>
          <span>{t.onBill}</span> <b data-of="bill">{bill}</b>
        </p>
      )}
      {value && (
        <p>
          <span>{t[label]}</span> <b>{value}</b>
        </p>
      )}
      {detail && <p>{detail}</p>}
    </div>
  )
}

type VariantEnd = 'same' | 'other' | 'skip'

/**
 * The sheet only reports which way was chosen; the work is done here, once it has closed. Closing
 * it without a choice gives no end and changes nothing.
 */
async function settleVariant(app: App, review: PurchaseReview, row: SmartPurchaseItem, flag: CrossValFlag) {
  const t = app.get(Bhasha).of(reviewTexts)
  const end = await showSheet<VariantEnd>((close) => <VariantSheet row={row} flag={flag} onEnd={close} />)
  if (!end || !review.isShown) return
  if (end === 'other') return pickAlternative(review, row)
  if (end === 'skip') {
    review.skip(row)
    return SnackbarHelper.showInfo(t.rowSkipped)
  }
  app.platform.haptics.medium()
  // The row may have been skipped earlier. Treating the names as the same takes that back, or the
  // row would be confirmed and still be marked as skipped.
  review.change(row, { userSkipped: false })
  review.confirm(row, flag.kind)
  SnackbarHelper.showSuccess(t.learned)
}

interface VariantProps {
  row: SmartPurchaseItem
  flag: CrossValFlag
  onEnd: (end: VariantEnd) => void
}

function VariantSheet({ row, flag, onEnd }: VariantProps) {
  const t = useTexts(reviewTexts)
  // The flag's own values go first, and the row's fill in where they are empty. Using || rather
  // than ?? matters here, since an empty string has to fall through too.
  const bill = flag.billValue || row.brandName
  const matched = flag.gatePassValue || row.matchedBrandName || rowValues(row).resolvedDisplayName
  return (
    <div className={styles.sheet}>
      <SheetHead title={flagTitle(t, flag.kind)} />
      <p>{t.variantExplained}</p>
      <Strip tone="warn" icon={<SwapIcon />}>
        <Values bill={bill} other={['inList', matched]} detail={flag.detail} />
      </Strip>
      <div>
        <Row
          line
          lead={<CheckCircleIcon width={24} color="var(--green-deep)" />}
          title={<b>{t.treatAsSame}</b>}
          sub={t.treatAsSameExplained(bill, matched)}
          chevron
          testId="variant-same"
          onTap={() => onEnd('same')}
        />
        <Row
          line
          lead={<SearchIcon width={24} color="var(--indigo)" />}
          title={<b>{t.pickDifferent}</b>}
          sub={t.pickDifferentExplained}
          chevron
          testId="variant-other"
          onTap={() => onEnd('other')}
        />
        <Row
          line
          lead={<CancelledIcon width={24} color="var(--red-deep)" />}
          title={<b>{t.skipRow}</b>}
          sub={t.skipRowExplained}
          chevron
          testId="variant-skip"
          onTap={() => onEnd('skip')}
        />
      </div>
    </div>
  )
}
