import { isPdfPath } from '#core/files/isPdf.ts'
import { InApp } from '#core/InApp.ts'
import { followJob } from '#core/jobs/followJob.ts'
import { type PhotoJob, submitPhotoJob } from '#core/jobs/submitPhotoJob.ts'
import { always } from '#core/jobs/whenMissed.ts'
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { failureOf } from '#core/server/failureOf.ts'
import type { ServerReply, ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { thrownText } from '#core/text/thrownText.ts'
import { type ApplyOutcome, applyOutcome } from './applyOutcome.ts'
import { MOST_BILL_PAGES, type ParchaFile } from './ParchaFile.ts'
import { readSmartPurchaseResult, type SmartPurchaseResult } from './SmartPurchaseResult.ts'
import { slipForUpload } from './slipForUpload.ts'

const JOBS = '/api/inventory/purchases/smart-purchase/jobs'
const MOST_SECONDS = 360

/**
 * Why there are no rows, as the `code` of an answer. stillReading: the server goes on, and the same job may be followed
 * again. notSent: nobody has answered for the pages, and the same ones may go out once more.
 */
export type NoRows =
  | 'noImages'
  | 'tooManyBills'
  | 'tooManyPasses'
  | 'notSent'
  | 'notRead'
  | 'readingCanceled'
  | 'stillReading'
  | 'noResult'
  | 'resultUnreadable'

export interface PurchaseSlips {
  readonly bills: readonly ParchaFile[]
  readonly gatePasses: readonly ParchaFile[]
  readonly day: BookingDay
  readonly shopId: string
  readonly shopName?: string
}

/** As the server names it, or one before that; a number: the line broke, and this try begins. */
export type ReadingStage = string | number

export interface ReadingRules {
  readonly onProgress?: (step: number, of: number, stage: ReadingStage) => void
  /** The user has given up: nothing more is sent. */
  readonly stopped?: () => boolean
  /** Ends an upload that is under way. */
  readonly signal?: AbortSignal
}

/** Until the server names a stage. */
const STARTED: Readonly<Record<string, string>> = { pending: 'queued', processing: 'extracting_bill' }

/** Has a supplier's bill and its gate pass read, and books what the user makes of it. */
export class SmartPurchaseService extends InApp {
  private readonly server = this.app.get(ServerTransport)
  private readonly photos = this.app.get(PhotoWorker)

  /** The server reads them in its own time. Answers the job's id. */
  async submitPurchaseJob(slips: PurchaseSlips, rules: ReadingRules = {}): Promise<ApiResponse<string>> {
    const { bills, gatePasses, shopId, shopName, day } = slips
    const { onProgress, stopped, signal } = rules
    if (bills.length + gatePasses.length === 0) return noRows('noImages')
    if (bills.length > MOST_BILL_PAGES) return noRows('tooManyBills')
    if (gatePasses.length > MOST_BILL_PAGES) return noRows('tooManyPasses')
    const isSameSession = this.app.session.sameAsNow()
    const isStopped = () => stopped?.() === true || !isSameSession()
    onProgress?.(0, 2, 'compressing')
    const files = [
      ...(await this.filesOf(bills, 'images', 'invoice', isStopped)),
      ...(await this.filesOf(gatePasses, 'gate_pass', 'gate_pass', isStopped)),
    ]
    onProgress?.(1, 2, 'uploading')
    return submitPhotoJob(this.server, {
      path: JOBS,
      fields: [['shop_id', shopId], ...(shopName ? [['shop_name', shopName] as const] : []), ['invoice_date', day]],
      files,
      onProgress: (step, of, attempt) => onProgress?.(step, of, attempt ?? 'queued'),
      stopped: isStopped,
      signal,
      clock: this.app.platform.clock,
    })
  }

  /** The job as the server tells it: "status", "progress_stage", "result", "error_message". */
  async fetchPurchaseJob(id: string): Promise<ApiResponse<JsonObject>> {
    const path = apiPath`/api/inventory/purchases/smart-purchase/jobs/${id}`
    const reply = await this.ask({ method: 'GET', path, headSeconds: 15, bodySeconds: 15 })
    const isRead = reply.answered && reply.status === 200 && isJsonObject(reply.json)
    return isRead ? ApiResponse.done(reply.json as JsonObject) : failureOf(reply, { isRead: true })
  }

  /** Asks for six minutes. After that the job goes on, and can be followed again. */
  async followPurchaseJob(id: string, rules: ReadingRules = {}): Promise<ApiResponse<SmartPurchaseResult>> {
    const ended = await followJob(() => this.pollOf(id), {
      maxSeconds: MOST_SECONDS,
      whenMissed: always,
      stopped: rules.stopped ?? (() => false),
      clock: this.app.platform.clock,
      onStatus: ({ status, json }) => {
        const started = STARTED[status]
        if (started) rules.onProgress?.(2, 3, json.anyText('progress_stage') || started)
        if (status === 'done') rules.onProgress?.(3, 3, 'done')
      },
    })
    if (ended.end === 'done') return resultOf(id, ended.job.json)
    if (ended.end === 'failed') return noRows('notRead', { said: ended.job.json.anyText('error_message') })
    return noRows(ended.end === 'canceled' ? 'readingCanceled' : 'stillReading')
  }

  /** From the photos to the rows. `onJobCreated` gets the job's id as soon as there is one. */
  async extractPurchase(
    slips: PurchaseSlips,
    { onJobCreated, ...rules }: ReadingRules & { readonly onJobCreated?: (id: string) => void } = {},
  ): Promise<ApiResponse<SmartPurchaseResult>> {
    const { data: id, ...answer } = await this.submitPurchaseJob(slips, rules)
    if (!id) return new ApiResponse({ ...answer, code: answer.code ?? (answer.statusCode ? undefined : 'notSent') })
    onJobCreated?.(id)
    return this.followPurchaseJob(id, rules)
  }

  /** What was read of the gate pass, as a spreadsheet. */
  async exportGatePass(id: string): Promise<ApiResponse<Uint8Array<ArrayBuffer>>> {
    const path = apiPath`/api/inventory/purchases/smart-purchase/jobs/${id}/export-gp.xlsx`
    const reply = await this.ask({ method: 'GET', path, headSeconds: 30, bodySeconds: 30 })
    return reply.answered && reply.status === 200 ? ApiResponse.done(reply.bytes) : failureOf(reply, { isRead: true })
  }

  /**
   * Books a bill; `request` is what `applyRequest` gives. `isRepeat`: an earlier try may be booked, and its job tells the
   * server so.
   */
  async applyPurchase(request: JsonObject, isRepeat = false): Promise<ApplyOutcome> {
    const path = '/api/inventory/purchases/smart-purchase/apply'
    const reply = await this.ask({ method: 'POST', path, json: request, headSeconds: 60 })
    return applyOutcome(reply, isRepeat)
  }

  private ask = (request: ServerRequest): Promise<ServerReply> =>
    this.server.send({ tenant: 'needed', once: true, ...request })

  private async pollOf(id: string): Promise<ApiResponse<{ status: string; json: JsonFields }>> {
    const { data, ...answer } = await this.fetchPurchaseJob(id)
    if (!data) return new ApiResponse(answer)
    const json = new JsonFields(data)
    return ApiResponse.done({ status: json.anyText('status') ?? '', json })
  }

  private async filesOf(pages: readonly ParchaFile[], field: string, name: string, stopped: () => boolean) {
    const files: PhotoJob['files'][number][] = []
    for (const page of pages) {
      if (stopped()) break
      const data = await slipForUpload(this.photos, page)
      files.push({ field, name: `${name}_${files.length + 1}.${isPdfPath(page.path) ? 'pdf' : 'jpg'}`, data })
    }
    return files
  }
}

const noRows = (code: NoRows, why: { said?: string | undefined; error?: string } = {}): ApiResponse<never> =>
  new ApiResponse<never>({ success: false, code, ...why })

/** The `error` of an answer without rows is for support: its page shows it. */
function resultOf(id: string, job: JsonFields): ApiResponse<SmartPurchaseResult> {
  const json = job.value('result')
  if (!isJsonObject(json)) return noRows('noResult', { error: id })
  try {
    return ApiResponse.done(readSmartPurchaseResult(new JsonFields(json)))
  } catch (error) {
    const keys = Object.keys(json)
    AppLogger.error(
      `[SmartPurchase] parse FAILED for job ${id}\n  resultKeys=${keys.join(', ')}  resultSize=${keys.length}`,
      error,
    )
    return noRows('resultUnreadable', { error: `(job ${id} · ${thrownText(error)})` })
  }
}
