import { textArea } from '#l10n/texts.ts'
import type en from './en.ts'

/** How a shop sets up its stock by itself. What it has in common with other ways lies in `src/data/stock/stock`. */
export const stockSetupTexts = textArea<typeof en>('classic/features/stock/stock-setup')
