import { hasOtherBrand, rowValues } from '#classic/data/purchases/smart-purchase/rowValues.ts'
import type { CrossValFlag, SmartPurchaseItem } from '#classic/data/purchases/smart-purchase/SmartPurchaseItem.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { tell } from '#classic/kit/stack/tell.tsx'
import type { App } from '#core/App.ts'
import { CancelledIcon, CheckCircleIcon, SearchIcon, SwapIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { pickAlternative } from '../pick/pickAlternative.tsx'
import styles from './flags.module.css'
import { flagTitle, mustBeReviewed } from './flagWords.ts'

/** What a tap on a disagreement of bill and gate pass leads to. */
export async function settleFlag(
  app: App,
  review: PurchaseReview,
  row: SmartPurchaseItem,
  flag: CrossValFlag,
): Promise<void> {
  if (hasOtherBrand(flag)) {
    const promotedGatePassBrand = !row.promotedGatePassBrand
    review.change(row, { promotedGatePassBrand })
    const said = promotedGatePassBrand ? `Using GP name: ${flag.gatePassValue}` : 'Reverted to bill name'
    return SnackbarHelper.showSuccess(said)
  }
  if (flag.kind === 'variant_mismatch') return settleVariant(app, review, row, flag)
  const title = flagTitle(flag.kind)
  const values = <Values bill={flag.billValue} other={['GP', flag.gatePassValue]} detail={flag.detail} />
  if (!mustBeReviewed(flag)) return void tell(title, values, { button: 'Close' })
  const question = { title, text: values, no: 'Close', yes: "I've reviewed", yesTestId: 'flag-reviewed' }
  if ((await confirm(question)) && review.isShown) review.confirm(row, flag.kind)
}

interface ValuesProps {
  bill: string
  other: readonly [label: string, value: string]
  detail: string
}

const Values = ({ bill, other: [label, value], detail }: ValuesProps) => (
  <div className={styles.values}>
    {bill && (
      <p>
        <span>BILL:</span> <b data-of="bill">{bill}</b>
      </p>
    )}
    {value && (
      <p>
        <span>{label}:</span> <b>{value}</b>
      </p>
    )}
    {detail && <p>{detail}</p>}
  </div>
)

type VariantEnd = 'same' | 'other' | 'skip'

async function settleVariant(app: App, review: PurchaseReview, row: SmartPurchaseItem, flag: CrossValFlag) {
  const end = await showSheet<VariantEnd>((close) => <VariantSheet row={row} flag={flag} onEnd={close} />, {
    look: 'older',
  })
  if (!end || !review.isShown) return
  if (end === 'other') return pickAlternative(review, row)
  if (end === 'skip') {
    review.skip(row)
    return SnackbarHelper.showInfo('Row skipped')
  }
  app.platform.haptics.medium()
  review.change(row, { userSkipped: false })
  review.confirm(row, flag.kind)
  SnackbarHelper.showSuccess("✓ Learned — won't ask again at this shop")
}

interface VariantProps {
  row: SmartPurchaseItem
  flag: CrossValFlag
  onEnd: (end: VariantEnd) => void
}

function VariantSheet({ row, flag, onEnd }: VariantProps) {
  const bill = flag.billValue || row.brandName
  const matched = flag.gatePassValue || row.matchedBrandName || rowValues(row).resolvedDisplayName
  return (
    <div className={styles.sheet}>
      <SheetHead title={flagTitle(flag.kind)} />
      <p>Bill says one variant but the matched product is a sibling SKU.</p>
      <Strip tone="warn" icon={<SwapIcon aria-hidden="true" />}>
        <Values bill={bill} other={['MATCHED', matched]} detail={flag.detail} />
      </Strip>
      <div>
        <Row
          line
          lead={<CheckCircleIcon width={24} height={24} color="var(--green-deep)" aria-hidden="true" />}
          title={<b>Yes, treat as same at this shop</b>}
          sub={`We'll remember this mapping — next time the bill says “${bill}” we'll auto-pick “${matched}”.`}
          chevron
          testId="variant-same"
          onTap={() => onEnd('same')}
        />
        <Row
          line
          lead={<SearchIcon width={24} height={24} color="var(--indigo)" aria-hidden="true" />}
          title={<b>Pick different product</b>}
          sub="Browse alternatives or search the catalog."
          chevron
          testId="variant-other"
          onTap={() => onEnd('other')}
        />
        <Row
          line
          lead={<CancelledIcon width={24} height={24} color="var(--red-deep)" aria-hidden="true" />}
          title={<b>Skip this row</b>}
          sub="Don't add this row to the purchase."
          chevron
          testId="variant-skip"
          onTap={() => onEnd('skip')}
        />
      </div>
    </div>
  )
}
