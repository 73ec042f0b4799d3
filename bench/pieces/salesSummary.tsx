import { createRoot } from 'react-dom/client'
import { ProductProvider } from '#data/products/ProductProvider.ts'
import { summariseTyped } from '#features/sales-summary/screens.ts'
import { PageStackView } from '#kit/stack/PageStackView.tsx'
import '#kit/theme/theme.css'
import { AppProvider } from '#l10n/AppProvider.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'

const ROWS = 120

/** The summary of a long sale, which else lies behind its entry. */
export default async function salesSummary(): Promise<void> {
  const { app } = benchApp()
  await textsIn('en').load()
  createRoot(document.body.appendChild(document.createElement('div'))).render(
    <AppProvider app={app}>
      <PageStackView path="">
        <main />
      </PageStackView>
    </AppProvider>,
  )
  const typed = Array.from({ length: ROWS }, (_, at) => ({
    productId: `p${at}`,
    productName: `Old Fort ${at}`,
    brandName: 'Old Fort',
    categoryName: 'Whisky',
    size: '750ml',
    quantity: 1 + (at % 9),
    unitPrice: 620,
    mrp: 620,
    totalAmount: 620 * (1 + (at % 9)),
  }))
  const stockOf = () => 400
  const about = {
    goods: new ProductProvider(app),
    unsold: [],
    category: 'English',
    range: undefined,
    stockOf,
    notes: '',
  }
  void summariseTyped(typed, about)
}
