import type { App } from '#core/App.ts'
import { listOf, objectOf } from '#core/json/JsonFields.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { asObject } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { errorOrMessage, shownServerText, statusText } from '#core/server/errorWords.ts'
import type { Answered, ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'
import { readDashboard } from './ComplianceDashboard.ts'
import { readDailyReport } from './ExciseDailyReport.ts'
import { readLicense } from './ExciseLicense.ts'
import { readCodeStats, readSecurityCode } from './SecurityCode.ts'

const PATH = '/api/excise'

export type FeeMethod = 'cash' | 'upi' | 'card' | 'bank_transfer'

export interface LicenseFee {
  readonly licenseId: string
  /** In rupees. */
  readonly amount: number
  readonly method: FeeMethod
  readonly reference: string
}

/** Its answers are bare, without an envelope. Writes go through `ExciseProvider`: each may have arrived without an answer. */
export class ExciseApiService {
  readonly #server: ServerTransport

  constructor(app: App) {
    this.#server = app.get(ServerTransport)
  }

  getLicenses = () => this.#get('/licenses', 'Failed to load licenses: ', listOf(readLicense))

  /** `expiryDate` as on a clock here, without a zone. */
  renewLicense = (id: string, expiryDate: string) =>
    this.#post(
      { path: apiPath`/api/excise/licenses/${id}/renew`, json: { new_expiry_date: expiryDate } },
      'Failed to renew license: ',
      objectOf(readLicense),
    )

  payLicenseFee({ licenseId, amount, method, reference }: LicenseFee) {
    const json = { license_id: licenseId, amount, payment_method: method, transaction_ref: reference }
    return this.#post({ path: `${PATH}/licenses/pay-fee`, json }, 'Failed to pay license fee: ', () => undefined, [201])
  }

  getDailyReports = () => this.#get('/daily-reports', 'Failed to load daily reports: ', listOf(readDailyReport))

  /** `reportDate` as on a clock here, without a zone. */
  autoGenerateReport = (shopId: string, reportDate: string) =>
    this.#post(
      { path: `${PATH}/daily-reports/auto-generate`, json: { shop_id: shopId, report_date: reportDate } },
      'Failed to auto-generate report: ',
      objectOf(readDailyReport),
      [200, 201],
    )

  uploadReportToPortal = (id: string) =>
    this.#post(
      { path: apiPath`/api/excise/daily-reports/${id}/upload-to-portal` },
      'Failed to upload report: ',
      objectOf(readDailyReport),
    )

  getComplianceDashboard = () =>
    this.#get('/compliance/dashboard', 'Failed to load dashboard: ', objectOf(readDashboard))

  getSecurityCodeStats = () =>
    this.#get('/security-codes/stats', 'Failed to load security code stats: ', objectOf(readCodeStats))

  searchSecurityCodes = () =>
    this.#get('/security-codes/search', 'Failed to load security codes: ', listOf(readSecurityCode))

  validateSecurityCode(code: string) {
    const failed = 'Failed to validate security code: '
    // Without a clear word about the code, a genuine bottle would be called a false one.
    const refused = (reply: Answered) =>
      (reply.status === 404 || reply.status === 422 ? 'Invalid security code: ' : failed) + wordsOf(reply)
    const request: ServerRequest = { method: 'POST', path: `${PATH}/security-codes/validate`, json: { code } }
    return serviceCall(this.#server, request, {
      whole: true,
      read: objectOf(readSecurityCode),
      refused,
      broken: failed,
    })
  }

  markCodesDamaged = (codes: readonly string[], reason: string) =>
    this.#post(
      { path: `${PATH}/security-codes/mark-damaged`, json: { codes, reason } },
      'Failed to mark codes as damaged: ',
      () => undefined,
    )

  #get<T>(path: string, failed: string, read: (json: unknown) => T): Promise<ApiResponse<T>> {
    return this.#call({ method: 'GET', path: PATH + path }, failed, read)
  }

  #post<T>(
    request: Omit<ServerRequest, 'method'>,
    failed: string,
    read: (json: unknown) => T,
    success?: readonly number[],
  ): Promise<ApiResponse<T>> {
    return this.#call({ method: 'POST', ...request }, failed, read, success)
  }

  #call<T>(request: ServerRequest, failed: string, read: (json: unknown) => T, success: readonly number[] = [200]) {
    const refused = (reply: Answered) => failed + wordsOf(reply)
    return serviceCall(this.#server, request, { success, whole: true, read, refused, broken: failed })
  }
}

function wordsOf({ json, status }: Answered): string {
  const said = errorOrMessage(asObject(json) ?? {}, status)
  return said ? shownServerText(said, status) : statusText(status)
}
