/*
 * Builds a smart purchase in memory and shows its review. Plain rows go through
 * `readSmartPurchaseResult` into a `PurchaseEntryState`, whose phase is then set by hand, and the
 * page pushed last draws from that state.
 */
import { runInAction } from 'mobx'
import { PurchaseEntryState } from '#classic/features/purchases/smart-purchase/PurchaseEntryState.ts'
import { ReviewPhase } from '#classic/features/purchases/smart-purchase/ReviewPhase.tsx'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { readSmartPurchaseResult } from '#data/stock/smart-purchase/SmartPurchaseResult.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'
import { showPages } from './showPages.tsx'

const ROWS = 300
/**
 * Picked by `at % 7`, so remainders 3 to 6 find nothing and fall back to 'matched': of seven rows
 * in a row, five are matched, one is low_confidence and one is not_found.
 */
const STATES = ['matched', 'low_confidence', 'not_found']

/** The review of a lorry's load, which else lies behind the reading of its photos. */
export default async function purchaseReview(): Promise<void> {
  const { app } = benchApp()
  await textsIn('en').load()
  // Ten pages of 30 rows. The last ten rows repeat the ids p0 to p9, so a product id does not
  // identify a row.
  const items = Array.from({ length: ROWS }, (_, at) => ({
    row_number: at + 1,
    page_index: Math.floor(at / 30),
    product_id: `p${at % 290}`,
    brand_name: `OLD FORT ${at}`,
    matched_brand_name: `Old Fort ${at}`,
    matched_display_name: `Old Fort ${at}`,
    size: ['750ml', '375ml', '180ml'][at % 3],
    quantity_unit: 'cases',
    quantity_raw: 2,
    bottles_per_case: 12,
    quantity_bottles: 24,
    amount: 12_000,
    match_confidence: 0.9,
    current_stock: 40,
    status: STATES[at % 7] ?? 'matched',
    alternative_matches: [{ product_id: 'x', brand_name: 'Coral Bay', confidence: 0.4 }],
  }))
  const state = new PurchaseEntryState(app, {
    category: 'Whisky',
    day: '2026-01-05' as BookingDay,
    products: [],
    stock: new Map(),
  })
  // One action, so that observers see shop, result and phase change together.
  runInAction(() => {
    state.shop = { id: 's', name: 'Main Road' }
    state.result = readSmartPurchaseResult(new JsonFields({ status: 'success', items }))
    // All is settled, so that the bill can be booked.
    for (const row of state.result.items) if (row.status === 'low_confidence') row.userSelectedIndex = 0
    state.phase = 'review'
  })
  showPages(app)
  void pageStack.push({
    as: 'page',
    content: (close) => <ReviewPhase state={state} top={null} close={() => close()} />,
  })
}
