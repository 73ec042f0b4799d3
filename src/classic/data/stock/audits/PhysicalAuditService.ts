/*
 * Asks the server about audits: sessions, schedules, expected cash, stock items and reports. Reads
 * go through `#get`, the steps of a session from start to completion through `#write`, and both
 * end in `#call`, which sets the accepted statuses and the wording of failures. Each method
 * supplies its path, two phrases for the messages and a reader for the JSON. A session is started
 * first, and the id it gets is needed to submit, complete or cancel it. Nothing is kept between
 * calls but the transport.
 */
import { REPORT_FORMATS, type ReportFormat } from '#classic/data/reports/finance-matrix/FinanceMatrixService.ts'
import type { App } from '#core/App.ts'
import { JsonFields, listOf, objectOf, type Read } from '#core/json/JsonFields.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { readAuditSchedule } from './AuditSchedule.ts'
import {
  type AuditStatus,
  type AuditType,
  type CashAuditData,
  cashAuditToJson,
  type InventoryAuditData,
  inventoryAuditToJson,
  readAuditSession,
  readInventoryAuditItem,
} from './AuditSession.ts'

const PATH = '/api/audits'

export interface AuditQuery {
  readonly shopId?: string | undefined
  readonly type?: AuditType | undefined
  readonly status?: AuditStatus | undefined
  /** 20 unless said. */
  readonly limit?: number
}

export interface StartAuditRequest {
  readonly shopId: string
  readonly type: AuditType
  readonly scheduleId?: string
}

/** What the server can be asked about audits. The running one is written through `ActiveAudit`. */
export class PhysicalAuditService {
  readonly #server: ServerTransport

  constructor(app: App) {
    this.#server = app.get(ServerTransport)
  }

  fetchSessions({ shopId, type, status, limit = 20 }: AuditQuery) {
    // The offset is fixed, so this answers the first `limit` sessions and no later page.
    const query = { limit: String(limit), offset: '0', shop_id: shopId, type, status }
    return this.#get('sessions', query, 'fetch sessions', 'fetching sessions', listIn('sessions', readAuditSession))
  }

  fetchPendingAudits = (shopId?: string) =>
    this.#get(
      'pending',
      { shop_id: shopId },
      'fetch pending audits',
      'fetching pending audits',
      listIn('pending', readAuditSchedule),
    )

  fetchSchedules = (shopId?: string) =>
    this.#get(
      'schedules',
      { shop_id: shopId },
      'fetch schedules',
      'fetching schedules',
      listIn('schedules', readAuditSchedule),
    )

  /** In rupees. */
  fetchExpectedCash = (shopId: string) =>
    this.#get(
      'expected-cash',
      { shop_id: shopId },
      'fetch expected cash',
      'fetching expected cash',
      (json) => new JsonFields(json).number('expected_amount') ?? 0,
    )

  /**
   * At most the first 50 items; `search` is the way to reach others. An empty search is the same
   * as none.
   */
  fetchInventoryItems = (shopId: string, search?: string) =>
    this.#get(
      'inventory-items',
      { shop_id: shopId, search: search || undefined, limit: '50', offset: '0' },
      'fetch inventory items',
      'fetching inventory items',
      listIn('items', readInventoryAuditItem),
    )

  startSession({ shopId, type, scheduleId }: StartAuditRequest) {
    // A missing schedule is sent as null. Left undefined, the key would vanish from the JSON
    // altogether.
    const json = withRequestId({ shop_id: shopId, type, schedule_id: scheduleId ?? null, notes: null })
    return this.#write(`${PATH}/sessions/start`, json, 'start session', 'starting session')
  }

  submitCash = (id: string, cash: CashAuditData) =>
    this.#write(
      apiPath`/api/audits/sessions/${id}/cash`,
      cashAuditToJson(cash),
      'submit cash audit',
      'submitting cash audit',
    )

  submitInventory = (id: string, stock: InventoryAuditData) =>
    this.#write(
      apiPath`/api/audits/sessions/${id}/inventory`,
      inventoryAuditToJson(stock),
      'submit inventory audit',
      'submitting inventory audit',
    )

  completeSession = (id: string, notes: string) =>
    this.#write(apiPath`/api/audits/sessions/${id}/complete`, { notes }, 'complete session', 'completing session')

  /**
   * Doesn't use `#write`, since nothing is read of the answer: an accepted status is enough,
   * whatever the body holds.
   */
  cancelSession = (id: string) =>
    this.#call(
      { method: 'POST', path: apiPath`/api/audits/sessions/${id}/cancel`, json: { reason: 'User cancelled' } },
      'cancel session',
      'cancelling session',
      () => undefined,
    )

  /**
   * Sends `is_active` alone and reads a schedule back, not a session, which is why it calls
   * `#call` directly.
   */
  saveSchedule = (id: string, json: { readonly is_active: boolean }) =>
    this.#call(
      { method: 'PUT', path: apiPath`/api/audits/schedules/${id}`, json },
      'update schedule',
      'updating schedule',
      objectOf(readAuditSchedule),
    )

  /** The report itself: its address alone is of no use to anybody. */
  async exportReport(format: ReportFormat, shopId: string): Promise<ApiResponse<File>> {
    const query = { shop_id: shopId, format }
    // The first of two requests: it answers where the report lies, and the second fetches the
    // bytes. An empty address counts as none.
    const { data: path, message } = await this.#get('reports/export', query, 'export report', 'exporting report', (j) =>
      new JsonFields(j).nonEmptyText('download_url'),
    )
    const failed = 'Failed to export report'
    // Covers both a refused request and an answer without an address; the latter may bring no
    // message, hence the fallback.
    if (!path) return ApiResponse.failure(message ?? failed)
    // The whole report must arrive, so the time limit is set for the body.
    const reply = await this.#server.send({ method: 'GET', path, bodySeconds: 60 })
    if (!reply.answered || reply.status !== 200) return ApiResponse.failure(failed)
    const { ending, type } = REPORT_FORMATS[format]
    // Ending and type both come from the format asked for, not from the headers of the reply.
    const data = new File([reply.bytes], `audits.${ending}`, { type })
    return ApiResponse.done(data)
  }

  #get<T>(
    what: string,
    asked: Readonly<Record<string, string | undefined>>,
    failed: string,
    broken: string,
    read: (json: unknown) => T,
  ) {
    // Drops undefined and empty values, so a filter that isn't set doesn't reach the server as a
    // blank one. The offset "0" stays, because as a text it is truthy.
    const query = Object.fromEntries(Object.entries(asked).flatMap(([key, value]) => (value ? [[key, value]] : [])))
    return this.#call({ method: 'GET', path: `${PATH}/${what}`, query }, failed, broken, read)
  }

  /**
   * For posts that answer the audit session as it then stands. A path that holds an id must come
   * in already built with `apiPath`.
   */
  #write = (path: string, json: object, failed: string, broken: string) =>
    this.#call({ method: 'POST', path, json }, failed, broken, objectOf(readAuditSession))

  #call<T>(request: ServerRequest, failed: string, broken: string, read: (json: unknown) => T) {
    // The two phrases complete the messages: "fetch sessions" gives "Failed to fetch sessions" for
    // a refusal, and "fetching sessions" gives "Error fetching sessions: " as the start of the
    // other.
    const words = { refused: `Failed to ${failed}`, broken: `Error ${broken}: ` }
    return serviceCall(this.#server, request, { success: [200, 201], read, ...words })
  }
}

/** A bare list, or one under its own name. */
const listIn =
  <T>(key: string, read: Read<T>) =>
  (json: unknown): T[] =>
    Array.isArray(json) ? listOf(read)(json) : new JsonFields(json).list(key, read)
