import { failureText } from '#classic/l10n/failures/failureText.ts'
import type { App } from '#core/App.ts'
import { listOf, objectOf } from '#core/json/JsonFields.ts'
import { ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { errorOrMessage, shownServerText, statusText } from '#core/server/errorWords.ts'
import type { Answered, ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { readDashboard } from './ComplianceDashboard.ts'
import { readDailyReport } from './ExciseDailyReport.ts'
import { readLicense } from './ExciseLicense.ts'
import { readCodeStats, readSecurityCode } from './SecurityCode.ts'
import { exciseTexts } from './texts/index.ts'

const PATH = '/api/excise'

type Failure = Exclude<keyof TextsOf<typeof exciseTexts>, 'expiringIn'>

/** Stands before the server's own words. What is read through `kept` has no texts, and gets it from its caller. */
export const leadOf = (app: App, why: Failure): string => `${app.get(Bhasha).of(exciseTexts)[why]}: `

/** Why a list hasn't loaded. In English with its lead; elsewhere the heading above says that already. */
export const whyNotLoaded = (app: App, why: string): string =>
  failureText(app, app.get(Bhasha).language === 'en' ? why : why.replace(/^[^:]+: /, ''))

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
  readonly #app: App

  constructor(app: App) {
    this.#app = app
    this.#server = app.get(ServerTransport)
  }

  getLicenses = (lead = '') => this.#get('/licenses', lead, listOf(readLicense))

  /** `expiryDate` as on a clock here, without a zone. */
  renewLicense = (id: string, expiryDate: string) =>
    this.#post(
      { path: apiPath`/api/excise/licenses/${id}/renew`, json: { new_expiry_date: expiryDate } },
      'notRenewed',
      objectOf(readLicense),
    )

  payLicenseFee({ licenseId, amount, method, reference }: LicenseFee) {
    const json = { license_id: licenseId, amount, payment_method: method, transaction_ref: reference }
    return this.#post({ path: `${PATH}/licenses/pay-fee`, json }, 'feeNotPaid', () => undefined, [201])
  }

  getDailyReports = (lead = '') => this.#get('/daily-reports', lead, listOf(readDailyReport))

  /** `reportDate` as on a clock here, without a zone. */
  autoGenerateReport = (shopId: string, reportDate: string) =>
    this.#post(
      { path: `${PATH}/daily-reports/auto-generate`, json: { shop_id: shopId, report_date: reportDate } },
      'reportNotMade',
      objectOf(readDailyReport),
      [200, 201],
    )

  uploadReportToPortal = (id: string) =>
    this.#post(
      { path: apiPath`/api/excise/daily-reports/${id}/upload-to-portal` },
      'reportNotUploaded',
      objectOf(readDailyReport),
    )

  getComplianceDashboard = (lead = '') => this.#get('/compliance/dashboard', lead, objectOf(readDashboard))

  getSecurityCodeStats = (lead = '') => this.#get('/security-codes/stats', lead, objectOf(readCodeStats))

  searchSecurityCodes = (lead = '') => this.#get('/security-codes/search', lead, listOf(readSecurityCode))

  async validateSecurityCode(code: string) {
    const failed = leadOf(this.#app, 'codeNotChecked')
    // Without a clear word about the code, a genuine bottle would be called a false one.
    const refused = (reply: Answered) =>
      (reply.status === 404 || reply.status === 422 ? leadOf(this.#app, 'wrongCode') : failed) + wordsOf(reply)
    const request: ServerRequest = { method: 'POST', path: `${PATH}/security-codes/validate`, json: { code } }
    const read = objectOf(readSecurityCode)
    return this.#told(failed, await serviceCall(this.#server, request, { whole: true, read, refused, broken: failed }))
  }

  markCodesDamaged = (codes: readonly string[], reason: string) =>
    this.#post(
      { path: `${PATH}/security-codes/mark-damaged`, json: { codes, reason } },
      'notMarkedDamaged',
      () => undefined,
    )

  #get<T>(path: string, lead: string, read: (json: unknown) => T): Promise<ApiResponse<T>> {
    return this.#call({ method: 'GET', path: PATH + path }, lead, read)
  }

  async #post<T>(
    request: Omit<ServerRequest, 'method'>,
    why: Failure,
    read: (json: unknown) => T,
    success?: readonly number[],
  ): Promise<ApiResponse<T>> {
    const lead = leadOf(this.#app, why)
    return this.#told(lead, await this.#call({ method: 'POST', ...request }, lead, read, success))
  }

  /** What the line says of itself is English: it would stand so behind the reader's own words. */
  #told<T>(lead: string, answer: ApiResponse<T>): ApiResponse<T> {
    const { message } = answer
    if (!message?.startsWith(lead)) return answer
    return new ApiResponse({ ...answer, message: lead + failureText(this.#app, message.slice(lead.length)) })
  }

  #call<T>(request: ServerRequest, lead: string, read: (json: unknown) => T, success: readonly number[] = [200]) {
    const refused = (reply: Answered) => lead + wordsOf(reply)
    return serviceCall(this.#server, request, { success, whole: true, read, refused, broken: lead })
  }
}

function wordsOf({ json, status }: Answered): string {
  const said = errorOrMessage(asObject(json) ?? {}, status)
  return said ? shownServerText(said, status) : statusText(status)
}
