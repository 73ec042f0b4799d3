/*
 * Builds made-up results of comparing a sale's lines with its photographed pages, in several
 * shapes that a reader has to cope with. The findings for each line depend only on its position
 * and its figures, so the same lines give the same result again. One builder wraps them in a full
 * summary, the other in a short result without one, and a constant holds a third shape whose
 * matched count is text.
 */
import { productIdOf } from '../stock/demoGoods.ts'
import type { SaleLine } from './DailySales.ts'

/** How a sale compares with its photographed pages. */
export interface SaleCheck {
  readonly status: string
  readonly result: Readonly<Record<string, unknown>>
}

/**
 * The field is the first word of the type: 'price_mismatch' gives 'price', and 'extra_item' gives
 * 'extra'.
 */
const issue = (type: string, severity: string, entered: string, read: string, message: string, suggestion = '') => ({
  type,
  severity,
  field: type.split('_')[0],
  entered_value: entered,
  ocr_value: read,
  message,
  suggestion,
  auto_fixable: false,
})

/** All goods but the last one have something to look at. */
function insightsOf(lines: readonly SaleLine[]) {
  // The position picks both the status and the issue, so the two must stay in step: every third
  // line from the first is critical and has the quantity issue. Of four lines, the first is
  // critical, the second warns of its rate, the third is an extra item and the last is matched.
  return lines.map(({ name, qty, amount }, at) => {
    const rate = Math.round(amount / qty)
    const kinds = [
      issue('quantity_mismatch', 'critical', `${qty}`, `${qty + 6}`, 'The page shows more bottles', 'Count again'),
      issue(
        'price_mismatch',
        'warning',
        `${rate}`,
        `${rate + 10}`,
        'The page shows another rate',
        'See the price list',
      ),
      issue('extra_item', 'warning', `${qty}`, '', 'This item is not on the page'),
    ]
    const isRight = at === lines.length - 1
    return {
      product_id: productIdOf(name),
      product_name: name,
      status: isRight ? 'matched' : at % 3 ? 'warning' : 'critical',
      issue_count: isRight ? 0 : 1,
      issues: isRight ? [] : [kinds[at % 3]],
      match_confidence: isRight ? 98.2 : 92.4 - at * 5,
    }
  })
}

/**
 * The count is given apart from the brands, so a caller has to keep the two equal.
 */
const forgotten = (severity: string, count: number, brands: readonly string[]) => ({
  severity,
  count,
  items: brands.map((brand, at) => ({ brand, size: '180 ML', ocr_quantity: at + 2, ocr_price: 1180.5 + at * 40 })),
})

export function checkWithSummary(lines: readonly SaleLine[]): SaleCheck {
  const insights = insightsOf(lines)
  // Counting the finished insights keeps the totals in line with the list. Eight lines give 3
  // critical, 4 warnings and 1 matched, hence 7 mismatches.
  const having = (status: string) => insights.filter((one) => one.status === status).length
  return {
    status: 'mismatches_found',
    result: {
      overall_status: 'mismatches_found',
      total_items: lines.length,
      matched_count: having('matched'),
      mismatches_count: lines.length - having('matched'),
      confidence_score: 0.81,
      ai_summary: {
        overall_accuracy: 79.6,
        critical_count: having('critical'),
        warning_count: having('warning'),
        matched_count: having('matched'),
        missing_count: 6,
        recommendation: 'Count the bottles of the marked items again before you approve.',
        confidence_level: 'medium',
        recommended_action: 'review',
      },
      per_item_insights: insights,
      missing_items_grouped: [
        forgotten('critical', 4, ['Old Fort', 'Coral Bay', 'Temple Bell', 'Monsoon Dark']),
        forgotten('warning', 2, ['White Lotus', 'Juniper Lane']),
      ],
    },
  }
}

/**
 * Cut to two after the insights are made, because the matched line is the last of the whole sheet.
 * With three lines or more, both that remain are mismatches, as mismatch_count says.
 */
export const checkWithoutSummary = (lines: readonly SaleLine[]): SaleCheck => ({
  status: 'mismatches_found',
  result: { status: 'mismatches_found', mismatch_count: 2, per_item_insights: insightsOf(lines).slice(0, 2) },
})

/** An older server writes its counts so. */
export const UNREADABLE_CHECK: SaleCheck = { status: 'verified', result: { total_items: 8, matched_count: '5.0' } }
