import type { App } from '#core/App.ts'
import { type PhotoJob, submitPhotoJob } from '#core/jobs/submitPhotoJob.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { pageForReading } from '#core/photos/pageForReading.ts'
import { ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { failureOf } from '#core/server/failureOf.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { PAGES_PER_JOB } from './planPhotoJobs.ts'

// Apart from `SmartStockService`: the home asks for a shop's state, and needs nothing of this.

const PATH = '/api/inventory/stocks/smart-setup'

interface RegisterPages {
  readonly shopId: string
  /** "beer" or "non_beer" */
  readonly category: string
  readonly photos: readonly Blob[]
  /** Which column of the register counts: "opening", "total" or "closing". */
  readonly stockColumn: string
  readonly uploadId: string
  readonly categoryId?: string
  readonly size?: string
  readonly onProgress?: PhotoJob['onProgress']
  readonly stopped?: () => boolean
}

const unreadable = <T>(error: string) => new ApiResponse<T>({ success: false, reason: 'unreadable', error })

/** Hands pages of one register to the server, which reads them in its own time. Answers the job's id. */
export async function submitJob(app: App, pages: RegisterPages): Promise<ApiResponse<string>> {
  const { photos, onProgress, stopped } = pages
  if (photos.length === 0 || photos.length > PAGES_PER_JOB) return ApiResponse.notSent()
  const files: PhotoJob['files'][number][] = []
  for (const photo of photos) {
    const data = await pageForReading(app.get(PhotoWorker), photo)
    files.push({ field: 'images', name: `image_${files.length + 1}.jpg`, data })
  }
  const fields = [
    ['shop_id', pages.shopId],
    ['upload_id', pages.uploadId],
    ['category', pages.category],
    ['category_id', pages.categoryId],
    ['size', pages.size],
    ['stock_column', pages.stockColumn],
  ] as const
  return submitPhotoJob(app.get(ServerTransport), {
    path: `${PATH}/jobs`,
    fields: fields.flatMap(([name, value]) => (value ? [[name, value] as const] : [])),
    files,
    onProgress,
    stopped,
    clock: app.platform.clock,
  })
}

export interface StockJob {
  /** "done", "failed" and "canceled" end it. */
  readonly status: string
  readonly result: unknown
  readonly errorMessage: string
}

export async function pollJob(app: App, jobId: string): Promise<ApiResponse<StockJob>> {
  const reply = await app.get(ServerTransport).send({
    method: 'GET',
    path: `${PATH}/jobs/${encodeURIComponent(jobId)}`,
    tenant: 'needed',
    headSeconds: 15,
    once: true,
  })
  if (!reply.answered || reply.status !== 200) return failureOf(reply, { isRead: true })
  const json = asObject(reply.json)
  if (!json) return unreadable('A job is no object')
  const fields = new JsonFields(json)
  const data = {
    status: fields.anyText('status') ?? '',
    result: json.result,
    errorMessage: fields.anyText('error_message') ?? '',
  }
  return ApiResponse.done(data)
}

interface StockSubmit {
  readonly shopId: string
  readonly sessionId: string
  readonly stockColumn?: string | undefined
  readonly category?: string | undefined
  readonly items: readonly JsonObject[]
}

/** What the desk says to rows that it shall check. */
export type ParkhiSubmitNatija = ReturnType<typeof readNatija>
const readNatija = (json: JsonFields) => ({
  /** "pending_approval" when the desk has taken them. */
  status: json.anyText('status') ?? '',
  itemsReceived: json.wholeNumber('items_received') ?? 0,
  rejectedUnreadable: json.list(
    'rejected_unreadable',
    (row) => ({
      rowNumber: row.wholeNumber('row_number') ?? 0,
      brandName: row.anyText('brand_name') ?? '',
      size: row.anyText('size') ?? '',
    }),
    'skip',
  ),
  message: json.anyText('message') ?? '',
})

/** The desk should have looked first. */
const BOOKED: readonly string[] = ['applied', 'completed', 'success', 'approved']

export const isBooked = (status: string): boolean => BOOKED.includes(status.trim().toLowerCase())

/** Hands rows of one reading to the desk. It files each reading once, however often it comes. */
export async function submitToDesk(app: App, rows: StockSubmit): Promise<ApiResponse<ParkhiSubmitNatija>> {
  const sessionId = rows.sessionId.trim()
  if (!sessionId) return ApiResponse.notSent()
  const reply = await app.get(ServerTransport).send({
    method: 'POST',
    path: `${PATH}/submit`,
    tenant: 'needed',
    json: {
      shop_id: rows.shopId,
      session_id: sessionId,
      stock_column: rows.stockColumn || undefined,
      category: rows.category || undefined,
      items: rows.items,
    },
    headSeconds: 90,
    once: true,
  })
  if (!reply.answered || reply.status < 200 || reply.status > 299) return failureOf(reply)
  try {
    return ApiResponse.done(readNatija(new JsonFields(asObject(reply.json) ?? {})))
  } catch (error) {
    return unreadable(String(error))
  }
}
