import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { type ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { failureOf } from '#core/server/failureOf.ts'
import { isRefusal } from '#core/server/isRefusal.ts'
import type { ServerReply, ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import type { LabelFace } from '#data/stock/products/verifyProduct.ts'
import type { RejectedRowRef, SizeSheet } from './scanRecords.ts'
import { sheetKind } from './sheetKinds.ts'

/** How a call has ended, whatever has happened. `said` and `reason` tell why it wasn't taken. */
export interface ApiAnswer extends Partial<Pick<ApiResponse, 'said' | 'reason'>> {
  /** 0: no answer came. */
  readonly status: number
  /** Empty when the answer is no object. */
  readonly body: JsonObject
  /** The answer as it came, or why there is none. */
  readonly text: string
  readonly timedOut: boolean
  /** No answer came, or one that says nothing about it. */
  readonly mayHaveArrived?: boolean
}

interface RowPhoto {
  readonly shopId: string
  readonly sheet: SizeSheet
  readonly row: RejectedRowRef
  readonly face: LabelFace
  readonly photo: Blob
}

export const JOBS = '/api/inventory/stocks/smart-setup/jobs'
const SETUP = '/api/inventory/stocks/smart-setup'
const LONGEST = 2000

export const isOk = ({ status }: ApiAnswer): boolean => status >= 200 && status <= 299

/** For the log. */
export const errorTextOf = ({ body, text }: ApiAnswer): string =>
  ([body.error, body.message].find((said) => typeof said === 'string' && said.trim() !== '') as string | undefined) ??
  text

/** What is asked about scanned sheets. Nothing here rejects, and nothing is sent twice. */
export class HttpStockScanApi extends InApp {
  private readonly server = this.app.get(ServerTransport)
  private readonly config = this.app.get(AppConfig)

  /** Has the pages of one sheet read. The same upload id is the same job. */
  createJob(shopId: string, { kind, uploadId = '' }: SizeSheet, pages: readonly Blob[]): Promise<ApiAnswer> {
    const { category, size } = sheetKind(kind)
    const form = formOf({ shop_id: shopId, upload_id: uploadId, category, size, stock_column: 'opening' })
    for (const [at, page] of pages.entries())
      form.append('images', page.slice(0, page.size, 'image/jpeg'), `image_${at + 1}.jpg`)
    return this.ask({ method: 'POST', path: JOBS, form }, this.config.settingInt('upload.client_timeout_s'))
  }

  getJob(jobId: string): Promise<ApiAnswer> {
    return this.ask({ method: 'GET', path: apiPath`/api/inventory/stocks/smart-setup/jobs/${jobId}` }, 15)
  }

  submitSheet(json: JsonObject): Promise<ApiAnswer> {
    return this.ask({ method: 'POST', path: `${SETUP}/submit`, json }, 90)
  }

  verifyRow({ shopId, sheet, row, face, photo }: RowPhoto): Promise<ApiAnswer> {
    const { jobId = '', sessionId = '' } = sheet
    const { rowNumber, page } = row
    const form = formOf({
      row_id: row.itemId || `${sessionId}-p${page}-r${rowNumber}`,
      ocr_brand_text: row.brandName,
      ocr_size: row.size,
      shop_id: shopId,
      face,
      job_id: jobId || undefined,
      session_id: sessionId || undefined,
      row_number: rowNumber > 0 ? String(rowNumber) : undefined,
      page_number: page > 0 ? String(page) : undefined,
    })
    form.append('photo', photo, `${face}.jpg`)
    return this.ask({ method: 'POST', path: `${SETUP}/verify-row`, form }, 25)
  }

  reextractRow(jobId: string, page: number, row: number): Promise<ApiAnswer> {
    const json = { job_id: jobId, page_number: page, row_number: row }
    return this.ask({ method: 'POST', path: `${SETUP}/rows/reextract`, json }, 45)
  }

  private async ask(request: ServerRequest, seconds: number): Promise<ApiAnswer> {
    const reply = await this.server.send({ ...request, tenant: 'needed', headSeconds: seconds, once: true })
    return answerOf(reply)
  }
}

function formOf(fields: Readonly<Record<string, string | undefined>>): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) if (value !== undefined) form.append(name, value)
  return form
}

function answerOf(reply: ServerReply): ApiAnswer {
  const { said, reason: why } = failureOf(reply)
  if (reply.answered) {
    const { status, json, text } = reply
    const body = asObject(json)
    // A success that can't be read may be one, and a 408 only says that the server has stopped waiting.
    const mayHaveArrived = !isRefusal(status) && !(body && status < 300)
    return {
      status,
      body: body ?? {},
      text: text.slice(0, LONGEST),
      timedOut: false,
      mayHaveArrived,
      said,
      reason: why,
    }
  }
  const { reason, mayHaveArrived } = reply
  if (reason === 'signedOut' || reason === 'noTenant')
    return { status: 401, body: {}, text: '', timedOut: false, reason: why }
  return { status: 0, body: {}, text: reason, timedOut: reason === 'timeout', mayHaveArrived, reason: why }
}
