import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { CalculatorIcon, LorryIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { kitTexts } from '../texts/index.ts'

/** After an amount that isn't on the page: the server has worked it out. */
export function AmountFilledMark({ size = 11 }: { size?: number }) {
  const { workedOutAmount } = useTexts(saleSheetTexts)
  return (
    <span
      role="img"
      aria-label={workedOutAmount}
      title={workedOutAmount}
      data-testid="sale-amount-filled-mark"
      style={{ display: 'inline-block', color: 'var(--ink-soft)' }}
    >
      <CalculatorIcon width={size} />
    </span>
  )
}

/** Under a row whose bottles came with a purchase that nobody has entered: its stock can't add up. */
export function PurchaseMissingNotice({ receipt }: { receipt: number }) {
  const t = useTexts(kitTexts)
  return receipt < 1 ? null : (
    <Tag tone="warn" ink="var(--bv-warn-ink)" icon={<LorryIcon />} label={t.purchaseMissing(receipt)} />
  )
}
