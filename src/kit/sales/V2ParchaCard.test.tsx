import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readDailySalesRecord } from '#data/sales/DailySalesRecord.ts'
import { testView } from '#kit/testView.tsx'
import { V2ParchaCard } from './V2ParchaCard.tsx'

test('a sheet sent after midnight names the day whose sale it is', async () => {
  const sheet = (id: string, sent: Date) =>
    readDailySalesRecord(new JsonFields({ id, record_date: '2026-01-14', created_at: sent.toISOString() }))
  testView(
    <>
      <V2ParchaCard record={sheet('evening', new Date(2026, 0, 14, 22, 15))} />
      <V2ParchaCard record={sheet('night', new Date(2026, 0, 15, 0, 40))} />
    </>,
  )
  await expect.element(page.getByText('14 January · 00:40', { exact: true })).toBeVisible()
  await expect.element(page.getByText('22:15', { exact: true })).toBeVisible()
})
