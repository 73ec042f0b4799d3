/*
 * Fills the store of stock scans with photographed pages and opens the scan screen on them. Files
 * and page entries are tied together by their path, and entries and screen by the shop id `bench`.
 */
import { drawRegisterPage } from '#backend/media/drawRegisterPage.ts'
import { StockScanStore } from '#data/stock/stock-scans/StockScanStore.ts'
import { SHEET_KINDS } from '#data/stock/stock-scans/sheetKinds.ts'
import { stockScanScreen } from '#features/stock/stock-scan/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'
import { showPages } from './showPages.tsx'

/** A whole stock register: five sheets with five pages of 12 megapixels each. */
export default async function stockScan(): Promise<void> {
  const { app } = benchApp()
  await textsIn('en').load()
  // Drawn once and written under each path, which spares drawing 25 large pictures.
  const photo = new Blob([await drawRegisterPage('bench', { longSide: 4000 }).bytes()], { type: 'image/jpeg' })
  for (const { key } of SHEET_KINDS) {
    const pages = Array.from({ length: 5 }, (_, at) => ({
      path: `bench/${key}_${at}.jpg`,
      width: 3000,
      height: 4000,
      bytes: photo.size,
      source: 'camera' as const,
      orientation: undefined,
      mime: 'image/jpeg' as const,
      binarised: false,
      upscaleSkipped: false,
    }))
    // The files are written before the store hears of the pages, so no entry points to a missing
    // photo.
    for (const { path } of pages) await app.platform.files.write(path, photo)
    await app.get(StockScanStore).addPages('bench', key, pages)
  }
  showPages(app)
  void open(stockScanScreen, { shopId: 'bench' })
}
