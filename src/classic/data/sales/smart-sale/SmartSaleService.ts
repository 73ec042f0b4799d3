/*
 * Has register pages read by the server in one of two ways. A job is submitted, then polled,
 * listed or cancelled by its id; a direct reading keeps the caller waiting for the result. Both
 * ways check the number of photos first, prepare the pages in order and build their fields from
 * the same `SalePhotos`. Replies become an `ApiResponse` that holds either data or a text for the
 * user. The reviewed sale is booked by the calls handed on to `bookingCalls.ts`. No job is
 * remembered here, so the caller must keep the id.
 */
import type { App } from '#core/App.ts'
import { followJob, type JobEnd } from '#core/jobs/followJob.ts'
import { jobErrorText, type PhotoJob, submitPhotoJob } from '#core/jobs/submitPhotoJob.ts'
import { unlessLostFromSixthPoll } from '#core/jobs/whenMissed.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { pageForReading } from '#core/photos/pageForReading.ts'
import { ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { errorOrMessage } from '#core/server/errorWords.ts'
import type { Answered, ServerReply, ServerRequest, Unanswered } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { apply, type DoubtAnswer, finalize, resolveDoubt } from './bookingCalls.ts'
import { readSmartSaleResult, type SmartSaleResult, savedResult } from './SmartSaleResult.ts'
import { scrubServerErrorText } from './scrubServerErrorText.ts'
import { readSaleTexts } from './texts/index.ts'

const PATH = '/api/sales/smart-sale'
export const MOST_PHOTOS = 5
/**
 * With the six minutes told at `waitForSmartSaleJob`, this comes to a poll about every three
 * seconds.
 */
const MOST_POLLS = 120

/** "beer" or "non_beer": registers and the server keep them apart. */
export type SaleCategory = 'beer' | 'non_beer'

export interface SalePhotos {
  readonly category: SaleCategory
  readonly date: IsoDay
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
/**
 * `SmartSaleJob` is derived from this reader, so a field added here appears in the type too.
 * Missing texts become empty strings, which means that an empty `id` or `status` stands for one
 * the server didn't send.
 */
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

/**
 * `statusCode` stays out when nothing was sent, when no answer came, or when a job's answer can't
 * be read.
 */
const failure = <T>(message: string, statusCode?: number) => new ApiResponse<T>({ success: false, message, statusCode })
const success = <T>(data: T, statusCode: number) => new ApiResponse<T>({ success: true, statusCode, data })

/** Has the day's sale read from photographed pages of the register. */
export class SmartSaleService {
  private readonly server: ServerTransport
  private readonly photos: PhotoWorker
  private readonly app: App

  constructor(app: App) {
    this.server = app.get(ServerTransport)
    this.photos = app.get(PhotoWorker)
    this.app = app
  }

  /** The server reads them in its own time. Answers the job's id. */
  async submitSmartSaleJob(pages: SalePhotos): Promise<ApiResponse<string>> {
    const wrong = wrongCount(pages)
    if (wrong) return failure(wrong)
    // Two steps here, three in `processSmartSale`: the job is only handed in, so there is no
    // reading to wait for.
    const files = await this.filesOf(pages, 2)
    return submitPhotoJob(this.server, {
      path: `${PATH}/jobs`,
      fields: fieldsOf(pages),
      files,
      // The texts of the job upload are English, so they pass through `progressOf` before the
      // caller sees them.
      onProgress: (step, of, text) => pages.onProgress?.(step, of, this.progressOf(text)),
      stopped: pages.stopped,
      signal: pages.signal,
      onSent: pages.onSent,
      clock: this.app.platform.clock,
    })
  }

  async pollSmartSaleJob(id: string): Promise<ApiResponse<SmartSaleJob>> {
    const reply = await this.ask({ method: 'GET', path: apiPath`/api/sales/smart-sale/jobs/${id}`, headSeconds: 15 })
    if (!reply.answered) return failure(said(reply, 'Could not poll job: '))
    // Has its own text, because `jobErrorText` would otherwise word it like any other refusal. The
    // status goes along, so that a caller can tell a job that is gone from a poll that failed.
    if (reply.status === 404) return failure('Job not found — it may have been cleaned up', 404)
    return jobAnswer(reply, 'Could not poll job: ', readJob)
  }

  /** Asks for about six minutes. */
  waitForSmartSaleJob(
    id: string,
    rules: { stopped: () => boolean; onStatus?: (job: SmartSaleJob, poll: number) => void },
  ): Promise<JobEnd<SmartSaleJob>> {
    const { clock } = this.app.platform
    const limits = { maxPolls: MOST_POLLS, whenMissed: unlessLostFromSixthPoll, clock }
    // The limits are spread last, so nothing in `rules` can replace them.
    return followJob(() => this.pollSmartSaleJob(id), { ...rules, ...limits })
  }

  async cancelSmartSaleJob(id: string): Promise<ApiResponse<void>> {
    const path = apiPath`/api/sales/smart-sale/jobs/${id}`
    const reply = await this.ask({ method: 'DELETE', path, headSeconds: 10 })
    if (!reply.answered) return failure(said(reply, 'Could not cancel: '))
    const { status, json } = reply
    // Only 200 counts as cancelled; any other status, even another 2xx, is answered as a failure.
    return status === 200 ? success(undefined, status) : failure(jobErrorText(status, json), status)
  }

  /** Those of the signed-in person, the newest first. */
  async listSmartSaleJobs(): Promise<ApiResponse<SmartSaleJob[]>> {
    const reply = await this.ask({ method: 'GET', path: `${PATH}/jobs`, query: { limit: '20' }, headSeconds: 15 })
    if (!reply.answered) return failure(said(reply, 'Could not list jobs: '))
    return jobAnswer(reply, 'Could not list jobs: ', (json) => json.list('jobs', readJob))
  }

  /**
   * Reads them while the caller waits, up to two minutes. Never repeated: the server is paid for each reading, and one
   * whose answer is lost stands among the jobs.
   */
  async processSmartSale(
    pages: SalePhotos,
    extraFields: Readonly<Record<string, string>> = {},
  ): Promise<ApiResponse<SmartSaleResult>> {
    const wrong = wrongCount(pages)
    if (wrong) return failure(wrong)
    // Taken before the photos are prepared, which takes time. The request thus carries the value
    // from the start of the call, even if the transport's own has changed since.
    const { generation } = this.server
    const files = await this.filesOf(pages, 3)
    // Preparing may have taken a while, so the caller is asked once more before the paid reading
    // is sent. From here on `stopped` isn't asked again.
    if (pages.stopped?.()) return failure('Request was cancelled')
    pages.onProgress?.(2, 3, this.t.reading)
    // Extra fields are added behind the fixed ones. `formOf` appends, so one with the same name
    // would stand beside the fixed field, not replace it.
    const form = formOf([...fieldsOf(pages), ...Object.entries(extraFields)], files)
    const reply = await this.ask({ method: 'POST', path: `${PATH}/process`, form, headSeconds: 120, generation })
    if (!reply.answered) return failure(lostText(reply))
    const { status: statusCode, json } = reply
    if (statusCode !== 200 && statusCode !== 201) return failure(refusalOf(reply), statusCode)
    // A good status with no JSON behind it is still a failure, since there is no sale to show.
    if (json === undefined) return failure('Server returned invalid response. Please try again.', statusCode)
    try {
      // Throws when the answer doesn't have the expected form; the `catch` turns that into a
      // message. Step 3 is therefore reported only after the result has been read.
      const result = readSmartSaleResult(new JsonFields(json))
      pages.onProgress?.(3, 3, this.t.complete)
      return success(result, 200)
    } catch {
      return failure('Error processing Smart Sale. Please try again.', statusCode)
    }
  }

  /** The cells that the server finds on one page; undefined when it can't be asked. */
  async getPageGrid(photo: Blob, name: string): Promise<JsonObject | undefined> {
    // `slice` over the whole length copies no other bytes in; it only gives the blob the type
    // `image/jpeg`. Unlike the pages in `filesOf`, the photo isn't prepared here.
    const form = formOf([], [{ field: 'file', name, data: photo.slice(0, photo.size, 'image/jpeg') }])
    const reply = await this.ask({ method: 'POST', path: `${PATH}/page-grid`, form, headSeconds: 30 })
    // A refusal and an answer that isn't an object also end as undefined, so the caller can't tell
    // them from a lost connection.
    return reply.answered && reply.status === 200 ? asObject(reply.json) : undefined
  }

  /** Books the reviewed sale. `payload` is the text of `finalSale`: a repeat must be the same, letter for letter. */
  finalizeSmartSale = (payload: string) => finalize(this.server, payload)

  /** The same for a sale whose rows were checked in a summary: `payload` is the text of `applyPayload`. */
  applySmartSale = (payload: string) => apply(this.server, payload)

  /** What the user says about a doubtful cell. Nobody waits for it. */
  resolveSmartSaleDoubt = (doubt: DoubtAnswer): Promise<boolean> => resolveDoubt(this.server, doubt)

  /**
   * The defaults stand before the spread, so a request could override them; those made in this
   * class don't.
   */
  private ask = (request: ServerRequest): Promise<ServerReply> =>
    this.server.send({ tenant: 'needed', once: true, ...request })

  /**
   * Looked up at every use and not kept in a field, so each text is taken from `Bhasha` as it
   * stands at that moment.
   */
  private get t() {
    return this.app.get(Bhasha).of(readSaleTexts)
  }

  /** What any job says of its way, in English. */
  private progressOf(text: string): string {
    // A text with "attempt 2" in it gives "2" and is shown as the retrying text. Without a match
    // `exec` gives null, and the empty list leaves `attempt` undefined; then "Queued" is
    // translated and anything else is shown as it came.
    const [, attempt] = /attempt (\d+)/.exec(text) ?? []
    return attempt ? this.t.retrying(attempt) : text === 'Queued' ? this.t.queued : text
  }

  private async filesOf({ photos, onProgress }: SalePhotos, steps: number): Promise<PhotoJob['files']> {
    onProgress?.(0, steps, this.t.preparing)
    const files: PhotoJob['files'][number][] = []
    // One photo at a time, not all at once: the files keep the order of the pages, and the names
    // count up with them, from `image_1.jpg` to at most `image_5.jpg`.
    for (const photo of photos) {
      const data = await pageForReading(this.photos, photo)
      files.push({ field: 'images', name: `image_${files.length + 1}.jpg`, data })
    }
    onProgress?.(1, steps, this.t.uploading)
    return files
  }
}

/**
 * Answers what is wrong, or undefined for one to five photos. No photo and a sixth one are refused
 * before any work is done or anything is sent.
 */
function wrongCount({ photos }: SalePhotos): string | undefined {
  if (photos.length === 0) return 'No images provided'
  return photos.length > MOST_PHOTOS ? `Maximum ${MOST_PHOTOS} images allowed` : undefined
}

function fieldsOf({ shopId, shopName, date, category, size }: SalePhotos): [name: string, value: string][] {
  const fields: [string, string][] = [
    ['shop_id', shopId],
    ['shop_name', shopName],
    ['date', date],
    ['category', category],
  ]
  // An empty size is left out like a missing one, so the server never gets a blank `size` field.
  return size ? [...fields, ['size', size]] : fields
}

function formOf(fields: readonly (readonly [name: string, value: string])[], files: PhotoJob['files']): FormData {
  const form = new FormData()
  for (const [name, value] of fields) form.append(name, value)
  // Several files share the field name `images`. `append` keeps them all, where `set` would leave
  // only the last.
  for (const { field, name, data } of files) form.append(field, data, name)
  return form
}

/** Who isn't signed in needs no word of what was asked. */
const said = ({ reason, detail }: Unanswered, before: string) =>
  reason === 'signedOut' || reason === 'noTenant' ? detail : before + detail

/**
 * For the calls that read jobs. Any status but 200 is a refusal worded by `jobErrorText`. `before`
 * is needed only when `read` throws, to say which call failed.
 */
function jobAnswer<T>({ status, json }: Answered, before: string, read: (json: JsonFields) => T): ApiResponse<T> {
  if (status !== 200) return failure(jobErrorText(status, json), status)
  try {
    return success(read(new JsonFields(json)), status)
  } catch {
    return failure(`${before}the answer can’t be read`)
  }
}

/**
 * Words for a direct reading that got no answer. Being signed out or without a tenant keeps the
 * transport's own text, as in `said`; reasons not named here share the general sentence.
 */
function lostText({ reason, detail }: Unanswered): string {
  if (reason === 'offline') return 'No internet connection. Please check your network.'
  if (reason === 'timeout') return 'Request timed out. Please try again.'
  return reason === 'signedOut' || reason === 'noTenant' ? detail : 'Error processing Smart Sale. Please try again.'
}

/**
 * Used when an HTML page came in place of JSON: its text is of no use to a user, so the status
 * alone decides what is said.
 */
const PAGE_INSTEAD: Readonly<Record<number, string>> = {
  401: 'Session expired. Please login again.',
  403: 'Access denied. Please check your permissions.',
  404: 'Smart Sale feature is not available. Please contact support.',
  500: 'Server error occurred. Please try again.',
  502: 'Server is temporarily unavailable. Please try again in a moment.',
  503: 'Service is under maintenance. Please try again later.',
  504: 'Server took too long to respond. Please try again.',
}

function refusalOf({ status, json, text }: Answered): string {
  // Looks for a tag at the very start, or a doctype or `<html` anywhere. A page with status 418,
  // which the table lacks, gives "Server error (418). Please try again."
  if (/^\s*<|<!DOCTYPE|<html/.test(text)) {
    return PAGE_INSTEAD[status] ?? `Server error (${status}). Please try again.`
  }
  const body = asObject(json)
  if (!body) return 'Server error. Please try again.'
  // The server's own words are scrubbed, so a text that looks like code or runs past 150 letters
  // is replaced by the general one for its status.
  return scrubServerErrorText(errorOrMessage(body, status) ?? 'Failed to process Smart Sale', status)
}
