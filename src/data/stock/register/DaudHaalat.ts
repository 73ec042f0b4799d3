import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { DAY_MS, phoneToday } from '#core/time/businessDay.ts'
import { hasPassed } from '#core/time/hasPassed.ts'
import { localTime } from '#core/time/wireTime.ts'

/** Some pages that were handed to the server. */
export interface PhotoJobPata {
  readonly jobId: string
  /** "beer" or "non_beer" */
  readonly vargh: string
  /** How many pages were sent before them, also of the other set. */
  readonly dikhOffset: number
  readonly panne: number
  /** Of the photos as they were chosen: the same ones shall not come again beside others. */
  readonly hashes?: readonly string[] | undefined
}

/** The same, on its way to the desk. */
export interface DaudJob extends PhotoJobPata {
  /** Who sent the pages: their rows go to the desk in his name only. */
  readonly owner?: string | undefined
  readonly sessionId?: string | undefined
  /** The desk has the rows. */
  readonly bhejDiya: boolean
  /** Given up, and why. */
  readonly gira: boolean
  readonly giraKaaran: string
  /** What the desk answered to the last try that failed; 0 when nothing did, or no answer came. */
  readonly bhejStatus: number
  readonly bhejSandesh: string
  readonly koshishAaj: number
  readonly koshishDin: string
  readonly koshishKul: number
  readonly aakhriKoshishAt?: Date | undefined
  /** For the desk; missing until the pages are read. */
  readonly panktiyan?: readonly JsonObject[] | undefined
}

/** The register of one shop, as far as this phone has sent it. */
export interface DaudHaalat {
  readonly shopId: string
  readonly jobs: readonly DaudJob[]
  readonly stockColumn?: string | undefined
  readonly shuruAt: Date
  /** The server has booked rows that nobody at the desk has seen. */
  readonly khatra: boolean
}

const MOST_PER_DAY = 8
export const RETRY_SECONDS = 900

export const isUndelivered = ({ bhejDiya, gira }: DaudJob): boolean => !bhejDiya && !gira

/** The desk doesn't want these rows. An ended session, a busy server or a lost request says nothing about them. */
export const isRefused = (status: number): boolean => status > 0 && status < 500 && ![401, 408, 429].includes(status)

/**
 * Only our team can help: the desk has refused rows for good, or hasn't got them for a day. Whoever reads that they are
 * being checked waits for nothing.
 */
export const needsTeam = ({ jobs, shuruAt }: DaudHaalat, now: Date): boolean =>
  jobs.some((job) => isUndelivered(job) && (isRefused(job.bhejStatus) || now.getTime() - shuruAt.getTime() >= DAY_MS))

/** Whether a job may be tried now; with `force` also soon after the last try. */
export function canRetry(job: DaudJob, now: Date, force: boolean): boolean {
  if (!isUndelivered(job) || isRefused(job.bhejStatus)) return false
  if (job.koshishDin === phoneToday(now) && job.koshishAaj >= MOST_PER_DAY) return false
  const { aakhriKoshishAt: last } = job
  return force || !last || hasPassed(RETRY_SECONDS * 1000, last, now)
}

export function recordAttempt(job: DaudJob, now: Date): DaudJob {
  const today = phoneToday(now)
  return {
    ...job,
    koshishDin: today,
    koshishAaj: (job.koshishDin === today ? job.koshishAaj : 0) + 1,
    koshishKul: job.koshishKul + 1,
    aakhriKoshishAt: now,
  }
}

/** On one line, and short enough to be kept. */
export const cleanMessage = (message: string): string => message.replace(/\s+/g, ' ').trim().slice(0, 200)

/** "3", or "1–5": as the pages were sent, from 1. */
export const pagesLabel = ({ dikhOffset, panne }: Pick<DaudJob, 'dikhOffset' | 'panne'>): string =>
  panne === 1 ? `${dikhOffset + 1}` : `${dikhOffset + 1}–${dikhOffset + panne}`

const isOfSet = (sent: readonly { readonly vargh: string }[]) => (job: DaudJob) =>
  sent.some(({ vargh }) => vargh === job.vargh)

/** Pages that nobody could read are forgotten once others of their set have taken their place. */
export const dropFailedJobs = (jobs: readonly DaudJob[], sent: readonly PhotoJobPata[]): DaudJob[] =>
  jobs.filter((job) => !job.gira || !isOfSet(sent)(job))

/** What was just sent joins what is still on its way. */
export function joinJobs(
  known: DaudHaalat | undefined,
  sent: readonly PhotoJobPata[],
  { shopId, stockColumn, now, owner }: { shopId: string; stockColumn: string; now: Date; owner?: string | undefined },
): DaudHaalat {
  const before = known?.jobs ?? []
  // The same pages bring the same job, also to a colleague. What was refused before would else never go, and look sent.
  const untried = { owner, bhejStatus: 0, bhejSandesh: '', koshishAaj: 0, koshishKul: 0, aakhriKoshishAt: undefined }
  const kept = dropFailedJobs(before, sent).map((job) =>
    isUndelivered(job) && sent.some(({ jobId }) => jobId === job.jobId) ? { ...job, ...untried } : job,
  )
  const isNew = ({ jobId }: PhotoJobPata) => !kept.some((job) => job.jobId === jobId)
  /** A set's pages are counted from its first one: those that come later begin there as well. */
  const startOf = (jobs: readonly PhotoJobPata[], vargh: string) =>
    Math.min(...jobs.filter((job) => job.vargh === vargh).map(({ dikhOffset }) => dikhOffset))
  const added = sent.filter(isNew).map((job): DaudJob => {
    const start = startOf(before, job.vargh)
    const moved = Number.isFinite(start) ? start - startOf(sent, job.vargh) : 0
    return {
      ...job,
      owner,
      dikhOffset: job.dikhOffset + moved,
      bhejDiya: false,
      gira: false,
      giraKaaran: '',
      bhejStatus: 0,
      bhejSandesh: '',
      koshishAaj: 0,
      koshishDin: '',
      koshishKul: 0,
    }
  })
  return {
    shopId,
    jobs: [...kept, ...added],
    stockColumn,
    shuruAt: known && kept.some(isUndelivered) ? known.shuruAt : now,
    khatra: known?.khatra ?? false,
  }
}

const timeOr = (time: Date | undefined) => time && localTime(time)

export function writeHaalat({ shopId, jobs, stockColumn, shuruAt, khatra }: DaudHaalat): string {
  // What is undefined isn't written.
  return JSON.stringify({
    shop_id: shopId,
    jobs: jobs.map((job) => ({
      job_id: job.jobId,
      owner: job.owner,
      vargh: job.vargh,
      dikh_offset: job.dikhOffset,
      panne: job.panne,
      hashes: job.hashes,
      session_id: job.sessionId,
      bhej_diya: job.bhejDiya,
      gira: job.gira,
      gira_kaaran: job.giraKaaran || undefined,
      bhej_status: job.bhejStatus || undefined,
      bhej_sandesh: job.bhejSandesh || undefined,
      ...(job.koshishKul > 0 && {
        koshish_aaj: job.koshishAaj,
        koshish_din: job.koshishDin,
        koshish_kul: job.koshishKul,
      }),
      aakhri_koshish_at: timeOr(job.aakhriKoshishAt),
      panktiyan: job.bhejDiya ? undefined : job.panktiyan,
    })),
    stock_column: stockColumn,
    shuru_at: localTime(shuruAt),
    khatra,
  })
}

/** undefined for what nobody can read. */
export function readHaalat(text: string, now: Date): DaudHaalat | undefined {
  try {
    const json = new JsonFields(JSON.parse(text))
    const shopId = json.anyText('shop_id')
    if (!shopId) return undefined
    return {
      shopId,
      jobs: json.list('jobs', readJob, 'skip').filter(({ jobId }) => jobId),
      stockColumn: json.anyText('stock_column'),
      shuruAt: json.anyDateTime('shuru_at') ?? now,
      khatra: json.isTrue('khatra'),
    }
  } catch {
    return undefined
  }
}

function readJob(json: JsonFields): DaudJob {
  const rows = json.value('panktiyan')
  return {
    jobId: json.anyText('job_id') ?? '',
    owner: json.anyText('owner'),
    vargh: json.anyText('vargh') ?? 'non_beer',
    dikhOffset: json.wholeNumber('dikh_offset') ?? 0,
    panne: json.wholeNumber('panne') ?? 0,
    hashes: json.value('hashes') === undefined ? undefined : json.texts('hashes'),
    sessionId: json.anyText('session_id'),
    bhejDiya: json.isTrue('bhej_diya'),
    gira: json.isTrue('gira'),
    giraKaaran: json.anyText('gira_kaaran') ?? '',
    bhejStatus: json.wholeNumber('bhej_status') ?? 0,
    bhejSandesh: json.anyText('bhej_sandesh') ?? '',
    koshishAaj: json.wholeNumber('koshish_aaj') ?? 0,
    koshishDin: json.anyText('koshish_din') ?? '',
    koshishKul: json.wholeNumber('koshish_kul') ?? 0,
    aakhriKoshishAt: json.anyDateTime('aakhri_koshish_at'),
    panktiyan: Array.isArray(rows) ? rows.filter(isJsonObject) : undefined,
  }
}
