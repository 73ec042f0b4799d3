import type { App } from '#core/App.ts'
import { RememberedJob } from '#core/jobs/RememberedJob.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { parseJson } from '#core/json/parseJson.ts'
import { type BookingDay, readBookingDay } from '#core/pending/FormDay.ts'
import type { SaleCategory } from './SmartSaleService.ts'

/** Under which the AI entry remembers what it has begun. */
export const AI_ENTRY_JOB = 'ai_sales_active_job_id'
export const SETTLED = 'settled_sale_readings'
const MOST_SETTLED = 20

/** The sale whose pages are read. It stays with them, whatever is chosen meanwhile. */
export interface ReadSale {
  readonly shopId: string
  readonly shopName: string
  readonly day: BookingDay
  readonly category: SaleCategory
  readonly size: string | undefined
}

interface EnteredReading {
  readonly jobId: string
  readonly sale: ReadSale
}

/** What was read by the AI entry and isn't booked yet, the newest last. */
export async function enteredReadings(app: App): Promise<readonly EnteredReading[]> {
  try {
    const kept = parseJson((await new RememberedJob(app, AI_ENTRY_JOB).read()) ?? '')
    // Versions before have kept a single one.
    return (Array.isArray(kept) ? kept : [kept]).flatMap((one) => {
      const json = new JsonFields(one)
      const [jobId, sale] = [json.text('jobId'), json.object('sale', readSaleOf)]
      return jobId && sale ? [{ jobId, sale }] : []
    })
  } catch {
    return []
  }
}

/** The readings that nobody is asked about any more. */
export const settledReadings = async (app: App): Promise<readonly string[]> =>
  (await new RememberedJob(app, SETTLED).read())?.split(' ').filter(Boolean) ?? []

/** Beside those of other sales. */
export const keepReading = (app: App, { jobId, sale }: EnteredReading): Promise<void> =>
  alone(app, async () => {
    // The same photo is the same job, also when its sheet was sent back.
    const settled = await settledReadings(app)
    if (settled.includes(jobId))
      await new RememberedJob(app, SETTLED).keep(settled.filter((id) => id !== jobId).join(' '))
    const others = (await enteredReadings(app)).filter((one) => one.jobId !== jobId)
    await new RememberedJob(app, AI_ENTRY_JOB).keep(JSON.stringify([...others, { jobId, sale }]))
  })

/** Its sale is in the books, or the user has thrown it away: nobody is asked about it again. */
export const settleReading = (app: App, jobId: string): Promise<void> =>
  alone(app, async () => {
    const settled = (await settledReadings(app)).filter((id) => id !== jobId)
    await new RememberedJob(app, SETTLED).keep([...settled, jobId].slice(-MOST_SETTLED).join(' '))
    const entered = await enteredReadings(app)
    const others = entered.filter((one) => one.jobId !== jobId)
    const remembered = new RememberedJob(app, AI_ENTRY_JOB)
    if (others.length === 0) await remembered.forget()
    else if (others.length < entered.length) await remembered.keep(JSON.stringify(others))
  })

/** Two that read the lists together would each leave out what the other has noted. */
const alone = (app: App, step: () => Promise<void>) => app.platform.locks.exclusive('sale_readings', step)

/** "Sale from photos" isn't told which job has read its pages: it knows it by them. '' for none. */
export const pagesId = (result: { readonly imageUrls: readonly string[] } | undefined): string =>
  (result?.imageUrls ?? []).join().replace(/\s/g, '')

/** Whoever has seen its rows, and has no use for them, isn't asked whether he has missed them. */
export async function settlePages(app: App, result: Parameters<typeof pagesId>[0]): Promise<void> {
  const id = pagesId(result)
  if (id) await settleReading(app, id)
}

/** undefined: nobody can tell any more which sale it was. */
function readSaleOf(json: JsonFields): ReadSale | undefined {
  const [shopId, day] = [json.text('shopId'), readBookingDay(json.value('day'))]
  const category = json.text('category') === 'beer' ? 'beer' : 'non_beer'
  if (!shopId || !day) return undefined
  return { shopId, shopName: json.text('shopName') ?? '', day, category, size: json.text('size') }
}
