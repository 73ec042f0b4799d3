import { createRoot } from 'react-dom/client'
import { JsonFields } from '#core/json/JsonFields.ts'
import { SaleWork } from '#data/smart-sale/SaleWork.ts'
import { readSmartSaleResult } from '#data/smart-sale/SmartSaleResult.ts'
import { smartSaleResultPage } from '#features/smart-sale/resultScreen.ts'
import { open } from '#kit/stack/open.tsx'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'

const ROWS = 120

/** The review of a long register, which else lies behind the reading of its photos. */
export default async function saleReview(): Promise<void> {
  const { app } = benchApp()
  await textsIn('en').load()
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
  const work = new SaleWork(app, { shop: { id: 's', name: 'Main Road' }, day: '2026-01-05', category: 'non_beer' })
  work.take(readSmartSaleResult(new JsonFields({ status: 'success', extracted_items: rows })))
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <AppProvider app={app}>
      <PageStackView path="">
        <main />
      </PageStackView>
    </AppProvider>,
  )
  void open(smartSaleResultPage, { work })
}
