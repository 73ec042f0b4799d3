/*
 * Lists the scans of one shop that are still unsent on this phone and opens the scan screen when
 * one is tapped. The rows come from StockScanStore, which is opened on mount; as an observer the
 * list follows the store. With nothing unsent for the shop it draws nothing.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { StockScanStore } from '#data/stock/stock-scans/StockScanStore.ts'
import { pageCount } from '#data/stock/stock-scans/scanRecords.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { NextIcon, OfflineIcon } from '#kit/icons.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { stockScanScreen } from './screens.ts'
import { sheetNaam } from './sheetNaam.ts'
import styles from './stockScan.module.css'

interface Props {
  shopId: string
  onChange: () => unknown
}

export default observer(function StockScanNaBhejaSuchi({ shopId, onChange }: Props) {
  const app = useApp()
  const { configText: t } = app.get(Bhasha)
  const store = app.get(StockScanStore)
  // `void` drops the promise, because React would take a value returned from an effect for its
  // cleanup function.
  useEffect(() => void store.open(), [store])
  const scans = store.unsentSetups.filter((setup) => setup.shopId === shopId)
  if (scans.length === 0) return null
  return (
    <section className={styles.unsent} data-testid="stock-na-bheja">
      <h2 data-tone="bad">
        <OfflineIcon width={20} />
        {t('stock.not_sent_list')}
      </h2>
      {scans.map((setup) => {
        // Sheets without pages are left out, so the row names just the sizes that were
        // photographed.
        const names = setup.sheets.filter(({ pages }) => pages.length > 0).map(({ kind }) => sheetNaam(t, kind))
        return (
          <Tap
            key={setup.shopId}
            className={styles.unsentRow}
            testId={`stock-na-bheja-${setup.shopId}`}
            onTap={async () => {
              // The order matters: `onChange` waits for the promise of `open`, so it isn't told of
              // a change while that is still pending.
              await open(stockScanScreen, { shopId })
              await onChange()
            }}
          >
            <span>{t('stock.not_sent_row', { pages: pageCount(setup), sheets: names.join(', ') })}</span>
            <b data-tone="busy">{t('stock.not_sent_open')}</b>
            <NextIcon width={20} />
          </Tap>
        )
      })}
    </section>
  )
})
