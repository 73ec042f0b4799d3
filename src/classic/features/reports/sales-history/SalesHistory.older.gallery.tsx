/*
 * Puts two buttons that open the history and calendar screens on one page with the older look, and
 * a third that shows or hides a list of sales records. The list fetches its own records, so that
 * request waits until the third button is first tapped.
 */
import { useState } from 'react'
import { Load } from '#core/async/Load.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { listedSales } from '#data/sales/sales/dailySalesCalls.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { open } from '#kit/stack/open.tsx'
import { SalesRecordList } from '#unopened/reports/sales-records/screens.ts'
import { salesCalendar, salesHistoryScreen } from './screens.ts'

const SETTINGS = { show_approve: true, show_payment_split: true }

/** Past sales as the older screens show and decide them. */
export default function SalesHistoryOlderGallery() {
  const [hasRecords, showRecords] = useState(false)
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16, gridTemplateColumns: 'minmax(0, 1fr)' }}>
      <CustomButton label="History" testId="gallery-history" onTap={() => open(salesHistoryScreen)} />
      <CustomButton label="Calendar" testId="gallery-calendar" onTap={() => open(salesCalendar, { shopId: '' })} />
      <CustomButton label="Record list" testId="gallery-records" onTap={() => showRecords(!hasRecords)} />
      {hasRecords && <Records />}
    </main>
  )
}

/**
 * Hiding the list unmounts this, so showing it again sets up a new load.
 */
function Records() {
  const records = useLoad(
    (app) =>
      new Load(app, (kept) =>
        kept.get(ApiClient).get('/api/sales/daily-sales', {
          query: { page_size: '20' },
          // An answer in which no list is found counts as an empty one, and entries that aren't
          // JSON objects are dropped before the list sees them.
          read: (json) => (listedSales(json) ?? []).filter(isJsonObject),
        }),
      ),
    [],
  )
  return <SalesRecordList settings={SETTINGS} of={records} />
}
