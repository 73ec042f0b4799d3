/*
 * Holds the excise lists and figures that pages share, and carries out the writes that change
 * them. Most writes give `SureSave` two functions: one sends, the other looks in the server's list
 * for the result, and returns undefined when it can't tell. A row that comes back with an answer
 * takes its place in the loaded list, and the dashboard is loaded again. Fees go another way:
 * `feeBooking` keeps the last payment on the phone and offers it for comparison before the next.
 */
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { type JsonFields, objectOf } from '#core/json/JsonFields.ts'
import { sameJson } from '#core/json/sameJson.ts'
import type { Booking } from '#core/pending/Booking.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { localMidnight } from '#core/time/wireTime.ts'
import type { ComplianceDashboard } from './ComplianceDashboard.ts'
import { ExciseApiService, type LicenseFee } from './ExciseApiService.ts'
import type { ExciseDailyReport, StockEntry } from './ExciseDailyReport.ts'
import { type ExciseLicense, licenseStatus } from './ExciseLicense.ts'
import type { SecurityCode, SecurityCodeStats } from './SecurityCode.ts'

export interface PaidFee {
  /** The version before kept none. */
  readonly id?: string | undefined
  readonly day: IsoDay
  /** In rupees. */
  readonly amount: number
}

const readPaidFee = objectOf(
  (fee: JsonFields): PaidFee => ({
    id: fee.text('id'),
    day: fee.required('text', 'day') as IsoDay,
    amount: fee.required('number', 'amount'),
  }),
)

/** What the state knows of the firm, for all pages that show it. Each write is looked up when its answer is lost. */
export class ExciseProvider extends InApp {
  readonly dashboard: Load<ComplianceDashboard> = new Load(this.app, (kept) =>
    kept.get(ExciseApiService).getComplianceDashboard(),
  )
  readonly licenses: Load<readonly ExciseLicense[]> = new Load(this.app, (kept) =>
    kept.get(ExciseApiService).getLicenses(),
  )
  readonly dailyReports: Load<readonly ExciseDailyReport[]> = new Load(this.app, (kept) =>
    kept.get(ExciseApiService).getDailyReports(),
  )
  readonly securityCodes: Load<readonly SecurityCode[]> = new Load(this.app, (kept) =>
    kept.get(ExciseApiService).searchSecurityCodes(),
  )
  readonly securityCodeStats: Load<SecurityCodeStats> = new Load(this.app, (kept) =>
    kept.get(ExciseApiService).getSecurityCodeStats(),
  )
  readonly #service = this.app.get(ExciseApiService)
  /** Outlives a sign-out: whoever signs in again would pay once more. */
  readonly #fees = this.app.platform.boxes.open(PENDING_WRITES_BOX)

  /**
   * Empty also while the reports haven't loaded.
   */
  get pendingUploadReports(): readonly ExciseDailyReport[] {
    return (this.dailyReports.value ?? []).filter(({ uploadedToPortal }) => !uploadedToPortal)
  }

  get expiredLicenses(): readonly ExciseLicense[] {
    return this.#licensesThatAre('expired')
  }

  get expiringSoonLicenses(): readonly ExciseLicense[] {
    return this.#licensesThatAre('expiringSoon')
  }

  /** Of a firm without licenses and reports nobody knows anything, and the server's 100 would praise it. */
  get complianceScore(): number | undefined {
    // Both lists must have loaded and be empty. While one is still missing, its length is
    // undefined and not 0, so the dashboard's score is shown if there is one.
    const isNothingKnown = this.licenses.value?.length === 0 && this.dailyReports.value?.length === 0
    return isNothingKnown ? undefined : this.dashboard.value?.complianceScore
  }

  /** The names of the products that the reports hold, by id. */
  get productNames(): ReadonlyMap<string, string> {
    const stocks = (this.dailyReports.value ?? []).flatMap(({ openingStock, stockLifted }) => [
      openingStock,
      stockLifted,
    ])
    const entries = stocks.flatMap((stock) => Object.values(stock).flat() as StockEntry[])
    // A product that occurs more than once keeps the name read last.
    return new Map(entries.map(({ productId, productName }) => [productId, productName]))
  }

  /**
   * Loads these four side by side. The list of security codes isn't among them.
   */
  refreshAll = async (): Promise<void> => {
    const { dashboard, licenses, dailyReports, securityCodeStats } = this
    await Promise.all([dashboard, licenses, dailyReports, securityCodeStats].map((load) => load.load()))
  }

  renewLicense(saving: SureSave, id: string, expiry: IsoDay) {
    return saving.save(
      async (requestId) => {
        const answer = await this.#service.renewLicense(id, localMidnight(expiry), requestId)
        // Asked after the wait, since the saving may have stopped being current meanwhile. The
        // page's list is then left alone, but `SureSave` still gets the answer.
        if (answer.data && saving.isCurrent) this.#put(this.licenses, answer.data)
        return answer
      },
      async () => {
        const { data } = await this.#service.getLicenses()
        if (data && saving.isCurrent) this.licenses.take(data)
        // Without a list the result is undefined, which means unknown, not failed. With one, the
        // license must show exactly the day that was asked for.
        return data && { isDone: data.some((one) => one.id === id && one.expiryDate === expiry) }
      },
    )
  }

  /** What he has paid for it last from this phone: the server lists no fees. */
  lastFee = (licenseId: string): Promise<PaidFee | undefined> =>
    this.#fees
      .get(this.#feeKey(licenseId))
      .then((kept) => (typeof kept === 'string' ? readPaidFee(JSON.parse(kept)) : undefined))
      .catch(() => undefined)

  /** No list of the server's shows a fee. */
  readonly feeBooking: Booking<LicenseFee> = {
    before: async () => [],
    // Shows the fee last paid for this license beside the new one, if both fall in the same
    // calendar month: the first seven characters of a day are its year and month. With nothing
    // kept, the comparison fails and `there` is empty.
    around: async ({ licenseId, amount }) => {
      const last = await this.lastFee(licenseId)
      const isOfMonth = last?.day.slice(0, 7) === this.app.get(ServerClock).today.slice(0, 7)
      const paid = { id: last?.id ?? '', amount: last?.amount, day: last?.day, details: [], isLikely: true }
      return { mine: { amount }, there: isOfMonth ? [paid] : [] }
    },
    send: async (fee, id) => {
      const answer = await this.#service.payLicenseFee(fee, id)
      const paid = { id, day: this.app.get(ServerClock).today, amount: fee.amount } satisfies PaidFee
      // Kept only once the server has confirmed the payment. If the phone can't store it, the
      // error is swallowed, because the fee is paid all the same and must not look failed.
      if (answer.success) await this.#fees.put(this.#feeKey(fee.licenseId), JSON.stringify(paid)).catch(() => {})
      return answer
    },
  }

  /** `reportDate` as on a clock here, without a zone. */
  async autoGenerateReport(
    shopId: string,
    reportDate: string,
  ): Promise<{ report?: ExciseDailyReport | undefined; refusal?: ApiResponse | undefined }> {
    const saving = new SureSave(this.app)
    // The server's reports carry a plain day, so the time is cut off: the first ten characters of
    // `reportDate` are the day.
    const isMeant = (one: ExciseDailyReport) => one.shopId === shopId && one.reportDate === reportDate.slice(0, 10)
    // Must be taken before sending: the lookup compares against it to tell a new report from one
    // that was there already.
    const known = this.dailyReports.value
    const before = known?.find(isMeant)
    // Set by whichever of the two functions ran last, and read after the saving has ended.
    let report: ExciseDailyReport | undefined
    const end = await saving.save(
      async (id) => {
        const answer = await this.#service.autoGenerateReport(shopId, reportDate, id)
        report = answer.data
        return answer
      },
      async () => {
        const { data } = await this.#service.getDailyReports()
        report = data?.find(isMeant)
        // One made earlier that day may lack what was sold since, and would be filed so.
        const mayBeOld = report && !report.uploadedToPortal && (!known || (before && sameJson(before, report)))
        // With a loaded list that had no such report, finding one now means done, and finding none
        // means not done. One that isn't uploaded and equals the earlier one leaves it open, as
        // does any not uploaded when no list had been loaded. One that has changed, or is
        // uploaded, counts as done.
        return data && !mayBeOld ? { isDone: report !== undefined } : undefined
      },
    )
    if (end === 'saved' && report) this.#putReport(report, isMeant)
    return end === 'saved' ? { report } : { refusal: saving.refusal }
  }

  /**
   * Sends no request id, as the lookup can tell by the report's own flag. The fetched list is
   * taken over even if the upload turns out not to have happened.
   */
  uploadReportToPortal(saving: SureSave, id: string) {
    return saving.save(
      async () => {
        const answer = await this.#service.uploadReportToPortal(id)
        if (answer.data && saving.isCurrent) this.#put(this.dailyReports, answer.data)
        return answer
      },
      async () => {
        const { data } = await this.#service.getDailyReports()
        if (data && saving.isCurrent) this.dailyReports.take(data)
        return data && { isDone: data.some((one) => one.id === id && one.uploadedToPortal) }
      },
    )
  }

  async markCodesDamaged(saving: SureSave, codes: readonly string[], reason: string) {
    const end = await saving.save(
      () => this.#service.markCodesDamaged(codes, reason),
      async () => {
        const { data } = await this.#service.searchSecurityCodes()
        const damaged = data?.filter(({ status }) => status === 'damaged').map(({ securityCode }) => securityCode)
        // A part isn't enough: if two of three codes are damaged, it isn't done.
        return damaged && { isDone: codes.every((code) => damaged.includes(code)) }
      },
    )
    // The answer holds no codes, so both are fetched again, and the caller waits until the pages
    // have them.
    if (end === 'saved') await Promise.all([this.securityCodes.load(), this.securityCodeStats.load()])
    return end
  }

  /**
   * Goes straight to the service, with no lookup if the answer is lost.
   */
  validateSecurityCode = (code: string) => this.#service.validateSecurityCode(code)

  /**
   * Worked out at each reading by `ServerClock`, so a license changes lists when the day turns,
   * without a new load.
   */
  #licensesThatAre(status: 'expired' | 'expiringSoon') {
    const now = this.app.get(ServerClock).now()
    return (this.licenses.value ?? []).filter((license) => licenseStatus(license, now) === status)
  }

  /**
   * The owner is part of the key because the box outlives a sign-out: another user of the phone
   * must not see this fee as his. Fees already kept are found only while this form stays the same.
   */
  #feeKey = (licenseId: string) => ['excise_fee_paid', this.app.session.owner, licenseId].join('|')

  /**
   * Matches by what the caller means by the same report, here shop and day, and not by id. The
   * check for -1 is needed, because `with(-1, …)` would replace the last report.
   */
  #putReport(report: ExciseDailyReport, isSame: (one: ExciseDailyReport) => boolean) {
    this.dailyReports.change((all) => {
      const at = all.findIndex(isSame)
      return at < 0 ? [...all, report] : all.with(at, report)
    })
    this.#renew(this.dailyReports)
  }

  /** In the place of its older self. */
  #put<T extends { readonly id: string }>(load: Load<readonly T[]>, item: T) {
    // Only replaces: an item whose id isn't in the list is not added.
    load.change((all) => all.map((one) => (one.id === item.id ? item : one)))
    this.#renew(load)
  }

  #renew(load: Load<unknown>) {
    // A list that was asked for before would take it away again.
    if (load.isLoading || !load.value) void load.load()
    // Its figures come from the server, so they can't be corrected here. Nobody waits for this
    // load, and the write's result isn't held up by it.
    void this.dashboard.load()
  }
}
