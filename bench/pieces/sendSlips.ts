/*
 * Submits a purchase job of ten photographed bills and measures how long the main thread was held
 * up meanwhile. Photo, files, worker and texts are all prepared before the watch starts, so that
 * it covers the submission alone.
 */
import { demoId } from '#backend/demo.ts'
import { drawRegisterPage } from '#backend/media/drawRegisterPage.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { parchaFile } from '#data/stock/smart-purchase/ParchaFile.ts'
import { SmartPurchaseService } from '#data/stock/smart-purchase/SmartPurchaseService.ts'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { benchApp } from './benchChat.ts'
import { watchForBlocks } from './watchForBlocks.ts'

/** Sends a bill of ten pages. Answers the longest time in which the page could do nothing else. */
export default async function sendSlips(): Promise<number> {
  const { app, connectivity } = benchApp()
  connectivity.kind = 'wifi'
  const photo = await drawRegisterPage('bench', { longSide: 4000 }).bytes()
  const bills = Array.from({ length: 10 }, (_, at) => parchaFile(`${at}.jpg`, new Blob([photo])))
  // An empty photo is enough to get the worker going, which keeps its start out of the measured
  // time.
  await app.get(PhotoWorker).run('clarity', new Blob())
  await textsIn('en').load()
  const stopWatching = watchForBlocks()
  const shopId = demoId('Balaji Wines Main Road')
  const slips = { bills, gatePasses: [], day: '2026-01-05' as BookingDay, shopId } as const
  const { data, reason } = await app.get(SmartPurchaseService).submitPurchaseJob(slips)
  // Stopped before the answer is checked, so the watch also ends when no data came back.
  const blocked = stopWatching()
  if (!data) throw new Error(reason)
  return blocked
}
