import { when } from 'mobx'
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Photographs a shop's stock register, one sheet for each size. true: the desk has all of it. */
export const stockScanScreen = defineScreen<{ shopId: string }, true>(() => import(`./StockScanScreen.tsx`))

/** The register of this shop that waits on the phone. */
export const StockScanNaBhejaSuchi = definePiece<{ shopId: string; onChange: () => unknown }>(
  () => import(`./StockScanNaBhejaSuchi.tsx`),
)

/** Goes on with the registers that were photographed here, while somebody is signed in. */
export function followScans(app: App): () => void {
  const config = app.get(AppConfig)
  return when(
    // The server may switch them on later.
    () => config.feature('stock_setup_async_jobs') && config.feature('scanner_mlkit'),
    () =>
      void import('#data/stock/stock-scans/StockScanStore.ts').then(
        ({ StockScanStore }) => app.get(StockScanStore).drain(true),
        // The screens bring it as well, and the next start.
        () => {},
      ),
  )
}
