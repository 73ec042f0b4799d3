import type { App } from '#core/App.ts'
import { RememberedJob } from '#core/jobs/RememberedJob.ts'
import { readBookingDay } from '#core/pending/FormDay.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import { AI_ENTRY_JOB, pagesId, SETTLED } from './enteredReadings.ts'
import { hasContent, type SaleSelection, type SmartSaleDraft } from './SmartSaleDraft.ts'
import { SmartSaleDraftService } from './SmartSaleDraftService.ts'
import type { SmartSaleResult } from './SmartSaleResult.ts'
import { type SmartSaleJob, SmartSaleService } from './SmartSaleService.ts'

const TWO_HOURS_MS = 7_200_000

interface Unreviewed extends SaleSelection {
  readonly shopName: string
  readonly completedAt: Date
  readonly result: SmartSaleResult
}

/**
 * The newest reading of the last two hours that nobody has looked at. A sale that was booked leaves no draft either: so
 * nothing is offered when the shop has a sheet of that day that is younger than the reading, or when nobody knows. What
 * the AI entry will hand over itself would be booked in both places.
 */
export async function findUnreviewed(app: App): Promise<Unreviewed | undefined> {
  const { data: jobs = [] } = await app.get(SmartSaleService).listSmartSaleJobs()
  const clock = app.get(ServerClock)
  const since = clock.now().getTime() - TWO_HOURS_MS
  const known = await Promise.all([AI_ENTRY_JOB, SETTLED].map((key) => new RememberedJob(app, key).read()))
  for (const job of jobs) {
    if ([job.id, pagesId(job.result)].some((id) => id && known.some((ids) => ids?.includes(id)))) continue
    const found = readingOf(job)
    if (!found || found.completedAt.getTime() < since) continue
    const drafts = app.get(SmartSaleDraftService)
    const draft = await drafts.findDraftForSelection(found)
    if (draft && hasContent(draft)) continue
    // Photos that were added or moved since: with these rows they would pass for read, or be read and booked once more.
    const isOfOthers = ({ savedAt, photoPaths }: SmartSaleDraft) =>
      clock.at(savedAt) > found.completedAt || photoPaths.length !== found.result.imageUrls.length
    const sameDay = await drafts.own(`${found.shopId}:${found.day}`)
    if (sameDay.some((one) => !hasContent(one) && isOfOthers(one))) continue
    // Its own photos are gone: they may have been moved to another sale, and read there.
    if (!draft && sameDay.some(({ photoPaths }) => photoPaths.length > 0)) continue
    const sales = await salesOfDay(app.get(ApiClient), found.shopId, found.day)
    if (!sales) return undefined
    const isBooked = sales.records.some(({ createdAt }) => !createdAt || createdAt >= found.completedAt)
    if (!isBooked) return found
  }
  return undefined
}

function readingOf({ status, completedAt, result, ...job }: SmartSaleJob): Unreviewed | undefined {
  const day = readBookingDay(job.saleDate.slice(0, 10))
  if (status !== 'done' || !completedAt || !result || !day || !job.shopId) return undefined
  const category = result.extractedItems[0]?.category === 'beer' ? 'beer' : 'non_beer'
  const { shopId, shopName, size } = job
  return { shopId, shopName, day, category, size: size || undefined, completedAt, result }
}
