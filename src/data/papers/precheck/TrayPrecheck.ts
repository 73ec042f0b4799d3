/*
 * Takes a photo from its file to a verdict, or to a reason why there is none. `check` refuses what
 * can't be sent, then looks for a kept answer, then for running work to join, and only then starts
 * an operation. Callers wait for shared work under their own time limit; the work goes on without
 * them and files its result for later questions. Every step is tied to the session's generation,
 * so that a result begun in one session isn't used in another.
 */
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import type { Answered } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { PrecheckKept } from '#data/chat/chat/PrecheckKept.ts'
import type { Platform } from '#platform/Platform.ts'
import { type LostPrecheck, PrecheckOperation } from './PrecheckOperation.ts'
import { type JudgedPhoto, parsePrecheckReply } from './precheckReply.ts'
import { anjaan, type TrayServerJawab } from './TrayServerJawab.ts'

interface PrecheckQuestion {
  readonly path: string
  readonly shopId: string
  /** "sale_sheet", "invoice" or "gate_pass". Without one the server finds out, or takes it for a sale sheet. */
  readonly kind?: string | undefined
  readonly qualityOk: boolean
  /** From an earlier start of the app: its answer is paid for already. */
  readonly earlierOperation?: string | undefined
  /** Hears under which id the server knows the page, as soon as it may know it. */
  readonly onOperation?: (id: string) => void
  /** Hears the answer that came after `still_checking`. */
  readonly onLate?: (answer: TrayServerJawab) => void
}

/**
 * `expired` means that the work itself ran out of time, unlike `late`, which only says that one
 * caller stopped waiting.
 */
type Outcome = Answered | LostPrecheck | 'expired'

interface Work {
  readonly generation: number
  readonly operationId: string
  readonly outcome: Promise<Outcome>
}

/**
 * Covers a whole operation with its upload and all its polls. It runs apart from the caller's
 * `precheck.timeout_ms`, so an answer can still arrive after `still_checking`.
 */
const TRANSPORT_MS = 30_000
const MOST_AT_ONCE = 4
const MOST_ANSWERS = 64
const MOST_OPERATIONS = 128

/**
 * Asks the server whether a photographed page can be read. Each page costs money there: the same photo is never asked
 * about twice at once, its answer is kept, and after a failure the earlier question is taken up again.
 */
export class TrayPrecheck extends InApp {
  private readonly phone: Platform = this.app.platform
  private readonly server = this.app.get(ServerTransport)
  private readonly session = this.app.session
  private readonly config = this.app.get(AppConfig)
  private readonly uploads = this.app.get(PrecheckKept)
  private readonly log = this.app.get(RingLog)
  /**
   * Holds verdicts only, with the most recently used at the end.
   */
  private readonly answers = new Map<string, TrayServerJawab>()
  private readonly works = new Map<string, Work>()
  /**
   * An id stays here after a failure, so that the next try asks for that operation instead of
   * paying for a new one.
   */
  private readonly operationIds = new Map<string, string>()

  /** Never rejects: without a verdict the answer says why. */
  async check(question: PrecheckQuestion): Promise<TrayServerJawab> {
    const { path, shopId, qualityOk } = question
    if (!shopId) return anjaan('no_shop')
    const photo = await this.read(path)
    if (!photo?.size) return anjaan('unreadable')
    const limit = this.config.settingInt('precheck.max_bytes')
    if (photo.size > limit) {
      this.log.add('precheck_skip', { why: 'too_large', bytes: photo.size, limit_bytes: limit })
      return anjaan('too_large')
    }
    const sha = await sha256(photo)
    const kind = question.kind ?? (this.config.feature('precheck_auto_document') ? 'auto' : 'sale_sheet')
    const judged: JudgedPhoto = { kind, path, sha, qualityOk }
    const name = path.slice(path.lastIndexOf('/') + 1)
    const about = { photo: name, sha: sha.slice(0, 24) }

    // Taken after reading and hashing: the limit covers the wait for the token and for the server,
    // not the work on the file.
    const startedAt = this.now()
    const timeout = this.config.settingInt('precheck.timeout_ms')
    const { generation } = this.session
    // The token itself isn't passed on. This makes sure that there is one, and the generation is
    // compared afterwards because the session may have changed during the wait.
    const token = await this.within(
      timeout,
      this.session.getToken().catch(() => undefined),
    )
    if (token === 'late') return anjaan('timeout')
    if (!token || generation !== this.session.generation) return anjaan('unauthenticated')

    // All that can change the verdict or who may see it. The same photo with another `kind` or
    // `qualityOk` is a new question.
    const key = JSON.stringify([generation, this.session.getTenantId() ?? null, shopId, kind, sha, qualityOk])
    const known = this.answers.get(key)
    if (known) {
      this.log.add('precheck_reuse', { ...about, verdict: known.verdict })
      putLast(this.answers, key, known, MOST_ANSWERS)
      return known
    }
    // Nothing is awaited between this lookup and `works.set` in `start`, so two callers can't both
    // begin work for the same key.
    let work = this.works.get(key)
    if (work) this.log.add('precheck_join', about)
    else {
      // Counts operations, not callers: joining one that runs is possible even when all four
      // places are taken.
      if (this.works.size >= MOST_AT_ONCE) return anjaan('precheck_busy')
      this.log.add('precheck_start', {
        ...about,
        bytes: photo.size,
        shop_id: shopId,
        timeout_ms: timeout,
        transport_timeout_ms: TRANSPORT_MS,
      })
      work = this.start(key, question, judged, photo)
    }
    // Called before the wait, also for those who join, so the id can be noted while the outcome is
    // still open.
    question.onOperation?.(work.operationId)

    // Only what is left of the limit: with 8000 ms, of which the token took 500, the work gets
    // 7500. With nothing left the caller is told `still_checking` at once, and the work runs on.
    const outcome = await this.within(timeout - (this.now() - startedAt), work.outcome)
    const answer = outcome === 'late' ? anjaan('still_checking') : this.answerOf(outcome, judged, generation)
    if (outcome === 'late') void this.deliverLate(work, judged, question)
    this.log.add('precheck_end', {
      ...about,
      verdict: answer.verdict,
      ...(answer.why && { why: answer.why }),
      ...(answer.httpStatus && { status: answer.httpStatus }),
      ...(answer.actionCode && { action: answer.actionCode }),
      lines: answer.lineTexts.length,
      ms: this.now() - startedAt,
      bytes: photo.size,
      shop_id: shopId,
    })
    return answer
  }

  private start(key: string, { shopId, earlierOperation }: PrecheckQuestion, judged: JudgedPhoto, photo: Blob): Work {
    const { generation } = this.session
    const { kind, path, sha } = judged
    // An id from this run goes before the one that the caller has kept. Either makes the operation
    // a repeat, which first asks the server and uploads only if that answers 404.
    const known = this.operationIds.get(key) ?? earlierOperation
    const operationId = known ?? crypto.randomUUID()
    this.operationIds.set(key, operationId)
    // Drops the oldest ids first, but neither this one nor those of running work, whose questions
    // could otherwise not be taken up after a failure.
    for (const idle of this.operationIds.keys()) {
      if (this.operationIds.size <= MOST_OPERATIONS) break
      if (idle !== key && !this.works.has(idle)) this.operationIds.delete(idle)
    }
    const { appVersion, appBuild } = this.phone.device
    const cancel = new AbortController()
    const operation = new PrecheckOperation(
      this.server,
      this.phone.clock,
      {
        id: operationId,
        isRepeat: known !== undefined,
        photo,
        name: path.slice(path.lastIndexOf('/') + 1),
        sha,
        kind,
        shopId,
        generation,
        release: `${appVersion}+${appBuild}`,
      },
      cancel.signal,
    )
    // Any change of the session stops the request; `forget` ends the listening once the work is
    // over.
    const forget = this.session.onChange(() => cancel.abort())
    const outcome = this.within(TRANSPORT_MS, operation.run()).then((result) => {
      if (result !== 'late') return result
      cancel.abort()
      return 'expired' as const
    })
    const work: Work = { generation, operationId, outcome }
    this.works.set(key, work)
    // Attached before `check` starts to wait, so the place is free and the verdict kept by the
    // time a caller goes on.
    void outcome.then((result) => {
      forget()
      this.works.delete(key)
      // Holds even if the verdict never came: the server may have confirmed the photo in an
      // earlier reply of the same operation.
      if (operation.hasKeptPhoto && generation === this.session.generation) this.uploads.keep(sha)
      this.keep(key, result, judged, work)
    })
    return work
  }

  /** An answer without a verdict is worth nothing later; the next try may get one. */
  private keep(key: string, outcome: Outcome, judged: JudgedPhoto, { generation, operationId }: Work) {
    // Lost, expired or wrong answers leave the operation's id in place for the next try.
    if (generation !== this.session.generation || typeof outcome === 'string' || !outcome.answered) return
    // A 500 with the header set to "1" ends the operation, and the next try gets a new id. Without
    // the header the same id is asked about again.
    const isFinished = outcome.status === 200 || outcome.headers.get('x-precheck-operation-finished') === '1'
    if (isFinished && this.operationIds.get(key) === operationId) this.operationIds.delete(key)
    const answer = this.answerOf(outcome, judged, generation)
    if (answer.verdict !== 'anjaan') putLast(this.answers, key, answer, MOST_ANSWERS)
  }

  private answerOf(outcome: Outcome, judged: JudgedPhoto, generation: number): TrayServerJawab {
    // Comes first, so that even a good verdict isn't shown to another session.
    if (generation !== this.session.generation) return anjaan('session_changed')
    if (outcome === 'expired') return anjaan('timeout')
    if (outcome === 'wrongAnswer') return anjaan('network')
    if (!outcome.answered) return anjaan(outcome.reason === 'timeout' ? 'timeout' : 'network')
    if (outcome.status !== 200) return anjaan('http', { httpStatus: outcome.status })
    return parsePrecheckReply(outcome.json, judged, this.config)
  }

  private async deliverLate({ generation, outcome }: Work, judged: JudgedPhoto, { onLate }: PrecheckQuestion) {
    const answer = this.answerOf(await outcome, judged, generation)
    // The file is read again because the photo under this path may have been replaced or deleted
    // meanwhile. The answer is passed on only if the hash is still the same.
    const photo = await this.read(judged.path)
    const isSame = photo && (await sha256(photo).catch(() => '')) === judged.sha
    if (isSame && generation === this.session.generation) onLate?.(answer)
  }

  /**
   * Gives up waiting without stopping the work: whoever needs it stopped must abort it, as `start`
   * does. When the work ends first, its timer is cancelled.
   */
  private within<T>(ms: number, work: Promise<T>): Promise<T | 'late'> {
    if (ms <= 0) return Promise.resolve('late')
    const { promise, resolve } = Promise.withResolvers<'late'>()
    const cancel = this.phone.clock.after(ms, () => resolve('late'))
    return Promise.race([work.finally(cancel), promise])
  }

  private readonly read = (path: string) => this.phone.files.read(path).catch(() => undefined)
  private readonly now = () => this.phone.clock.now().getTime()
}

function putLast<T>(map: Map<string, T>, key: string, value: T, most: number) {
  // A `Map` leaves an existing key at its old place when it is set again. Deleting it first moves
  // it to the end, so the first key is the one unused for longest, and one removal per call is
  // enough.
  map.delete(key)
  map.set(key, value)
  if (map.size > most) map.delete(map.keys().next().value!)
}
