import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { InApp } from '#core/InApp.ts'
import { followJob } from '#core/jobs/followJob.ts'
import { RememberedJob } from '#core/jobs/RememberedJob.ts'
import { uploadIdFor } from '#core/jobs/uploadId.ts'
import { unlessLostAfterFiveFailures } from '#core/jobs/whenMissed.ts'
import { isJsonObject, JsonFields } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { readSaleTexts } from '#data/sales/smart-sale/texts/index.ts'
import { pollJob, type StockJob, submitJob } from '#data/stock/register/registerCalls.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { readSmartStockResult, type SmartStockResult } from '#data/stock/stock-setup/SmartStockResult.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { choicesJson, readChoices, type SetupChoices } from './choices.ts'
import { stockSetupTexts } from './texts/index.ts'

const MOST_SECONDS = 1200

/** Pages that the server reads, and what for: the rows are checked by that, also after a restart. */
export interface ReadJob {
  readonly id: string
  readonly choices: SetupChoices
  /** Where the photos lie on this phone. */
  readonly paths: readonly string[]
}

interface PagesToRead {
  readonly choices: SetupChoices
  /** As they were chosen: made smaller, they differ from phone to phone. */
  readonly photos: readonly File[]
  readonly smaller: readonly Blob[]
  readonly paths: readonly string[]
  readonly hash: (photo: File) => Promise<string>
}

/** `error`: why there are no rows, for the reader. `isGone`: the server doesn't know the job any more. */
export type Reading =
  { readonly job: ReadJob; readonly result: SmartStockResult } | { readonly error: string; readonly isGone?: boolean }

/** One reading of a register, from the photos to its rows. The server goes on with it when the screen is closed. */
export class SetupJob extends InApp {
  text = ''
  /** From 0 to 1; 0 when nobody knows. */
  progress = 0
  /** It takes longer than anybody waits: later it is asked for again. */
  slow: ReadJob | undefined = undefined
  readonly #shopId: string
  readonly #remembered: RememberedJob
  readonly #runs: LatestLoad

  constructor(app: App, shopId: string) {
    super(app)
    this.#shopId = shopId
    this.#remembered = new RememberedJob(app, `smart_stock_active_job_id_${shopId}`)
    this.#runs = new LatestLoad(app.session)
    makeState(this)
  }

  /** undefined, here and below: it goes on without anybody waiting, or nobody wants it any more. */
  async send({ choices, photos, smaller, paths, hash }: PagesToRead): Promise<Reading | undefined> {
    const isCurrent = this.#start()
    const bhasha = this.app.get(Bhasha)
    const { preparingPhotos, registerNotRead } = bhasha.of(saleSheetTexts)
    const { uploading, queued, retrying } = bhasha.of(readSaleTexts)
    this.tell(preparingPhotos, 0)
    const category = isBeer(choices.category) ? 'beer' : 'non_beer'
    // The same pages, read for another size or column, are another job.
    const wanted = [category, choices.size, choices.column].filter(Boolean).join(' ')
    const uploadId = await uploadIdFor(photos, this.#shopId, wanted, hash)
    if (isCurrent()) this.tell(uploading, 0)
    const answer = await submitJob(this.app, {
      shopId: this.#shopId,
      category,
      photos: smaller,
      stockColumn: choices.column,
      uploadId,
      categoryId: choices.categoryId,
      size: choices.size,
      onProgress: (_step, _of, attempt) =>
        isCurrent() && this.tell(attempt ? retrying(attempt) : queued, attempt ? 0 : 0.2),
      stopped: () => !isCurrent(),
    })
    if (!isCurrent()) return undefined
    const { data: id } = answer
    if (!id) return { error: failureText(bhasha, answer, registerNotRead) }
    const job = { id, choices, paths }
    await this.#remembered.keep(JSON.stringify({ id, paths, ...choicesJson(choices) }))
    return this.#follow(job, isCurrent)
  }

  /** What was begun before in this shop, and not taken over. */
  async left(): Promise<ReadJob | undefined> {
    try {
      const kept = await this.#remembered.read()
      if (!kept) return undefined
      const json = new JsonFields(JSON.parse(kept))
      return { id: json.required('text', 'id'), choices: readChoices(json), paths: json.texts('paths') }
    } catch (error) {
      AppLogger.error('The register that was being read can’t be found', error)
      return undefined
    }
  }

  /** Asks at once, and then until it has ended. */
  async takeUp(job: ReadJob): Promise<Reading | undefined> {
    const isCurrent = this.#start()
    const answer = await pollJob(this.app, job.id)
    if (!isCurrent()) return undefined
    const { data } = answer
    if (!data) return this.#missing(answer)
    if (['done', 'failed', 'canceled'].includes(data.status)) return this.#read(job, data)
    return this.#follow(job, isCurrent)
  }

  /** Once its rows lie in a draft, or there are none. */
  forget(): Promise<void> {
    return this.#remembered.forget()
  }

  /** Whatever comes of it changes nothing here. */
  stop() {
    this.#runs.drop()
    this.slow = undefined
  }

  #start(): () => boolean {
    this.stop()
    return this.#runs.start()
  }

  async #follow(job: ReadJob, isCurrent: () => boolean): Promise<Reading | undefined> {
    const { clock } = this.app.platform
    const started = clock.now().getTime()
    this.tell(this.#textOf('pending'), 0.25)
    const ended = await followJob(() => pollJob(this.app, job.id), {
      maxSeconds: MOST_SECONDS,
      whenMissed: unlessLostAfterFiveFailures,
      stopped: () => !isCurrent(),
      onStatus: ({ status }) => {
        const seconds = (clock.now().getTime() - started) / 1000
        this.tell(this.#textOf(status), Math.min(0.95, 0.25 + (0.7 * seconds) / MOST_SECONDS))
      },
      clock,
    })
    if (!isCurrent() || ended.end === 'stopped') return undefined
    if (ended.end === 'missing') return this.#missing(ended.answer, true)
    if ('job' in ended) return this.#read(job, ended.job)
    this.wait(job)
    return undefined
  }

  /** Without a network it is still there. */
  #missing(answer: ApiResponse, isGone = answer.statusCode === 404): Reading {
    const bhasha = this.app.get(Bhasha)
    return { error: isGone ? bhasha.of(stockSetupTexts).draftIsGone : failureText(bhasha, answer), isGone }
  }

  #read(job: ReadJob, { status, result }: StockJob): Reading {
    try {
      const read = status === 'done' && isJsonObject(result) && readSmartStockResult(new JsonFields(result))
      if (read && read.items.length > 0) return { job, result: read }
    } catch (error) {
      AppLogger.error('The rows of a register can’t be read', error)
    }
    return { error: this.#textOf('failed'), isGone: true }
  }

  #textOf(status: string): string {
    const bhasha = this.app.get(Bhasha)
    const sheet = bhasha.of(saleSheetTexts)
    const texts: Readonly<Record<string, string>> = {
      pending: sheet.waitingToRead,
      done: bhasha.of(stockTexts).registerReady,
      failed: sheet.registerNotRead,
      canceled: bhasha.of(commonTexts).cancel,
    }
    return texts[status] ?? bhasha.configText('stock.sheet.reading')
  }

  private tell(text: string, progress: number) {
    this.text = text
    this.progress = progress
  }

  private wait(job: ReadJob) {
    this.slow = job
  }
}
