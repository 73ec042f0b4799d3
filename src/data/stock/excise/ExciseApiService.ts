/*
 * Offers the server's excise endpoints as typed calls. Each public method names a path, a body and
 * a reader for the answer; `#get` and `#post` add the HTTP method, and `#call` adds the common
 * path and hands all of it to `serviceCall`. No answers are kept here. Methods that take an
 * `EntryId` put it into the body, so that a repeated attempt can carry the same one.
 */
import { InApp } from '#core/InApp.ts'
import { listOf, objectOf } from '#core/json/JsonFields.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { readDashboard } from './ComplianceDashboard.ts'
import { readDailyReport } from './ExciseDailyReport.ts'
import { readLicense } from './ExciseLicense.ts'
import { readCodeStats, readSecurityCode } from './SecurityCode.ts'

const PATH = '/api/excise'

/**
 * These words go to the server as they are, as `payment_method`, so renaming one changes the
 * request.
 */
export type FeeMethod = 'cash' | 'upi' | 'card' | 'bank_transfer'

export interface LicenseFee {
  readonly licenseId: string
  /** In rupees. */
  readonly amount: number
  readonly method: FeeMethod
  readonly reference: string
}

/** Its answers are bare, without an envelope. Writes go through `ExciseProvider`: each may have arrived without an answer. */
export class ExciseApiService extends InApp {
  readonly #server = this.app.get(ServerTransport)

  getLicenses = () => this.#get('/licenses', listOf(readLicense))

  /** `expiryDate` as on a clock here, without a zone. */
  renewLicense = (license: string, expiryDate: string, id: EntryId) =>
    this.#post(
      apiPath`/licenses/${license}/renew`,
      withRequestId({ new_expiry_date: expiryDate }, id),
      objectOf(readLicense),
    )

  /**
   * Only a 201 counts as paid, since the list given replaces the usual 200. The answer's body is
   * ignored, so the caller has to remember what was paid.
   */
  payLicenseFee({ licenseId, amount, method, reference }: LicenseFee, id: EntryId) {
    const fee = { license_id: licenseId, amount, payment_method: method, transaction_ref: reference }
    const json = withRequestId(fee, id)
    return this.#post('/licenses/pay-fee', json, () => undefined, [201])
  }

  getDailyReports = () => this.#get('/daily-reports', listOf(readDailyReport))

  /** `reportDate` as on a clock here, without a zone. */
  autoGenerateReport = (shopId: string, reportDate: string, id: EntryId) =>
    this.#post(
      '/daily-reports/auto-generate',
      withRequestId({ shop_id: shopId, report_date: reportDate }, id),
      objectOf(readDailyReport),
      [200, 201],
    )

  /**
   * Carries neither a body nor a request id: whether it happened can be seen by the report's
   * `uploadedToPortal`.
   */
  uploadReportToPortal = (id: string) =>
    this.#post(apiPath`/daily-reports/${id}/upload-to-portal`, undefined, objectOf(readDailyReport))

  getComplianceDashboard = () => this.#get('/compliance/dashboard', objectOf(readDashboard))

  getSecurityCodeStats = () => this.#get('/security-codes/stats', objectOf(readCodeStats))

  searchSecurityCodes = () => this.#get('/security-codes/search', listOf(readSecurityCode))

  validateSecurityCode = (code: string) => this.#post('/security-codes/validate', { code }, objectOf(readSecurityCode))

  /**
   * One reason holds for all the codes. The answer brings no changed codes back, so lists shown
   * must be loaded anew.
   */
  markCodesDamaged = (codes: readonly string[], reason: string) =>
    this.#post('/security-codes/mark-damaged', { codes, reason }, () => undefined)

  #get = <T>(path: string, read: (json: unknown) => T) => this.#call({ method: 'GET', path }, read)

  /**
   * Without `success`, undefined is passed on and the default of `#call` applies.
   */
  #post = <T>(path: string, json: object | undefined, read: (json: unknown) => T, success?: readonly number[]) =>
    this.#call({ method: 'POST', path, json }, read, success)

  /**
   * The path must follow the spread, or the short one would win: '/licenses' becomes
   * '/api/excise/licenses'.
   */
  #call = <T>(request: ServerRequest, read: (json: unknown) => T, success: readonly number[] = [200]) =>
    serviceCall(this.#server, { ...request, path: PATH + request.path }, { success, whole: true, read })
}
