import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** What is wrong with one product of a sale. Readers of Hindi and English may change between the two. */
export const productIssueTexts = textArea<typeof en>('classic/features/sales/sale-review/product-issue')
