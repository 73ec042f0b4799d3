import type { CrossValFlag } from '#classic/data/purchases/smart-purchase/SmartPurchaseItem.ts'
import { HelpIcon, OctagonIcon, StockIcon, SwapIcon, WarningIcon } from '#kit/icons.ts'

const plain = (kind: string) => kind.replaceAll('_', ' ')

/** How a disagreement is called: on its chip, and where it is explained. */
const WORDS: Readonly<Record<string, readonly [chip: string | ((flag: CrossValFlag) => string), title: string]>> = {
  bottle_count_mismatch: [
    ({ billValue, gatePassValue }) => `BILL: ${billValue} / GP: ${gatePassValue}`,
    'Bottle count differs',
  ],
  brand_disagreement: ['Brand differs', 'Brand name differs'],
  pack_size_violation: ['Pack mismatch', 'Pack size mismatch'],
  bill_only_no_gp: ['Not in dispatch', 'Not in dispatch'],
  gp_only_no_bill: ['Orphan dispatch', 'Orphan dispatch'],
  quantity_disputed: ['Operator must reconcile', 'Quantity disputed'],
  size_disagreement: ['Size differs', 'Size differs'],
  variant_mismatch: [
    ({ billValue, gatePassValue }) =>
      billValue && gatePassValue
        ? `Variant: bill says ${billValue.toUpperCase()}, matched ${gatePassValue.toUpperCase()} — confirm`
        : 'Variant mismatch — confirm',
    'Variant cross-mapping',
  ],
}

export function flagLabel(flag: CrossValFlag): string {
  const label = WORDS[flag.kind]?.[0] ?? plain(flag.kind)
  return typeof label === 'string' ? label : label(flag)
}

export const flagTitle = (kind: string): string => WORDS[kind]?.[1] ?? plain(kind)

/** It has to be looked at before the bill is booked. */
export const mustBeReviewed = ({ severity, kind }: CrossValFlag): boolean =>
  severity === 'block' || kind === 'quantity_disputed'

const BAD = 'var(--red-deep)'
const ODD = 'var(--amber-deep)'

export function flagLook(flag: CrossValFlag): { readonly icon: typeof HelpIcon; readonly tone: string } {
  if (mustBeReviewed(flag)) return { icon: OctagonIcon, tone: BAD }
  if (flag.kind === 'pack_size_violation') return { icon: StockIcon, tone: BAD }
  if (flag.kind === 'bill_only_no_gp') return { icon: HelpIcon, tone: BAD }
  return { icon: flag.kind === 'variant_mismatch' ? SwapIcon : WarningIcon, tone: ODD }
}
