import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { followJob } from '#core/jobs/followJob.ts'
import { unlessLostAfterFiveFailures } from '#core/jobs/whenMissed.ts'
import { isJsonObject, JsonFields } from '#core/json/JsonFields.ts'
import { LoggingService } from '#core/logging/LoggingService.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { errorOrMessage } from '#core/server/errorWords.ts'
import { ownShops } from '#data/people/shops/ownShops.ts'
import { isBooked } from '#data/stock/register/registerCalls.ts'
import { readSmartStockResult } from '#data/stock/stock-setup/SmartStockResult.ts'
import type { Box } from '#platform/boxes/Boxes.ts'
import {
  canRetry,
  cleanMessage,
  type DaudHaalat,
  type DaudJob,
  isRefused,
  isUndelivered,
  joinJobs,
  type PhotoJobPata,
  pagesLabel,
  RETRY_SECONDS,
  readHaalat,
  recordAttempt,
  writeHaalat,
} from './DaudHaalat.ts'
import { deskRow } from './deskRow.ts'
import { pollJob, submitToDesk } from './registerCalls.ts'
import { stockSentBy } from './StockJaanch.ts'

const KEY = 'register_daud_v2:'
const POLL_SECONDS = 3
const POLL_AT_MOST_SECONDS = 1200

/** Support reads it, whatever the server has said. */
const loggedWhy = ({ body = {}, error, reason }: ApiResponse) => errorOrMessage(body) ?? error ?? reason ?? ''

/** One shop's turn: whose it is, and what may be tried. */
interface Turn {
  readonly shopId: string
  readonly appStart: boolean
  readonly askedAt: Date
  /** false once somebody else is signed in, or nobody. */
  readonly isCurrent: () => boolean
}

/**
 * Brings photographed registers to the desk, whatever screen is open: it waits until the server has read the pages, and
 * hands over the rows. What it knows lies on the disk, for each shop: it belongs to the phone, and whoever signs in goes
 * on with the pages that he has sent himself.
 */
export class RegisterDaud extends InApp {
  readonly #box: Box
  readonly #listeners = new Set<() => void>()
  /** What the disk had no room for. */
  readonly #unsaved = new Map<string, string>()
  #underWay = new Set<string>()
  /** Shops with new pages since their turn began. */
  #again = new Set<string>()

  constructor(app: App) {
    super(app)
    this.#box = app.platform.boxes.open('register')
    app.session.onChange(() => {
      this.#underWay = new Set()
      this.#again = new Set()
    })
  }

  /** Goes on with what an earlier start has left, and tries again from time to time what has failed. */
  start(): () => void {
    void this.resumeAll(true)
    return this.app.platform.clock.every(RETRY_SECONDS * 1000, () => void this.resumeAll())
  }

  /** Hears of every change, several times in a row. */
  onChange(listener: () => void): () => void {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  async statusFor(shopId: string): Promise<DaudHaalat | undefined> {
    if (!shopId) return undefined
    const text = this.#unsaved.get(shopId) ?? (await this.#box.get(KEY + shopId).catch(() => undefined))
    return typeof text === 'string' ? readHaalat(text, this.#now()) : undefined
  }

  async resumeAll(appStart = false): Promise<void> {
    const isCurrent = this.app.session.sameAsNow()
    const stored = await this.#box.withPrefix(KEY).catch(() => [])
    if (stored.length === 0 || !this.app.session.owner) return
    const own = await ownShops(this.app)
    for (const [key] of stored) {
      const shopId = key.slice(KEY.length)
      const state = own.has(shopId) ? await this.statusFor(shopId) : undefined
      if (!isCurrent()) return
      if (state && this.#due(state, appStart).length > 0) void this.#run(shopId, appStart)
    }
  }

  /** Takes over pages that the server has. Rejects when the phone couldn't write them down. */
  async startRun(shopId: string, jobs: readonly PhotoJobPata[], stockColumn: string): Promise<void> {
    const { owner } = this.app.session
    await this.#change(shopId, (known) => joinJobs(known, jobs, { shopId, stockColumn, now: this.#now(), owner }), true)
    this.app.platform.preferences.setString(stockSentBy(shopId), 'true')
    if (this.#underWay.has(shopId)) this.#again.add(shopId)
    else void this.#run(shopId, false)
  }

  /** He never comes back, and nobody else may hand over his rows: his colleagues are asked for the pages again. */
  async discardAllOf(owner: string): Promise<void> {
    const discarded = { gira: true, giraKaaran: 'bhejne wala nahi raha', panktiyan: undefined }
    for (const [key] of await this.#box.withPrefix(KEY)) {
      await this.#change(key.slice(KEY.length), (state) => {
        const isHis = (job: DaudJob) => isUndelivered(job) && job.owner === owner
        return state && { ...state, jobs: state.jobs.map((job) => (isHis(job) ? { ...job, ...discarded } : job)) }
      })
    }
  }

  async #run(shopId: string, appStart: boolean): Promise<void> {
    const [underWay, again] = [this.#underWay, this.#again]
    if (underWay.has(shopId)) return
    underWay.add(shopId)
    this.#tell()
    const turn = { shopId, appStart, askedAt: this.#now(), isCurrent: this.app.session.sameAsNow() }
    try {
      // Another window may be at it. When its turn has ended, the record says what is left to do.
      await this.app.platform.locks.exclusive(`register_daud:${shopId}`, () => this.#pass(turn))
    } catch (error) {
      this.app.get(LoggingService).error('RegisterDaud', 'A register could not be followed', {}, error)
    } finally {
      underWay.delete(shopId)
      this.#tell()
    }
    if (again.delete(shopId) && turn.isCurrent()) await this.#run(shopId, false)
  }

  async #pass(turn: Turn): Promise<void> {
    const { shopId, appStart, askedAt, isCurrent } = turn
    const found = isCurrent() ? await this.statusFor(shopId) : undefined
    if (!found) return
    const isUntried = ({ aakhriKoshishAt: last }: DaudJob) => !last || last <= askedAt
    const due = this.#due(found, appStart).filter(isUntried)
    if (due.length === 0) return
    let sending = Promise.resolve()
    const follow = async (job: DaudJob) => {
      const read = job.panktiyan ? job : await this.#read(job, turn)
      if (!isCurrent()) return
      await this.#saveJobs(shopId, [read])
      if (!isUndelivered(read) || !read.panktiyan) return
      sending = sending.then(() => (isCurrent() ? this.#send(turn, read) : undefined))
      await sending
    }
    // Pages that take long hold up no others: few keep the app open until all are read.
    const ends = await Promise.allSettled(due.map(follow))
    for (const end of ends) if (end.status === 'rejected') throw end.reason
    const left = isCurrent() ? await this.statusFor(shopId) : undefined
    if (left && !left.khatra && left.jobs.every(({ bhejDiya }) => bhejDiya))
      this.#likho(`poori daud Parkhi ke paas (${left.jobs.length} job)`)
  }

  /** Waits until the server has read the pages. */
  async #read(job: DaudJob, { shopId, isCurrent }: Turn): Promise<DaudJob> {
    const { clock } = this.app.platform
    const ended = await followJob(() => pollJob(this.app, job.jobId), {
      everySeconds: POLL_SECONDS,
      maxSeconds: POLL_AT_MOST_SECONDS,
      whenMissed: unlessLostAfterFiveFailures,
      // Pages that came meanwhile would wait for these: the next turn follows all of them.
      stopped: () => !isCurrent() || this.#again.has(shopId),
      clock,
    })
    if (ended.end === 'missing') return this.#drop(job, loggedWhy(ended.answer))
    if (!('job' in ended)) {
      if (ended.end === 'stillRunning') this.#likho(`job ${job.jobId}: abhi bhi chal rahi hai — baad me phir`)
      return job
    }
    const { status, result, errorMessage } = ended.job
    try {
      if (ended.end === 'done' && isJsonObject(result)) {
        const { sessionId, items } = readSmartStockResult(new JsonFields(result))
        if (sessionId) return { ...job, sessionId, panktiyan: items.map((item) => deskRow(item, job.vargh)) }
      }
    } catch (error) {
      return this.#drop(job, errorMessage || String(error))
    }
    return this.#drop(job, errorMessage || status)
  }

  #drop(job: DaudJob, reason: string): DaudJob {
    this.#likho(`job ${job.jobId} (${job.vargh} ${pagesLabel(job)}) gira: ${reason}`)
    return { ...job, gira: true, giraKaaran: reason }
  }

  async #send({ shopId, isCurrent }: Turn, job: DaudJob): Promise<void> {
    const { panktiyan: items = [], sessionId = '', vargh: category } = job
    if (items.length === 0) return this.#saveJobs(shopId, [{ ...job, gira: true, giraKaaran: 'koi pankti nahi' }])
    const tried = recordAttempt(job, this.#now())
    const stockColumn = (await this.statusFor(shopId))?.stockColumn
    if (!isCurrent()) return
    const answer = await submitToDesk(this.app, { shopId, sessionId, stockColumn, category, items })
    const { success, data, statusCode } = answer
    // Somebody else has signed in. The sheet is sent again later, and the desk files it once.
    if (!isCurrent()) return
    if (!success || !data) return this.#saveJobs(shopId, [this.#failed(tried, statusCode ?? 0, loggedWhy(answer))])
    const hasBooked = isBooked(data.status)
    if (data.status !== 'pending_approval' && !hasBooked)
      return this.#saveJobs(shopId, [this.#failed(tried, statusCode ?? 200, `status «${data.status}» ${data.message}`)])
    const sent = { ...tried, bhejDiya: true, panktiyan: undefined, bhejStatus: 0, bhejSandesh: '' }
    await this.#saveJobs(shopId, [sent], hasBooked)
    if (hasBooked) {
      const why = 'stock Parkhi ke bina lag gaya? Dukandaar ko kuchh naya nahi dikhaya. Maalik ko batao.'
      this.#likho(`KHATRA: job ${job.jobId}: server ne «${data.status}» kaha — ${why}`, true)
    } else {
      const what = `status=${statusCode ?? 200} pankti=${items.length} ${cleanMessage(data.message)}`
      this.#likho(`BHEJA job=${job.jobId} ${what}`)
    }
  }

  #failed(job: DaudJob, bhejStatus: number, message: string): DaudJob {
    const bhejSandesh = cleanMessage(message)
    const isLast = isRefused(bhejStatus)
    const note = isLast ? 'antim' : `koshish=${job.koshishAaj}/8`
    this.#likho(`BHEJ_NAHI job=${job.jobId} status=${bhejStatus} ${note} ${bhejSandesh}`, isLast)
    return { ...job, bhejStatus, bhejSandesh }
  }

  /** Into the record as it is by now: new pages may have joined it. */
  #saveJobs(shopId: string, changed: readonly DaudJob[], isAlarm = false): Promise<void> {
    return this.#change(shopId, (state) => {
      if (!state) return undefined
      const jobs = state.jobs.map((job) => changed.find(({ jobId }) => jobId === job.jobId) ?? job)
      return { ...state, jobs, khatra: state.khatra || isAlarm }
    })
  }

  async #change(
    shopId: string,
    change: (state: DaudHaalat | undefined) => DaudHaalat | undefined,
    mustBeKept = false,
  ): Promise<void> {
    await this.app.platform.locks.exclusive(`register_daud_record:${shopId}`, async () => {
      const next = change(await this.statusFor(shopId))
      if (!next) return
      const text = writeHaalat(next)
      try {
        await this.#box.put(KEY + shopId, text)
        this.#unsaved.delete(shopId)
      } catch (error) {
        if (mustBeKept) throw error
        // A full phone that forgets what has gone would send the same rows again and again.
        this.#unsaved.set(shopId, text)
      }
    })
    this.#tell()
  }

  #tell() {
    for (const listener of this.#listeners) listener()
  }

  /** For support: nobody reads the console of a shopkeeper's phone. */
  #likho(line: string, isError = false) {
    this.app.get(LoggingService)[isError ? 'error' : 'info']('RegisterDaud', `[RegisterDaud] ${line}`)
  }

  /** His own, also in a shop that he shares with others. A job that was never tried waits for nothing. */
  #due({ jobs }: DaudHaalat, appStart: boolean): DaudJob[] {
    const { owner } = this.app.session
    const isOwn = (job: DaudJob) => !job.owner || job.owner === owner
    return jobs.filter((job) => isOwn(job) && canRetry(job, this.#now(), appStart || job.koshishKul === 0))
  }

  #now = (): Date => this.app.platform.clock.now()
}
