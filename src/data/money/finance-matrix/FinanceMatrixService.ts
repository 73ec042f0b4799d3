/*
 * Asks the server for the dashboard, its insights and reports, and tells it which insight to
 * dismiss. The plain requests pass a reader along, so callers get typed data in the response. A
 * report takes two requests, first for its path and then for its bytes, which become a named file.
 */
import { InApp } from '#core/InApp.ts'
import { listOf, objectOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { readFinanceMatrixDashboard, readMatrixInsight } from './FinanceMatrixDashboard.ts'
import type { MatrixPeriod } from './MatrixPeriod.ts'

const MATRIX = '/api/finance/matrix'

/**
 * The keys are what the server is asked for, the values describe the file: "excel" is sent, and
 * the name ends in "xlsx".
 */
export const REPORT_FORMATS = {
  pdf: { ending: 'pdf', type: 'application/pdf' },
  excel: { ending: 'xlsx', type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet' },
  csv: { ending: 'csv', type: 'text/csv' },
} as const
export type ReportFormat = keyof typeof REPORT_FORMATS

const queryOf = (period: MatrixPeriod) => ({ period, include_insights: 'true' })

/** What the server can be asked about the firm's money as a whole. */
export class FinanceMatrixService extends InApp {
  readonly #server = this.app.get(ApiClient)
  readonly #clock = this.app.get(ServerClock)

  getDashboard = (period: MatrixPeriod) =>
    this.#server.get(MATRIX, { query: queryOf(period), read: objectOf(readFinanceMatrixDashboard) })

  getInsights = (period: MatrixPeriod) =>
    this.#server.get(`${MATRIX}/insights`, { query: queryOf(period), read: listOf(readMatrixInsight) })

  dismissInsight = (id: string) => this.#server.post(apiPath`/api/finance/matrix/insights/${id}/dismiss`, { body: {} })

  /** The report itself: its address alone is of no use to anybody. undefined: there is none. */
  async exportReport(format: ReportFormat, period: MatrixPeriod): Promise<File | undefined> {
    const { data: path } = await this.#server.get(`${MATRIX}/export`, {
      query: { ...queryOf(period), format },
      read: objectOf((answer) => answer.nonEmptyText('download_url')),
    })
    if (!path) return undefined
    // The path from the first answer is fetched as raw bytes. Without the check of the status, an
    // error's body would be saved as a report.
    const reply = await this.#server.ask({ method: 'GET', path, bodySeconds: 60 })
    if (!reply.answered || reply.status !== 200) return undefined
    // "this_week" becomes "this-week" in the name. replace changes only the first underscore,
    // which is enough while no period has two.
    const { ending, type } = REPORT_FORMATS[format]
    // Nothing in it says which day was "yesterday".
    const name = `finance-${period.replace('_', '-')}-as-of-${this.#clock.today}.${ending}`
    return new File([reply.bytes], name, { type })
  }
}
