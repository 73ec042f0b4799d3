/*
 * Has a worker draw a report and wraps the resulting Blob in a named File. saveToFile keeps the
 * promise of the latest print, so callers that ask while it still runs share it too.
 */
import { InApp } from '#core/InApp.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { formatDate } from '#core/time/dateText.ts'
import { dayOf } from '#core/time/readTime.ts'
import type { PurchaReport } from '#data/stock/printed-registers/PurchaReport.ts'
import { WorkerCalls } from '#platform/workers/WorkerCalls.ts'
import type { PurchaPrint } from './drawPurcha.ts'

/** Prints a day's sheet as a PDF. The printing machinery loads with the first one, and ends with the page. */
export class PurchaPdfGenerator extends InApp {
  readonly #worker = new WorkerCalls(
    () => new Worker(new URL('./printThread.ts', import.meta.url), { type: 'module', name: 'printing' }),
  )
  #last: { report: PurchaReport; stockManage: boolean; file: Promise<File> } | undefined

  /** The same sheet is one file, however often it is asked for. */
  saveToFile(report: PurchaReport, stockManage: boolean): Promise<File> {
    // Compared by identity: a sheet that was loaded again is printed again, even with equal
    // figures.
    if (this.#last?.report === report && this.#last.stockManage === stockManage) return this.#last.file
    const file = this.#print(report, stockManage)
    const last = { report, stockManage, file }
    this.#last = last
    // A failed print is forgotten, so that the next request tries anew. The comparison keeps a
    // late failure from dropping a newer print.
    file.catch(() => {
      if (this.#last === last) this.#last = undefined
    })
    return file
  }

  end = (): void => this.#worker.end()

  async #print(report: PurchaReport, stockManage: boolean): Promise<File> {
    const day = dayOf(report.reportDate)!
    const head: Omit<PurchaPrint, 'pages'> = {
      shopName: report.shopName,
      date: stockManage ? formatDate(day, 'dd/MM/yyyy') : '',
      madeAt: this.app.get(ServerClock).now(),
    }
    const pdf = (await this.#worker.send('print', [report, stockManage, head])) as Blob
    // Blanks and slashes become underscores: "A/B Wines" gives purcha_A_B_Wines, followed by the
    // day.
    const name = `purcha_${report.shopName.replace(/[\s/\\]/g, '_')}_${day}.pdf`
    return new File([pdf], name, { type: 'application/pdf' })
  }
}
