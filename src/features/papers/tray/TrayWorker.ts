/*
 * Takes waiting pages of a tray through the phone's quality check, the reading of what kind of
 * paper it is, and the server's verdict, then hands the result to tray.applyCheck. Up to four
 * loops share the work, and tray.checking keeps them off each other's pages. A page can be retaken
 * or edited during a wait, so version and path are compared again before results are written.
 * Calls such as retry, reconnected and resume put pages back in the queue and then call start,
 * which joins a run that is already going.
 */
import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { unknownPaper } from '#data/papers/paper/KaagazPehchan.ts'
import { PaperReader } from '#data/papers/paper/PaperReader.ts'
import { TrayPrecheck } from '#data/papers/precheck/TrayPrecheck.ts'
import { anjaan, isTransient, jawab, type TrayServerJawab } from '#data/papers/precheck/TrayServerJawab.ts'
import type { Platform } from '#platform/Platform.ts'
import { FieldMarks } from './FieldMarks.ts'
import type { NormalPhotos } from './NormalPhotos.ts'
import type { Panna, TrayNateeja } from './Panna.ts'
import { gradePhoto, phoneCodes } from './phoneQuality.ts'
import type { TrayState } from './TrayState.ts'

/**
 * These names also form the feature flags, such as precheck_kind_gate_pass, and the reasons that
 * TrayWords recognises.
 */
const KINDS = { saleSheet: 'sale_sheet', invoice: 'invoice', gatePass: 'gate_pass' } as const
/**
 * Counted from the start of the request, so the time taken by the first answer is part of it.
 */
const LONGEST_WAIT_MS = 34_000
const RESUME_MS = 350
const WORKERS = 4

/** Checks the pages of one tray: each first on the phone, then, where it can judge them, by the server. */
export class TrayWorker extends InApp {
  private readonly tray: TrayState
  private readonly normalPhotos: NormalPhotos
  private readonly phone: Pick<Platform, 'files' | 'clock'>
  private readonly config = this.app.get(AppConfig)
  private readonly photos = this.app.get(PhotoWorker)
  private readonly precheck = this.app.get(TrayPrecheck)
  private readonly reader = this.app.get(PaperReader)
  private readonly fields: FieldMarks
  private readonly log = this.app.get(RingLog)
  private isRunning = false
  private isPaused = false
  /**
   * Starts as an empty function so that pause, stop and resume can call it without asking whether
   * a timer was set.
   */
  private cancelResume = () => {}

  constructor(app: App, tray: TrayState, normalPhotos: NormalPhotos) {
    super(app)
    this.tray = tray
    this.normalPhotos = normalPhotos
    this.phone = app.platform
    this.fields = new FieldMarks(app, tray)
  }

  /** Ends when no page waits any more. Whoever asks meanwhile is served by the same run. */
  async start(): Promise<void> {
    if (this.isRunning) return
    this.isRunning = true
    const isOneByOne = this.config.feature('precheck_upload_one_at_a_time')
    // Each worker picks its page and adds it to tray.checking before its first await, so the next
    // one created here already sees that page as taken.
    const workers = Array.from({ length: isOneByOne ? 1 : WORKERS }, () => this.work(isOneByOne))
    // allSettled doesn't reject when a worker fails, so isRunning is cleared either way. Left at
    // true, it would make later calls of start return at once.
    await Promise.allSettled(workers)
    this.isRunning = false
    // A page may have come while the last worker was leaving.
    if (this.next(isOneByOne)) await this.start()
  }

  /** What a lost line has done to one page it has done to others: they are all asked about again. */
  retry(page: Panna) {
    const { cutOff } = this.tray
    runInAction(() => {
      page.normalPhoto = undefined
      // If the page is one of those cut off, the whole list is asked about again; otherwise just
      // this page.
      for (const one of cutOff.includes(page) ? cutOff : [page]) one.checkAgain()
    })
    void this.start()
  }

  /** The network is back, or another one: nobody has to tap for what only the lost one has cut off. */
  reconnected() {
    // Pages still in checking aren't restarted here. They are only marked, and resetInterrupted
    // asks again if their answer turns out to be transient.
    runInAction(() => {
      // Their answers may still have been on the old line.
      for (const page of this.tray.checking) page.interrupted = true
      for (const page of this.tray.cutOff) page.checkAgain()
    })
    void this.start()
  }

  /** A browser stops what a hidden page has begun. */
  pause() {
    // Running checks aren't aborted. The flag makes next return undefined, so the workers leave
    // after their present page, and the marks let resume repeat what failed meanwhile.
    this.isPaused = true
    this.cancelResume()
    runInAction(() => {
      for (const page of this.tray.checking) page.interrupted = true
    })
  }

  resume() {
    if (!this.isPaused) return
    this.isPaused = false
    this.cancelResume()
    // The network comes back a little later than the page.
    this.cancelResume = this.phone.clock.after(RESUME_MS, () => {
      this.resetInterrupted()
      void this.start()
    })
  }

  stop() {
    // Unlike pause, this marks no page as interrupted. Checks under way finish, but no worker gets
    // another page.
    this.isPaused = true
    this.cancelResume()
  }

  private async work(isOneByOne: boolean): Promise<void> {
    for (let page = this.next(isOneByOne); page; page = this.next(isOneByOne)) {
      const checked = page
      // Remembered before the check, so that a failure isn't written onto a photo that has
      // replaced this one meanwhile.
      const { version, path } = checked
      runInAction(() => this.tray.checking.add(checked))
      try {
        await this.check(checked)
      } catch (error) {
        AppLogger.error('A page could not be checked', error)
        // Without a result it would be checked again and again.
        const reply = anjaan('phone_quality_not_checked')
        if (this.tray.isSame(checked, version, path))
          this.tray.applyCheck(checked, { phone: 'theek', reply, sha: undefined })
      }
      runInAction(() => this.tray.checking.delete(checked))
      // Must follow the removal from checking, because pages still in that set are passed over.
      this.resetInterrupted()
    }
  }

  private next(isOneByOne: boolean): Panna | undefined {
    const { tray } = this
    // undefined ends a worker's loop, so a closed or paused tray, or one of another session, runs
    // dry by itself.
    if (tray.isClosed || this.isPaused || !tray.isOfThisSession) return undefined
    const waiting = tray.pages.filter((page) => tray.stateOf(page).awaitingPhoneCheck && !tray.checking.has(page))
    // The page on screen goes first, as the user is looking at it; otherwise the first waiting one
    // in tray order.
    if (!isOneByOne) return waiting.find((page) => page === tray.current) ?? waiting[0]
    // One at a time, the lowest pageId goes first whatever is on screen: of 7, 3 and 5, page 3 is
    // taken.
    const page = waiting.toSorted((a, b) => a.pageId - b.pageId)[0]
    if (page) this.log.add('tray_check_turn', { photo: page.photo, waiting: waiting.length - 1 })
    return page
  }

  private async check(page: Panna): Promise<void> {
    const { version, path, binarised } = page
    const isSame = () => this.tray.isSame(page, version, path)
    const sha = await this.shaOf(path)
    const measured = await this.measure(page)
    // An unmeasured photo goes on as 'theek' so that its paper can still be read. isMeasured tells
    // judge the difference, which then reports the quality as unchecked unless the page is set
    // aside as an ordinary photo.
    const phone = measured ?? 'theek'
    this.log.add('tray_phone_check', { photo: page.photo, result: measured ? phoneCodes[measured] : 'not_checked' })
    if (!isSame()) return

    const mayBeRead = !binarised && (phone === 'theek' || this.tray.input.normalPhotoMode)
    // A file that can't be read or hashed isn't an error here: the paper stays unknown and the
    // check goes on.
    const photo = mayBeRead && sha ? await this.phone.files.read(path).catch(() => undefined) : undefined
    const paper = photo && sha ? await this.reader.kindOf(photo, sha) : unknownPaper
    if (!isSame()) return
    runInAction(() => {
      page.paper = paper
    })
    const { kind, lines, hits } = paper
    const found = hits.slice(0, 6).join('|')
    this.log.add('tray_phone_classify', { photo: page.photo, kind, lines, ...(found && { hits: found }) })

    let reply = await this.judge(page, { phone, isMeasured: !!measured, sha })
    if (!isSame()) return
    // The file is hashed again because its content may have changed under the same path while the
    // server was judging. A different hash, or a file no longer readable, turns the answer into
    // 'source_changed'. Without a first hash there is nothing to compare, so only verdicts that
    // say this is no page are refused. A reply that sets the page aside must also carry the hash
    // of this photo.
    const shaNow = await this.shaOf(path)
    const isNoPage = reply?.verdict === 'kooda' || reply?.setAsideWhy !== undefined
    const isOther = sha ? shaNow !== sha : isNoPage
    if (isOther || (reply?.setAsideWhy && reply.setAsideSha !== sha)) reply = anjaan('source_changed')
    if (!isSame()) return
    this.tray.applyCheck(page, { phone, reply, sha })
    // Not awaited, so finding the fields doesn't hold up the worker. tryAuto is awaited, and the
    // page stays in tray.checking until it is done.
    void this.fields.find(page)
    await this.normalPhotos.tryAuto(page)
  }

  /** undefined: the photo could not be measured. */
  private async measure(page: Panna): Promise<TrayNateeja | undefined> {
    // The guided camera has refused what was shaken, and would have to be asked why.
    if (page.fromGuidedCamera && page.retakes === 0) return 'theek'
    const photo = await this.phone.files.read(page.path).catch(() => undefined)
    const naap = photo && (await this.photos.run('naap', photo).catch(() => undefined))
    // Both a failed read and a failed measurement end as undefined, which check keeps apart from a
    // good grade.
    return naap && gradePhoto(naap, this.config.feature('tray_phone_quality_v2'))
  }

  private async judge(
    page: Panna,
    { phone, isMeasured, sha }: { phone: TrayNateeja; isMeasured: boolean; sha: string | undefined },
  ): Promise<TrayServerJawab | undefined> {
    const { paper, binarised } = page
    // Decided on the phone alone: an ordinary photo is set aside without asking the server. It
    // needs the hash, because check compares setAsideSha with it.
    if (paper.kind === 'photo' && this.tray.isNormalPhotoPossible && sha && phone === 'theek') {
      return jawab('hari', { why: 'phone_not_document', setAsideWhy: 'phone_not_document', setAsideSha: sha })
    }
    if (!isMeasured) return anjaan('phone_quality_not_checked')
    // An unknown kind is still sent, without a name. Sale sheets need no flag of their own, while
    // the other kinds go to the server only if theirs is on.
    const kind = paper.kind === 'photo' || paper.kind === 'anjaan' ? undefined : KINDS[paper.kind]
    const isServers = !kind || kind === 'sale_sheet' || this.config.feature(`precheck_kind_${kind}`)
    if (!isServers && phone === 'theek' && !binarised) return jawab('hari', { why: `no_server_checks_for_${kind}` })
    const isAsked = (phone === 'theek' || this.tray.input.normalPhotoMode) && !binarised
    // undefined means that no server verdict exists, which differs from an unknown one made by
    // anjaan.
    if (!isAsked || !this.config.feature('sale_precheck')) return undefined
    runInAction(() => {
      page.serverChecking = true
    })
    // The kind is left out when its checks are switched off. Such a page gets this far only if its
    // quality failed and normalPhotoMode has it asked about anyway.
    return this.askServer(page, isServers ? kind : undefined, phone === 'theek')
  }

  private async askServer(page: Panna, kind: string | undefined, qualityOk: boolean): Promise<TrayServerJawab> {
    const { version, path, earlierOperation } = page
    const startedAt = this.phone.clock.now().getTime()
    // Created before the request, so a late answer that comes before the code below waits for it
    // isn't lost.
    const late = Promise.withResolvers<TrayServerJawab>()
    const answer = await this.precheck.check({
      path,
      shopId: this.tray.input.shopId,
      kind,
      qualityOk,
      earlierOperation,
      onLate: late.resolve,
      onOperation: (id) => {
        // An operation begun for an earlier photo mustn't be noted on the new one. For the same
        // photo the new id replaces the earlier operation, and the notes are written at once.
        if (!this.tray.isSame(page, version, path)) return
        runInAction(() => {
          page.operationId = id
          page.earlierOperation = undefined
        })
        void this.tray.writeNotes()
      },
    })
    if (answer.why !== 'still_checking') return answer
    // If the first answer took 10,000 ms, 24,000 remain; past 34,000 the wait is zero. Whichever
    // settles the promise first counts, the late answer or the timeout, and the timer is cancelled
    // afterwards.
    const rest = LONGEST_WAIT_MS - (this.phone.clock.now().getTime() - startedAt)
    const cancel = this.phone.clock.after(Math.max(0, rest), () => late.resolve(anjaan('timeout')))
    return late.promise.finally(cancel)
  }

  /** Nobody has to tap for what only the background has cut off. */
  private resetInterrupted() {
    if (this.isPaused || !this.tray.isOfThisSession) return
    runInAction(() => {
      for (const page of this.tray.pages) {
        // Only a transient reply is thrown away. A page that was interrupted but still got a real
        // verdict keeps it.
        const isCut = page.interrupted && page.serverReply && isTransient(page.serverReply)
        if (isCut && !this.tray.checking.has(page)) page.checkAgain()
      }
    })
  }

  private async shaOf(path: string): Promise<string | undefined> {
    // A file that can't be read or hashed gives undefined instead of an error, and callers must
    // allow for that.
    const photo = await this.phone.files.read(path).catch(() => undefined)
    return photo && sha256(photo).catch(() => undefined)
  }
}
