/*
 * Asks the server about audits and schedules, and sends what was counted. The public methods build
 * the path and the body or query; `#get` and `#write` add the method and the reader, and `#call`
 * hands it all to `serviceCall`. A write takes its request id, where it has one, from the caller,
 * so that a repeated sending can carry the same id. The report export is the exception: it needs
 * two requests, and the second goes straight to the transport because it brings a file.
 */
import { InApp } from '#core/InApp.ts'
import { JsonFields, listOf, objectOf, type Read } from '#core/json/JsonFields.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { failureOf } from '#core/server/failureOf.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { REPORT_FORMATS, type ReportFormat } from '#data/money/finance-matrix/FinanceMatrixService.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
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
  /**
   * How many sessions to skip, counted from 0; `auditPages` raises it by one `limit` for each
   * page.
   */
  readonly offset?: number
}

export interface StartAuditRequest {
  readonly shopId: string
  readonly type: AuditType
  readonly scheduleId?: string
}

/** What the server can be asked about audits. The running one is written through `ActiveAudit`. */
export class PhysicalAuditService extends InApp {
  /**
   * May use `this.app` here, because the base constructor has run before the fields of this class
   * are set.
   */
  readonly #server = this.app.get(ServerTransport)

  /**
   * The numbers become text before `#get` sees them. That keeps an offset of 0: the text '0'
   * counts as a value there, while the number would be dropped as empty.
   */
  fetchSessions({ shopId, type, status, limit = 20, offset = 0 }: AuditQuery) {
    const query = { limit: String(limit), offset: String(offset), shop_id: shopId, type, status }
    return this.#get('sessions', query, listIn('sessions', readAuditSession))
  }

  fetchPendingAudits = (shopId?: string) =>
    this.#get('pending', { shop_id: shopId }, listIn('pending', readAuditSchedule))

  fetchSchedules = (shopId?: string) =>
    this.#get('schedules', { shop_id: shopId }, listIn('schedules', readAuditSchedule))

  /** In rupees. */
  fetchExpectedCash = (shopId: string) =>
    this.#get('expected-cash', { shop_id: shopId }, (json) => new JsonFields(json).number('expected_amount') ?? 0)

  /** `limit` at once. */
  fetchInventoryItems = (shopId: string, { search = '', offset = 0, limit = 50 } = {}) =>
    this.#get(
      'inventory-items',
      { shop_id: shopId, search, limit: String(limit), offset: String(offset) },
      listIn('items', readInventoryAuditItem),
    )

  /**
   * An audit outside any schedule says so with an explicit null.
   */
  startSession({ shopId, type, scheduleId }: StartAuditRequest, id: EntryId) {
    const json = withRequestId({ shop_id: shopId, type, schedule_id: scheduleId ?? null, notes: null }, id)
    return this.#write(`${PATH}/sessions/start`, json)
  }

  submitCash = (audit: string, cash: CashAuditData, id: EntryId) =>
    this.#write(apiPath`/api/audits/sessions/${audit}/cash`, withRequestId(cashAuditToJson(cash), id))

  submitInventory = (audit: string, stock: InventoryAuditData, id: EntryId) =>
    this.#write(apiPath`/api/audits/sessions/${audit}/inventory`, withRequestId(inventoryAuditToJson(stock), id))

  completeSession = (id: string, notes: string) => this.#write(apiPath`/api/audits/sessions/${id}/complete`, { notes })

  /**
   * Doesn't use `#write`, since nothing is read from the answer: there is no session to take from
   * it.
   */
  cancelSession = (id: string) =>
    this.#call(
      { method: 'POST', path: apiPath`/api/audits/sessions/${id}/cancel`, json: { reason: 'User cancelled' } },
      () => undefined,
    )

  /**
   * A PUT that answers with a schedule, not a session, so it calls `#call` directly.
   */
  switchSchedule(schedule: string, isActive: boolean, id: EntryId) {
    const json = withRequestId({ is_active: isActive }, id)
    return this.#call(
      { method: 'PUT', path: apiPath`/api/audits/schedules/${schedule}`, json },
      objectOf(readAuditSchedule),
    )
  }

  /** The report itself: its address alone is of no use to anybody. */
  async exportReport(format: ReportFormat, shop: Pick<Shop, 'id' | 'name'>): Promise<ApiResponse<File>> {
    const query = { shop_id: shop.id, format }
    // First request: the server says where the finished file lies.
    const answer = await this.#get('reports/export', query, (j) => new JsonFields(j).nonEmptyText('download_url'))
    const { data: path } = answer
    // This request may itself have succeeded without naming a file, so `success` is set to false
    // whatever it was.
    if (!path) return new ApiResponse<File>({ ...answer, success: false, data: undefined })
    // Second request, for the bytes. It bypasses `#call`, which reads answers as JSON, and so has
    // to check the status by itself.
    const reply = await this.#server.send({ method: 'GET', path, bodySeconds: 60 })
    if (!reply.answered || reply.status !== 200) return failureOf(reply, { isRead: true })
    const { ending, type } = REPORT_FORMATS[format]
    // Characters that file systems refuse in names become blanks: 'M/s Balaji' gives 'audits M s
    // Balaji', then the day by the server's clock and the ending.
    const data = new File(
      [reply.bytes],
      `audits ${shop.name.replace(/[\\/:*?"<>|]/g, ' ')} ${this.app.get(ServerClock).today}.${ending}`,
      { type },
    )
    return ApiResponse.done(data)
  }

  /**
   * Leaves out whatever is undefined or empty, so a missing shop or an empty search doesn't appear
   * in the query at all.
   */
  #get<T>(what: string, asked: Readonly<Record<string, string | undefined>>, read: (json: unknown) => T) {
    const query = Object.fromEntries(Object.entries(asked).flatMap(([key, value]) => (value ? [[key, value]] : [])))
    return this.#call({ method: 'GET', path: `${PATH}/${what}`, query }, read)
  }

  /**
   * For the POST requests that answer with the audit as it stands afterwards.
   */
  #write = (path: string, json: object) => this.#call({ method: 'POST', path, json }, objectOf(readAuditSession))

  /**
   * Both 200 and 201 count as success, since a request may change something or create it.
   */
  #call<T>(request: ServerRequest, read: (json: unknown) => T) {
    return serviceCall(this.#server, request, { success: [200, 201], read })
  }
}

/** A bare list, or one under its own name. */
const listIn =
  <T>(key: string, read: Read<T>) =>
  (json: unknown): T[] =>
    Array.isArray(json) ? listOf(read)(json) : new JsonFields(json).list(key, read)
