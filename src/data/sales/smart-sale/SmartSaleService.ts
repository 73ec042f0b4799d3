import { InApp } from '#core/InApp.ts'
import { followJob, type JobEnd } from '#core/jobs/followJob.ts'
import { type PhotoJob, submitPhotoJob } from '#core/jobs/submitPhotoJob.ts'
import { unlessLostFromSixthPoll } from '#core/jobs/whenMissed.ts'
import { type JsonFields, type JsonObject, objectOf } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { pageForReading } from '#core/photos/pageForReading.ts'
import { ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { ServerReply, ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { apply, type DoubtAnswer, finalize, resolveDoubt } from './bookingCalls.ts'
import { readSmartSaleResult, type SmartSaleResult, savedResult } from './SmartSaleResult.ts'
import { saleAnswer } from './saleAnswer.ts'
import { readSaleTexts } from './texts/index.ts'

const PATH = '/api/sales/smart-sale'
export const MOST_PHOTOS = 5
const MOST_POLLS = 120

/** "beer" or "non_beer": registers and the server keep them apart. */
export type SaleCategory = 'beer' | 'non_beer'

export interface SalePhotos {
  readonly category: SaleCategory
  readonly date: BookingDay
  /** In the order of the pages. */
  readonly photos: readonly Blob[]
  readonly shopId: string
  readonly shopName: string
  readonly size?: string | undefined
  readonly onProgress?: (step: number, of: number, text: string) => void
  readonly stopped?: () => boolean
  /** End an upload that is under way, and tell when it is too late for that: as for any `PhotoJob`. */
  readonly signal?: AbortSignal
  readonly onSent?: () => void
}

export type SmartSaleJob = ReturnType<typeof readJob>
const readJob = (json: JsonFields) => ({
  id: json.anyText('id', 'job_id') ?? '',
  /** "done", "failed" and "canceled" end it. */
  status: json.anyText('status') ?? '',
  /** undefined when there is none, or none that can be read. */
  result: savedResult(json.value('result')),
  errorMessage: json.anyText('error_message') ?? '',
  completedAt: json.anyDateTime('completed_at'),
  shopId: json.anyText('shop_id') ?? '',
  shopName: json.anyText('shop_name') ?? '',
  size: json.anyText('size') ?? '',
  saleDate: json.anyText('sale_date') ?? '',
})

/** Has the day's sale read from photographed pages of the register. */
export class SmartSaleService extends InApp {
  private readonly server = this.app.get(ServerTransport)
  private readonly photos = this.app.get(PhotoWorker)

  /** The server reads them in its own time. Answers the job's id. */
  async submitSmartSaleJob(pages: SalePhotos): Promise<ApiResponse<string>> {
    if (!hasRightCount(pages)) return ApiResponse.notSent()
    const files = await this.filesOf(pages, 2)
    return submitPhotoJob(this.server, {
      path: `${PATH}/jobs`,
      fields: fieldsOf(pages),
      files,
      onProgress: (step, of, attempt) =>
        pages.onProgress?.(step, of, attempt ? this.t.retrying(attempt) : this.t.queued),
      stopped: pages.stopped,
      signal: pages.signal,
      onSent: pages.onSent,
      clock: this.app.platform.clock,
    })
  }

  pollSmartSaleJob = (id: string): Promise<ApiResponse<SmartSaleJob>> =>
    this.call({ method: 'GET', path: apiPath`/api/sales/smart-sale/jobs/${id}`, headSeconds: 15 }, readJob)

  /** Asks for about six minutes. */
  waitForSmartSaleJob(
    id: string,
    rules: { stopped: () => boolean; onStatus?: (job: SmartSaleJob, poll: number) => void },
  ): Promise<JobEnd<SmartSaleJob>> {
    const { clock } = this.app.platform
    const limits = { maxPolls: MOST_POLLS, whenMissed: unlessLostFromSixthPoll, clock }
    return followJob(() => this.pollSmartSaleJob(id), { ...rules, ...limits })
  }

  /** Nobody waits for it. */
  cancelSmartSaleJob = (id: string): Promise<ServerReply> =>
    this.ask({ method: 'DELETE', path: apiPath`/api/sales/smart-sale/jobs/${id}`, headSeconds: 10 })

  /** The jobs of the signed-in person, the newest first. */
  listSmartSaleJobs = (): Promise<ApiResponse<SmartSaleJob[]>> =>
    this.call({ method: 'GET', path: `${PATH}/jobs`, query: { limit: '20' }, headSeconds: 15 }, (json) =>
      json.list('jobs', readJob),
    )

  /**
   * Reads them while the caller waits, up to two minutes. Never repeated: the server is paid for each reading, and one
   * whose answer is lost stands among the jobs.
   */
  async processSmartSale(
    pages: SalePhotos,
    extraFields: Readonly<Record<string, string>> = {},
  ): Promise<ApiResponse<SmartSaleResult>> {
    if (!hasRightCount(pages)) return ApiResponse.notSent()
    const { generation } = this.server
    const files = await this.filesOf(pages, 3)
    if (pages.stopped?.()) return ApiResponse.notSent()
    pages.onProgress?.(2, 3, this.t.reading)
    const form = formOf([...fieldsOf(pages), ...Object.entries(extraFields)], files)
    const request: ServerRequest = { method: 'POST', path: `${PATH}/process`, form, headSeconds: 120, generation }
    const answer = await this.call(request, readSmartSaleResult)
    if (answer.success) pages.onProgress?.(3, 3, this.t.complete)
    return answer
  }

  /** The cells that the server finds on one page; undefined when it can't be asked. */
  async getPageGrid(photo: Blob, name: string): Promise<JsonObject | undefined> {
    const form = formOf([], [{ field: 'file', name, data: photo.slice(0, photo.size, 'image/jpeg') }])
    const reply = await this.ask({ method: 'POST', path: `${PATH}/page-grid`, form, headSeconds: 30 })
    return reply.answered && reply.status === 200 ? asObject(reply.json) : undefined
  }

  /** Books the reviewed sale. `payload` is the text of `finalSale`: a repeat must be the same, letter for letter. */
  finalizeSmartSale = (payload: string) => finalize(this.server, payload)

  /** The same for a sale whose rows were checked in a summary: `payload` is the text of `applyPayload`. */
  applySmartSale = (payload: string) => apply(this.server, payload)

  /** What the user says about a doubtful cell. Nobody waits for it. */
  resolveSmartSaleDoubt = (doubt: DoubtAnswer): Promise<boolean> => resolveDoubt(this.server, doubt)

  private ask = (request: ServerRequest): Promise<ServerReply> =>
    this.server.send({ tenant: 'needed', once: true, ...request })

  private async call<T>(request: ServerRequest, read: (json: JsonFields) => T): Promise<ApiResponse<T>> {
    const rules = { success: [200, 201], whole: true, read: objectOf(read) }
    return saleAnswer(await serviceCall(this.server, { once: true, ...request }, rules))
  }

  private get t() {
    return this.app.get(Bhasha).of(readSaleTexts)
  }

  private async filesOf({ photos, onProgress }: SalePhotos, steps: number): Promise<PhotoJob['files']> {
    onProgress?.(0, steps, this.t.preparing)
    const files: PhotoJob['files'][number][] = []
    for (const photo of photos) {
      const data = await pageForReading(this.photos, photo)
      files.push({ field: 'images', name: `image_${files.length + 1}.jpg`, data })
    }
    onProgress?.(1, steps, this.t.uploading)
    return files
  }
}

const hasRightCount = ({ photos }: SalePhotos) => photos.length > 0 && photos.length <= MOST_PHOTOS

function fieldsOf({ shopId, shopName, date, category, size }: SalePhotos): [name: string, value: string][] {
  const fields: [string, string][] = [
    ['shop_id', shopId],
    ['shop_name', shopName],
    ['date', date],
    ['category', category],
  ]
  return size ? [...fields, ['size', size]] : fields
}

function formOf(fields: readonly (readonly [name: string, value: string])[], files: PhotoJob['files']): FormData {
  const form = new FormData()
  for (const [name, value] of fields) form.append(name, value)
  for (const { field, name, data } of files) form.append(field, data, name)
  return form
}
