/*
 * Takes waiting sheets one at a time from the disk to the server and writes each result back.
 * drain() starts a run or wakes the one that is going on, and a lock keeps other windows out
 * meanwhile. A turn marks the sheet as under way, uploads its pages unless it already has a job,
 * follows that job and stores the rows. Whatever ends a turn goes through its end function, which
 * drops the result if the pages have changed. Failures that may pass get a time for the next try,
 * or are parked until a fresh drain.
 */
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { followJob } from '#core/jobs/followJob.ts'
import { uploadIdFor } from '#core/jobs/uploadId.ts'
import { untilSixthNotFound } from '#core/jobs/whenMissed.ts'
import { asText } from '#core/json/convert.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { ownShops } from '#data/people/shops/ownShops.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { type ApiAnswer, errorTextOf, HttpStockScanApi, isOk, JOBS } from './HttpStockScanApi.ts'
import { readSheetJob } from './readSheetJob.ts'
import { type StockScanFiles, scanFolder, type WaitingSheet } from './StockScanFiles.ts'
import { isUnderWay, isWaiting, resetSheet, type SizeSheet, sheetOf, withSheet } from './scanRecords.ts'
import { sheetKind } from './sheetKinds.ts'

/**
 * Twenty minutes for one job. After that the sheet is parked, so it doesn't hold up the others.
 */
const LONGEST_POLLING_SECONDS = 1200
const LONGEST_REASON = 200
/**
 * Name of the lock. Each window has to use the same one, or two would send the same sheets.
 */
const RUN = 'stock_scan_run'

/**
 * Must give back the very same object when nothing changes: #changeAll compares by identity and
 * writes only what differs.
 */
type SheetChange = (sheet: SizeSheet) => SizeSheet

/** One sheet's turn. */
interface Turn {
  readonly shopId: string
  readonly kind: string
  /** false once somebody else is signed in, or nobody. */
  readonly isCurrent: () => boolean
  /** Writes down how it has ended. */
  readonly end: (change: SheetChange) => Promise<SizeSheet>
}

/**
 * Brings the sheets of all scans to the server, one after the other, and waits until they are read. Only one window is
 * at it, and only for shops that the signed-in person has.
 */
export class ScanQueue extends InApp {
  readonly #files: StockScanFiles
  readonly #api = this.app.get(HttpStockScanApi)
  readonly #config = this.app.get(AppConfig)
  readonly #log = this.app.get(RingLog)
  /**
   * Shared by all callers of drain() while a run goes on, and undefined between runs.
   */
  #run: Promise<void> | undefined
  /** Something has changed since it looked last. */
  #isAsked = false
  /** A sheet that has waited for the network, or was given up, is tried at once. */
  #isFresh = false
  /**
   * #sleepUntil puts its own function here. One left over from an earlier sleep does no more than
   * settle a promise that is already settled.
   */
  #wake = () => {}

  constructor(app: App, files: StockScanFiles) {
    super(app)
    this.#files = files
    // Ends the sleep when the session changes, so that the loop sees at once that its person is
    // gone.
    app.session.onChange(() => this.#wake())
  }

  /** Ends when nothing is left to do now. `isFresh`: the app has just been opened, or the network is back. */
  drain(isFresh = false): Promise<void> {
    if (!this.app.session.owner) return Promise.resolve()
    // Set before the wake, so that a loop that is just finishing its look finds it and looks once
    // more.
    this.#isAsked = true
    this.#isFresh ||= isFresh
    this.#wake()
    this.#run ??= this.#runAll()
    return this.#run
  }

  async #runAll(): Promise<void> {
    try {
      // Another person may have signed in while the last one's turn came to its end.
      while (this.#isAsked && this.app.session.owner)
        await this.app.platform.locks.exclusive(RUN, () => this.#runOnce(this.app.session.sameAsNow()))
    } catch (error) {
      // The error stops here, so drain() doesn't reject. The next drain() starts a new run.
      AppLogger.error('The stock scans that wait could not be sent', error)
    } finally {
      this.#run = undefined
    }
  }

  /**
   * One run for one person. isCurrent is asked again after the long waits, because sign-ins can
   * change during each of them.
   */
  async #runOnce(isCurrent: () => boolean): Promise<void> {
    await ownShops(this.app)
    await this.#files.load()
    // Only one window works here at a time: a sheet that is under way now belonged to one that has died.
    await this.#changeAll((sheet) => {
      // A queued sheet keeps its job id, so a job begun by the dead window is followed further and
      // not uploaded again. Only stale sheets start from nothing.
      if (sheet.stale) return resetSheet(sheet)
      return isUnderWay(sheet.status) ? { ...sheet, status: 'queued' } : sheet
    })
    while (isCurrent()) {
      // Cleared before looking, not after: a drain() that comes during the look or the turn sets
      // it again, and the loop goes round once more.
      this.#isAsked = false
      if (this.#isFresh) {
        this.#isFresh = false
        await this.#changeAll(withoutWaits)
      }
      const { due, at } = await this.#next()
      if (!isCurrent()) return
      if (due) {
        // Without a valid sign-in the other sheets would fare no better, so the whole run ends.
        if (!(await this.#take(due, isCurrent))) return
      } else if (!this.#isAsked) {
        // Nothing is due and nothing has a time: what is left is parked or belongs to other shops.
        if (!at) return
        await this.#sleepUntil(at)
      }
    }
  }

  async #changeAll(change: SheetChange): Promise<void> {
    for (const { shopId, sheet } of this.#files.waiting()) {
      // The first call of change only tests whether there is anything to write. The one that
      // counts runs on the setup handed in by change() of the files.
      if (this.#isOwn(shopId) && change(sheet) !== sheet)
        await this.#files.change(shopId, (setup) => withSheet(setup, sheet.kind, change))
    }
  }

  /** Anew from the disk: another window may have changed the pages. */
  async #next(): Promise<{ due?: WaitingSheet; at?: Date | undefined }> {
    await this.#files.load()
    const now = this.#now()
    const open = this.#files.waiting().filter(({ shopId, sheet }) => this.#isOwn(shopId) && !sheet.parked)
    // Without nextAt a sheet is due at once. The first one in the order of waiting() is taken, not
    // the one that has waited longest.
    const due = open.find(({ sheet }) => !sheet.nextAt || sheet.nextAt <= now)
    if (due) return { due }
    // The earliest time wins: with sheets for 10:05 and 10:02 the queue sleeps until 10:02.
    const [at] = open.flatMap(({ sheet }) => sheet.nextAt ?? []).sort((a, b) => a.getTime() - b.getTime())
    return { at }
  }

  /**
   * Ends at the given time or at #wake, whichever comes first. The wake also cancels the timer.
   */
  #sleepUntil(at: Date): Promise<void> {
    return new Promise((done) => {
      const cancel = this.app.platform.clock.after(at.getTime() - this.#now().getTime(), done)
      this.#wake = () => {
        cancel()
        done()
      }
    })
  }

  /** false: the server wants another sign-in first. */
  async #take({ shopId, sheet: { kind } }: WaitingSheet, isCurrent: () => boolean): Promise<boolean> {
    const change = async (change: SheetChange) =>
      sheetOf(await this.#files.change(shopId, (setup) => withSheet(setup, kind, change)), kind)
    // The page files as they were when the turn began. Still undefined if beginning itself fails,
    // and then there is nothing to compare.
    let pages: string | undefined
    // Rows of pages that were deleted or replaced meanwhile would be counted. On a full phone another window doesn't see
    // that the sheet is under way, and calls nothing stale.
    const end = (next: SheetChange) =>
      change((sheet) => {
        if (sheet.stale) return resetSheet(sheet)
        // Somebody else has already given the sheet another status, and that one stands.
        if (!isUnderWay(sheet.status)) return sheet
        // Begun with a.jpg,b.jpg and now a.jpg,c.jpg: the result belongs to the old pages, so the
        // sheet is reset.
        return pages === undefined || filesOf(sheet) === pages ? next(sheet) : resetSheet(sheet)
      })
    const turn = { shopId, kind, isCurrent, end }
    try {
      const begun = await change((sheet) => this.#begin(sheet))
      pages = filesOf(begun)
      // Held back, or no longer waiting. The queue goes on with the next sheet.
      if (!isUnderWay(begun.status)) return true
      const sent = begun.jobId ? begun : await this.#upload(turn, begun)
      // A sheet without a job id was refused, reset or put back for later, and its turn is over.
      // Only undefined stops the queue.
      return sent?.jobId ? await this.#follow(turn, sent, sent.jobId) : sent !== undefined
    } catch (error) {
      await this.#retry(turn, String(error))
      return true
    }
  }

  #begin(found: SizeSheet): SizeSheet {
    // Reset first, so that a stale job id can't lead to 'polling' below.
    const sheet = found.stale ? resetSheet(found) : found
    if (!isWaiting(sheet)) return sheet
    // One such page is enough to hold the whole sheet.
    if (!this.#config.settingBool('image.allow_binarised') && sheet.pages.some(({ binarised }) => binarised))
      return { ...sheet, status: 'held' }
    // With a job id the upload is skipped. nextAt goes, as its time has come.
    return { ...sheet, status: sheet.jobId ? 'polling' : 'uploading', nextAt: undefined }
  }

  /** undefined: only after another sign-in. */
  async #upload(turn: Turn, begun: SizeSheet): Promise<SizeSheet | undefined> {
    const { shopId, kind, isCurrent, end } = turn
    const photos: Blob[] = []
    for (const { file } of begun.pages.slice(0, this.#mostPages)) {
      const photo = await this.app.platform.files.read(`${scanFolder(shopId)}/${file}`).catch(() => undefined)
      // Trying again wouldn't bring the photo back, so the sheet is refused and gets no new time.
      if (!photo) return end((sheet) => ({ ...sheet, status: 'refused', error: undefined, reason: 'pageMissing' }))
      photos.push(photo)
    }
    // Once named, a sheet keeps its upload id through each retry, so an upload whose answer was
    // lost leads to the same job.
    const sheet = begun.uploadId ? begun : await this.#name(turn, photos)
    // Naming takes time. If the pages changed meanwhile, end has reset the sheet and nothing may
    // be sent.
    if (!isUnderWay(sheet.status)) return sheet
    this.#log.add('upload_start', {
      endpoint: JOBS,
      sheet: kind,
      pages: photos.length,
      bytes: photos.reduce((sum, { size }) => sum + size, 0),
      upload_id: sheet.uploadId,
    })
    const start = this.#now().getTime()
    // Asked as late as possible, because reading and hashing have let time pass and the request
    // would go out under another person's sign-in.
    if (!isCurrent()) return this.#leave(turn)
    const answer = await this.#api.createJob(shopId, sheet, photos)
    const { status } = answer
    const jobId = asText(answer.body.job_id) ?? ''
    this.#log.add('upload_end', {
      status,
      ms: this.#now().getTime() - start,
      sheet: kind,
      ...(jobId ? { job_id: jobId } : { error: cut(errorTextOf(answer)) }),
    })
    // The new job id isn't kept here, but the upload id is, and the next turn gets the same job by
    // it.
    if (!isCurrent() || status === 401) return this.#leave(turn)
    // The count of attempts starts again, so that polling has the full series of waits.
    if (isOk(answer) && jobId) return end((sheet) => ({ ...sheet, jobId, attempts: 0, status: 'polling' }))
    if (isRefusal(answer)) return end((sheet) => ({ ...sheet, status: 'refused', ...whyOf(answer) }))
    // What is left is no answer, a server error, or a success without a job id.
    return this.#retry(turn, status ? `upload: HTTP ${status} ${errorTextOf(answer)}` : `upload: ${answer.text}`)
  }

  /** The server knows the same pages by their id, however often they come. */
  async #name({ shopId, kind, end }: Turn, photos: readonly Blob[]): Promise<SizeSheet> {
    const worker = this.app.get(PhotoWorker)
    // If the worker fails, the photo is hashed here instead.
    const hash = (photo: Blob) => worker.run('hash', photo).catch(() => sha256(photo))
    const uploadId = await uploadIdFor(photos, shopId, `${sheetKind(kind).category}:${kind}`, hash)
    return end((sheet) => ({ ...sheet, uploadId }))
  }

  async #follow(turn: Turn, sheet: SizeSheet, jobId: string): Promise<boolean> {
    const { shopId, kind, isCurrent, end } = turn
    // Kept outside poll, because followJob gets only the status while the code below needs the
    // last full answer.
    let answer: ApiAnswer = { status: 0, body: {}, text: '', timedOut: false }
    const poll = async () => {
      answer = await this.#api.getJob(jobId)
      const data = { status: asText(answer.body.status) ?? '' }
      return new ApiResponse({ success: isOk(answer), statusCode: answer.status, data })
    }
    // True when the shop's setup is gone, or when the sheet has another job or changed pages.
    // Following on would be for nothing.
    const isStale = () => {
      const setup = this.#files.setups.get(shopId)
      return !setup || sheetOf(setup, kind).jobId !== jobId || sheetOf(setup, kind).stale
    }
    const { end: how } = await followJob(poll, {
      everySeconds: this.#config.settingInt('upload.poll_seconds'),
      maxSeconds: LONGEST_POLLING_SECONDS,
      // Without a network the job is found again later.
      whenMissed: (miss) => answer.status === 404 && untilSixthNotFound(miss),
      stopped: () => !isCurrent() || isStale(),
      // 'done' is left to #keepRows, which logs it together with the row counts.
      onStatus: ({ status }) => status !== 'done' && this.#log.add('job_poll', { status, job_id: jobId, sheet: kind }),
      clock: this.app.platform.clock,
    })
    // Comes before the outcome is looked at, so that nothing is judged by an answer that a missing
    // sign-in has spoilt.
    if (!isCurrent() || answer.status === 401) {
      await this.#leave(turn)
      return false
    }
    if (how === 'done') await this.#keepRows(turn, sheet, answer)
    else if (how === 'stillRunning') {
      // The job id stays and attempts don't rise: the next fresh drain follows the same job again.
      const { attempts } = await end((sheet) => ({ ...sheet, status: 'queued', parked: true }))
      this.#log.add('queue_retry', { attempt: attempts, why: 'poll ceiling', sheet: kind })
    } else if (how === 'failed' || how === 'canceled')
      await this.#fail(turn, { said: asText(answer.body.error_message) })
    else if (how === 'missing') {
      // A 404 that lasts ends in failure, while a 503 or no answer at all gets another try.
      if (answer.status > 0 && answer.status < 500) await this.#fail(turn, answer)
      else await this.#retry(turn, answer.status ? `poll: HTTP ${answer.status}` : `poll: ${answer.text}`)
    } else await end((sheet) => sheet)
    return true
  }

  async #keepRows(turn: Turn, of: SizeSheet, { body }: ApiAnswer): Promise<void> {
    const { kind, end } = turn
    const read = readSheetJob(of, body, this.#mostPages)
    if (!read) return this.#fail(turn)
    // whyOf() without arguments sets error and reason to undefined, which clears what an earlier
    // try has left.
    await end((sheet) => ({ ...sheet, ...read, status: 'done', attempts: 0, ...whyOf() }))
    this.#log.add('job_poll', {
      status: 'done',
      job_id: of.jobId,
      sheet: kind,
      session_id: read.sessionId,
      rows: read.results.map(({ rows }) => rows),
      needs_review: read.results.map(({ needsReview }) => needsReview),
      warnings: read.results.flatMap(({ warnings }) => warnings),
    })
  }

  async #fail({ end }: Turn, why?: Why): Promise<void> {
    // Without the job id a later turn uploads, and doesn't follow the failed job.
    await end((sheet) => ({ ...sheet, status: 'failed', ...whyOf(why), jobId: undefined }))
  }

  /** As it is, for the next sign-in. */
  async #leave({ end }: Turn): Promise<undefined> {
    await end((sheet) => ({ ...sheet, status: 'queued' }))
  }

  /**
   * attempts picks the wait. With waits of 5 and 30 seconds the first failure waits 5, the second
   * 30, and the third finds none and parks the sheet.
   */
  async #retry({ kind, end }: Turn, reason: string): Promise<SizeSheet> {
    const waits = this.#config.settingValue('upload.retry_backoff_s') as readonly number[]
    const now = this.#now().getTime()
    const sheet = await end((sheet) => {
      const wait = waits[sheet.attempts]
      const nextAt = wait === undefined ? undefined : new Date(now + wait * 1000)
      return { ...sheet, status: 'queued', attempts: sheet.attempts + 1, nextAt, parked: !nextAt }
    })
    this.#log.add('queue_retry', { attempt: sheet.attempts, why: cut(reason), sheet: kind })
    return sheet
  }

  get #mostPages(): number {
    return this.#config.settingInt('upload.stock_setup.max_pages_per_request')
  }

  /** Also a shop that he has opened since. */
  #isOwn = (shopId: string): boolean => this.app.get(ShopSelectionProvider).dukaanein.has(shopId)

  #now = (): Date => this.app.platform.clock.now()
}

type Why = Pick<ApiAnswer, 'said' | 'reason'>
/**
 * Both keys are there even when undefined, so spreading the result overwrites older values.
 */
const whyOf = ({ said, reason }: Why = {}) => ({ error: said || undefined, reason })

/**
 * In page order, so pages that have only changed places count as changed too.
 */
const filesOf = ({ pages }: SizeSheet) => pages.map(({ file }) => file).join()

const cut = (reason: string) => reason.slice(0, LONGEST_REASON)

const isRefusal = ({ status }: ApiAnswer) => status >= 400 && status <= 499

/**
 * Sets attempts to 0 as well, which gives a parked sheet its whole series of waits again. Others
 * come back as the same object, and nothing is written.
 */
const withoutWaits: SheetChange = (sheet) =>
  sheet.parked || sheet.nextAt ? { ...sheet, parked: false, attempts: 0, nextAt: undefined } : sheet
