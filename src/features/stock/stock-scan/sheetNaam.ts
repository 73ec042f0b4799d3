import type { Bhasha } from '#l10n/Bhasha.ts'

/** What a sheet is called: beer, or the size of its bottles. */
export const sheetNaam = (t: Bhasha['configText'], kind: string): string =>
  kind === 'beer' ? t('stock.sheet.beer') : t('stock.sheet.size', { size: kind })
