/*
 * Puts a disagreement between bill and gate pass into words and looks: a short label, a longer
 * title, and an icon with its colour. Label and title read the same table, each its own half of
 * the entry, and a kind outside the table is shown as its own name with spaces for underscores.
 * The test for what has to be reviewed also decides the look, so a flag that needs a decision
 * stands out whatever its kind.
 */
import type { CrossValFlag } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { HelpIcon, OctagonIcon, StockIcon, SwapIcon, WarningIcon } from '#kit/icons.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { reviewTexts } from '../texts/index.ts'

type Texts = TextsOf<typeof reviewTexts>

const plain = (kind: string) => kind.replaceAll('_', ' ')

/** How a disagreement is called: on its chip, and where it is explained. */
const WORDS = {
  bottle_count_mismatch: ['bottlesDiffer', 'bottlesDiffer'],
  brand_disagreement: ['brandDiffers', 'brandNameDiffers'],
  pack_size_violation: ['packDiffers', 'packSizeDiffers'],
  bill_only_no_gp: ['notInGatePass', 'notInGatePass'],
  gp_only_no_bill: ['notOnBill', 'notOnBill'],
  quantity_disputed: ['mustReconcile', 'quantityDisputed'],
  size_disagreement: ['sizeDiffers', 'sizeDiffers'],
  variant_mismatch: ['variantDiffers', 'variantCrossing'],
} as const

/**
 * Object.hasOwn keeps a kind such as "toString" from finding what each object inherits. Anything
 * outside the table gives undefined, which the callers turn into an empty list.
 */
const wordsOf = (kind: string) => (Object.hasOwn(WORDS, kind) ? WORDS[kind as keyof typeof WORDS] : undefined)

export function flagLabel(t: Texts, { kind, billValue, gatePassValue }: CrossValFlag): string {
  if (kind === 'bottle_count_mismatch') return t.bottlesOnBoth(billValue, gatePassValue)
  // With either value empty there are no two names to ask about, so the label falls through to the
  // plain "variantDiffers".
  if (kind === 'variant_mismatch' && billValue && gatePassValue) {
    return t.confirmVariant(billValue.toUpperCase(), gatePassValue.toUpperCase())
  }
  const [chip] = wordsOf(kind) ?? []
  return chip ? t[chip] : t.otherDisagreement(plain(kind))
}

export function flagTitle(t: Texts, kind: string): string {
  const [, title] = wordsOf(kind) ?? []
  return title ? t[title] : t.otherDisagreement(plain(kind))
}

/** It has to be looked at before the bill is booked. */
export const mustBeReviewed = ({ severity, kind }: CrossValFlag): boolean =>
  severity === 'block' || kind === 'quantity_disputed'

const BAD = 'var(--red-deep)'
const ODD = 'var(--amber-deep)'

export function flagLook(flag: CrossValFlag): { readonly icon: typeof HelpIcon; readonly tone: string } {
  // This has to come first: a "pack_size_violation" with severity "block" gets the octagon, and
  // the stock icon is left for one that doesn't block.
  if (mustBeReviewed(flag)) return { icon: OctagonIcon, tone: BAD }
  if (flag.kind === 'pack_size_violation') return { icon: StockIcon, tone: BAD }
  if (flag.kind === 'bill_only_no_gp') return { icon: HelpIcon, tone: BAD }
  return { icon: flag.kind === 'variant_mismatch' ? SwapIcon : WarningIcon, tone: ODD }
}
