/*
 * Shows the result page of a smart sale from rows built in memory. The rows are read by
 * `readSmartSaleResult` and handed to a `SaleWork`, which the page gets as its parameter. The work
 * takes the result before the page opens, so the first drawing already has the rows.
 */
import { smartSaleResultPage } from '#classic/features/sales/smart-sale/resultScreen.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { SaleWork } from '#data/sales/smart-sale/SaleWork.ts'
import { readSmartSaleResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { open } from '#kit/stack/open.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'
import { showPages } from './showPages.tsx'

const ROWS = 120

/** The review of a long register, which else lies behind the reading of its photos. */
export default async function saleReview(): Promise<void> {
  const { app } = benchApp()
  await textsIn('en').load()
  // Quantities run from 0 to 8 and start again, so 14 of the 120 rows have sold nothing.
  const rows = Array.from({ length: ROWS }, (_, at) => ({
    product_id: `p${at}`,
    brand_name: `Old Fort ${at}`,
    size: '750ML',
    quantity: at % 9,
    image_rate: 620,
    system_rate: 620,
    opening_stock: 400,
    is_valid: true,
    match_status: 'matched',
  }))
  const work = new SaleWork(app, {
    shop: { id: 's', name: 'Main Road' },
    day: '2026-01-05' as BookingDay,
    category: 'non_beer',
  })
  work.take(readSmartSaleResult(new JsonFields({ status: 'success', extracted_items: rows })))
  showPages(app)
  void open(smartSaleResultPage, { work })
}
