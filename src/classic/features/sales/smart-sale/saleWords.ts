import { countOf } from '#classic/core/text/countOf.ts'
import type { SaleReview, SmartSaleDraft } from '#classic/data/sales/smart-sale/SmartSaleDraft.ts'
import { type SmartSaleResult, savedResult } from '#classic/data/sales/smart-sale/SmartSaleResult.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { formatDate } from '#core/time/dateText.ts'

// The older screens speak English alone.

const STEPS = ['Items', 'Payment', 'Review']

/** Hours and days are rounded: 90 minutes are 2 hours. */
export function agoText(since: Date, now: Date): string {
  const minutes = Math.max(0, Math.floor((now.getTime() - since.getTime()) / 60_000))
  if (minutes < 60) return `${minutes} min ago`
  return minutes < 1440 ? `${Math.round(minutes / 60)} hr ago` : `${Math.round(minutes / 1440)} d ago`
}

/** "2 qty edits · 1 manual row"; empty when nothing was changed. */
export function editsText({ review: { snapshot }, resultJson }: Pick<SmartSaleDraft, 'review' | 'resultJson'>): string {
  const read = savedResult(resultJson)?.extractedItems ?? []
  const entries = (key: string) => Object.entries(Object(snapshot?.[key]))
  // The review keeps the quantities of all rows.
  const quantities = entries('edited_quantities').filter(([row, quantity]) => quantity !== read[Number(row)]?.quantity)
  const kinds = [
    [quantities.length, 'qty edit'],
    [entries('edited_mrp').length, 'MRP edit'],
    [entries('added_items').length, 'manual row'],
  ] as const
  return kinds.flatMap(([count, what]) => (count > 0 ? countOf(count, what) : [])).join(' · ')
}

/** "750ML · 5 Mar" */
export const sizeAndDay = ({ size, day }: Pick<SmartSaleDraft, 'size' | 'day'>): string =>
  [size, formatDate(day, 'd MMM')].filter(Boolean).join(' · ')

/** With the quantities as they were corrected. */
function amountOf(result: SmartSaleResult, { quantities }: SaleReview): number {
  const sum = result.extractedItems.reduce((sum, { quantity, inventoryRate, rate }, at) => {
    const [sold, price] = [quantities[at] ?? quantity, inventoryRate ?? rate]
    return sold > 0 && price > 0 ? sum + sold * price : sum
  }, 0)
  return sum || result.totalAmount
}

/** What a saved draft says of itself below the shop's name, and on its chips. */
export function draftWords({ resultJson, day, category, size, review }: SmartSaleDraft) {
  const result = savedResult(resultJson)
  const amount = result ? amountOf(result, review) : 0
  return {
    line: [
      formatDate(day, 'dd MMM'),
      `${result?.extractedItems.length ?? 0} items`,
      ...(amount > 0 ? [formatRupees(amount, { paise: 'rounded' })] : []),
    ].join(' • '),
    chips: [category === 'beer' ? 'Beer' : 'Liquor', size, STEPS[Math.min(Math.max(review.step, 0), 2)]].filter(
      (chip) => chip !== undefined,
    ),
  }
}

export const categoryName = (category: SmartSaleDraft['category']): string =>
  category === 'beer' ? 'Beer' : 'Non-Beer'

export function stepName({ step }: SaleReview): string {
  if (step === 1) return 'Payment'
  return step === 2 ? 'Final Review' : 'Items Review'
}
