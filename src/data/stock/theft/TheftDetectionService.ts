import { InApp } from '#core/InApp.ts'
import { isJsonObject, JsonFields, type Read } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'
import { shopTime } from '#core/time/shopTime.ts'
import type { AnomalyType, InvestigationStatus, SeverityLevel } from './theftKinds.ts'
import {
  readAnomaly,
  readHighRiskEmployee,
  readHighRiskProduct,
  readInvestigation,
  readTheftAlert,
  readTheftSummary,
} from './theftRecords.ts'

/** Among so many one is looked for that was answered: a server's own limit may be lower, and it would seem done. */
export const LOOKED_THROUGH = 500

export interface Period {
  readonly from: Date
  readonly to: Date
}

export interface AnomalyQuery {
  readonly type?: AnomalyType | undefined
  readonly severity?: SeverityLevel | undefined
  /** Only those to which nobody has answered yet. */
  readonly isOpen?: boolean
  readonly period?: Period
  readonly limit?: number
}

type Query = Readonly<Record<string, string | undefined>>

/** What the server finds odd in the cash, stock and sales of all shops. `TheftState` writes, or an answer may be lost. */
export class TheftDetectionService extends InApp {
  readonly #server = this.app.get(ServerTransport)

  getAnomalies({ type, severity, isOpen, period, limit }: AnomalyQuery) {
    const query = { type, severity, is_acknowledged: isOpen ? 'false' : undefined, ...datesOf(period) }
    return this.#get('anomalies', { ...query, limit: limit?.toString() }, listOf(readAnomaly))
  }

  getInvestigations = (status?: InvestigationStatus) =>
    this.#get('investigations', { status }, listOf(readInvestigation))

  getUnreadAlerts = (limit = 20) =>
    this.#get('alerts', { is_read: 'false', limit: String(limit) }, listOf(readTheftAlert))

  getHighRiskEmployees = () => this.#get('high-risk/employees', { limit: '10' }, listOf(readHighRiskEmployee))

  getHighRiskProducts = () => this.#get('high-risk/products', { limit: '10' }, listOf(readHighRiskProduct))

  getSummary = (period: Period) =>
    this.#get('summary', datesOf(period), (json) => readTheftSummary(new JsonFields(inner(json) ?? json)))

  acknowledgeAnomaly = (id: string) => this.#post(apiPath`/api/theft/anomalies/${id}/acknowledge`, {})

  dismissAnomaly = (id: string, reason: string) =>
    this.#post(apiPath`/api/theft/anomalies/${id}/dismiss`, { reason: reason.trim() || 'Marked as false positive' })

  dismissAlert = (id: string) => this.#post(apiPath`/api/theft/alerts/${id}/dismiss`, {})

  markAllAlertsRead = () => this.#post('/api/theft/alerts/read-all', {})

  #get<T>(what: string, asked: Query, read: (json: unknown) => T) {
    const query = Object.fromEntries(Object.entries(asked).flatMap(([key, value]) => (value ? [[key, value]] : [])))
    return this.#call({ method: 'GET', path: `/api/theft/${what}`, query }, read)
  }

  #post = (path: string, json: object) => this.#call({ method: 'POST', path, json }, () => undefined)

  #call = <T>(request: ServerRequest, read: (json: unknown) => T) => serviceCall(this.#server, request, { read })
}

const datesOf = (period: Period | undefined): Query =>
  period ? { start_date: shopTime(period.from), end_date: shopTime(period.to) } : {}

const inner = (json: unknown): unknown => (isJsonObject(json) ? json.data : undefined)

/** Without its list an answer is unreadable: an empty one would say that all is well. */
const listOf =
  <T>(read: Read<T>) =>
  (json: unknown): T[] =>
    new JsonFields({ list: Array.isArray(json) ? json : inner(json) }).requiredList(read, 'list')
