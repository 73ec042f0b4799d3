/*
 * Offers a button per shop that opens the real scan screen, and shows a made-up scan while the
 * list of shops is empty. The sample is passed to StockScanState as already sent, so its setup is
 * not read from the store.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import {
  NO_ANSWER,
  newSetup,
  type RejectedRowRef,
  type ScanPage,
  type SizeSheet,
} from '#data/stock/stock-scans/scanRecords.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { ScanBody } from './StockScanScreen.tsx'
import { StockScanState } from './StockScanState.ts'
import { stockScanScreen } from './screens.ts'

const page = (file: string): ScanPage => ({
  file,
  capturedAt: new Date(0),
  width: 900,
  height: 1200,
  bytes: 1,
  source: 'camera',
  binarised: false,
  upscaleSkipped: false,
})
/**
 * Shows as 14 rows with 2 to review. The warning is enough to offer a retake.
 */
const fine = {
  rows: 14,
  needsReview: 2,
  warnings: ['The name on the register is unclear'],
  mismatchSize: '',
  skipped: 0,
}
/**
 * Nothing was read because the size differs: the tile shows the empty-page note and the mismatch
 * with 12 skipped rows.
 */
const other = { ...fine, rows: 0, needsReview: 0, warnings: [], mismatchSize: '375ml', skipped: 12 }
/**
 * `verified` is false and `reread` true, so one button can still be tapped and the other shows its
 * finished state. Page 1 points to the first photo of its sheet.
 */
const row: RejectedRowRef = {
  sheet: '180',
  rowNumber: 6,
  brandName: 'Old Fo',
  size: '180ml',
  reason: 'The name on the register is unclear',
  face: 'front',
  itemId: 'a',
  page: 1,
  verified: false,
  reread: true,
}

/**
 * Matched to the sheets of a new setup by position. The order decides which size shows which
 * state, and the empty last entry leaves its sheet as newSetup made it.
 */
const states: readonly Partial<SizeSheet>[] = [
  { pages: [page('1')], status: 'polling' },
  { pages: [page('2')], status: 'queued', parked: true },
  { pages: [page('3'), page('4')], status: 'done', results: [fine, other] },
  { pages: [{ ...page('5'), binarised: true, upscaleSkipped: true }], status: 'held' },
  {},
]

/** One sheet in each state, and an answer of the desk. */
function sample() {
  // The overrides are spread last, so they win over the defaults. A sheet beyond the end of
  // `states` spreads undefined, which adds nothing.
  const setup = newSetup('sample', new Date(0))
  return {
    ...setup,
    sheets: setup.sheets.map((sheet, at) => ({ ...sheet, ...states[at] })),
    submit: { ...NO_ANSWER, status: 'unverified' as const, unverifiedCount: 1, rejected: [row] },
  }
}

/** Begins a scan for any shop of whoever is signed in. Below, the screen in all its states. */
export default observer(function StockScansGallery() {
  const app = useApp()
  const shops = app.get(ShopSelectionProvider)
  useEffect(() => void shops.ensureLoaded(), [shops])
  const [scan] = useState(() => new StockScanState(app, 'sample', sample()))
  return (
    <main data-look="v2" style={{ display: 'grid', gap: 12, padding: '16px 0' }}>
      {shops.shops.map(({ id, name }) => (
        <V2Button
          key={id}
          label={name}
          testId={`gallery-stock-scan-${id}`}
          onTap={() => open(stockScanScreen, { shopId: id })}
        />
      ))}
      {shops.shops.length === 0 && <ScanBody scan={scan} onDone={() => {}} />}
    </main>
  )
})
