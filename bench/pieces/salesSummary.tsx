/*
 * Hands typed sale lines to `summariseTyped`, together with what it needs to know about goods and
 * stock. The page stack is mounted first.
 */
import { summariseTyped } from '#classic/features/sales/sales-summary/screens.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'
import { showPages } from './showPages.tsx'

const ROWS = 120

/** The summary of a long sale, which else lies behind its entry. */
export default async function salesSummary(): Promise<void> {
  const { app } = benchApp()
  await textsIn('en').load()
  showPages(app)
  // Quantities run from 1 to 9 and the total follows them: row 10 has 2 bottles for 1,240.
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
  // The same for each product, and far above the highest quantity.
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
