/*
 * Sets the device to 1 February and lets the server's clock hear 31 January, then checks that both
 * providers, created afterwards, start from the server's day and month.
 */
import { expect, test } from 'vitest'
import { ServerClock } from '#core/server/ServerClock.ts'
import { testApp } from '#core/testApp.ts'
import { MonthlyRegisterProvider } from './MonthlyRegisterProvider.ts'
import { PurchaReportProvider } from './PurchaReportProvider.ts'

test('a phone with a wrong date opens the sheet and the month of the day that the shop has', () => {
  const { app, clock } = testApp()
  clock.set(new Date('2026-02-01T06:30:00Z'))
  app.get(ServerClock).hear(new Headers({ Date: 'Sat, 31 Jan 2026 06:30:00 GMT' }))
  expect([new PurchaReportProvider(app).date, new MonthlyRegisterProvider(app).month]).toEqual([
    '2026-01-31',
    '2026-01',
  ])
})
