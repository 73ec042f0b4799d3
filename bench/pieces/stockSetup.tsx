/*
 * Draws the review list of a stock setup with its save bar. The rows are read into a
 * `ReviewState`, which list and bar share, and the review is started before the first render. It
 * mounts its own root, since the list is placed directly in a page and not opened through the
 * stack.
 */
import { createRoot } from 'react-dom/client'
import { ProductList, SaveBar } from '#classic/features/stock/stock-setup/review/ProductList.tsx'
import { ReviewState } from '#classic/features/stock/stock-setup/review/ReviewState.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readSmartStockResult } from '#data/stock/stock-setup/SmartStockResult.ts'
import { Page } from '#kit/layout/Page.tsx'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'

const ROWS = 150

/** The rows of a long register, which else lie behind the reading of its photos. */
export default async function stockSetup(): Promise<void> {
  const { app } = benchApp()
  await textsIn('en').load()
  // Thirty rows to a page, both counted from one: index 31 is row 2 of page 2, and the last index,
  // 149, is row 30 of page 5. Opening and closing are equal, so no row shows a sale.
  const items = Array.from({ length: ROWS }, (_, at) => ({
    product_id: `p${at}`,
    brand_name: `OLD FRT ${at}`,
    matched_display_name: `Old Fort ${at}`,
    status: 'matched',
    size: '750ml',
    row_number: (at % 30) + 1,
    page_number: Math.floor(at / 30) + 1,
    opening: at,
    closing_stock: at,
    stock_quantity: at,
    rate: 620,
  }))
  const review = new ReviewState(app, {
    shop: { id: 's', name: 'Main Road' },
    jobId: 'job',
    paths: [],
    result: readSmartStockResult(new JsonFields({ items })),
    choices: { category: 'Whisky', categoryId: '', size: '750ml (Full)', column: 'opening' },
    goods: { products: new Map(), stock: undefined },
  })
  review.showRegister(false)
  review.start()
  // Neither busy nor in doubt, and with callbacks that do nothing: the bar is there to be drawn,
  // and a tap on it saves nothing.
  const end = { isForTeam: false, busy: false, doubt: undefined, onSave: () => {}, onRetry: () => {} }
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <AppProvider app={app}>
      <PageStackView path="">
        {/* As high as the screen, as where it is opened: else all rows would be in view. */}
        <div style={{ height: '100dvh' }}>
          <Page look="older" ownScroll bottom={<SaveBar review={review} end={end} />}>
            <ProductList review={review} />
          </Page>
        </div>
      </PageStackView>
    </AppProvider>,
  )
}
