/*
 * Takes one photo through hashing, announcement, upload of its bytes and commit, then asks for the
 * status until the result is recorded or the tick limit is passed. start lets one run of upload go
 * at a time, and its outcomes reach haalat through setHaalat, which changes nothing once the
 * object is disposed or the session has changed. #try holds the keys and the flag that make a
 * repeat the same work. After a failure that isLost accepts, networkChanged or the end of the run
 * leads through goOn and abhiBhejen back to start.
 */
import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { endAll } from '#core/async/endAll.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { textOnly } from '#core/json/convert.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { ConnectivityHelper, type ConnectivityStatus } from '#core/server/ConnectivityHelper.ts'
import { EvidenceHttpApi } from '#data/papers/evidence/EvidenceHttpApi.ts'
import type { EvidenceErr, EvidenceError, ServerEnvelope } from '#data/papers/evidence/EvidenceResult.ts'
import type { CommitResult } from '#data/papers/evidence/evidenceRecords.ts'
import type { Platform } from '#platform/Platform.ts'
import { chalRaha, haalatFor, type ParchaHaalat } from './ParchaHaalat.ts'

const MIME = 'image/jpeg'
const TRIES = 3
/**
 * Multiplied by the number of the try, so the waits in bring are 2000, 4000 and 6000 ms.
 */
const PAUSE_MS = 2000
const STATUS_MS = 15_000
/**
 * At 15 seconds a tick this is about five minutes of asking. The count is never set back, so it
 * holds for the life of the object.
 */
const MOST_TICKS = 20
/**
 * The code matters: isLost accepts it, and only such a failure is taken up again by goOn.
 */
const LOST: EvidenceError = { code: 'offline', severity: 'warn', details: {} }

interface ParchaPhoto {
  readonly shopId: string
  readonly groupId: string | null
  /** Or its path among the phone's files, where it stays. */
  readonly photo: Blob | string
}

/** What is sent again after a lost line is the same work: the server knows it by its keys. */
const newTry = () => ({ announceKey: crypto.randomUUID(), sealKey: crypto.randomUUID(), isBrought: false })

/**
 * Brings the photo of one slip into the server's sealed store, once, and follows it until it is recorded. After a lost
 * line it goes on as soon as the phone is online again, as long as this object lives.
 */
export class ParchaUpload {
  haalat: ParchaHaalat = chalRaha(0)
  /** Of the server's last answer. */
  envelope: ServerEnvelope | undefined = undefined
  evidenceRef = ''
  lastResult: CommitResult | undefined = undefined
  /** The chat's message that carries the slip already. */
  pointerMessageId: string | undefined = undefined
  statusTicks = 0
  /**
   * Cancels the repeating timer. It is undefined while none runs, which lets applyEvidenceResult
   * start one at most.
   */
  #statusTimer: (() => void) | undefined
  #try = newTry()
  #isRunning = false
  /** While a try was still running. */
  #cameBack = false
  #isDisposed = false
  readonly #slip: ParchaPhoto
  /**
   * Taken once, at construction, so that a repeated announcement carries the same time as the
   * first.
   */
  readonly #capturedAt: Date
  readonly #api: EvidenceHttpApi
  readonly #phone: Platform
  readonly #isSameSession: () => boolean
  readonly #end: () => void

  constructor(app: App, slip: ParchaPhoto) {
    this.#slip = slip
    this.#api = app.get(EvidenceHttpApi)
    this.#phone = app.platform
    this.#capturedAt = app.platform.clock.now()
    this.#isSameSession = app.session.sameAsNow()
    makeState(this, { envelope: observableRef, lastResult: observableRef, haalat: observableRef })
    const network = app.get(ConnectivityHelper)
    network.addListener(this.networkChanged)
    this.#end = endAll([() => network.removeListener(this.networkChanged), app.session.onChange(this.dispose)])
  }

  /** Ends when the server has sealed it, or this try is over. */
  async start(): Promise<void> {
    // No await stands between this check and the next line, so two calls can't both get through.
    if (this.#isRunning || this.#isOver) return
    this.#isRunning = true
    this.#cameBack = false
    try {
      await this.upload()
    } catch (error) {
      AppLogger.error('parcha upload gira: ', error)
      this.fail(LOST)
    }
    // Must come before goOn, because abhiBhejen returns at once while a run is marked as going.
    this.#isRunning = false
    if (this.#cameBack) this.goOn()
  }

  /** Send now. */
  async abhiBhejen(): Promise<void> {
    if (this.haalat.kind !== 'kadam1Gira' || this.#isRunning) return
    // Leaves the failed kind before anything is awaited, so a second call finds nothing to resend.
    this.setHaalat(chalRaha(0))
    await this.start()
  }

  setHaalat(haalat: ParchaHaalat, envelope?: ServerEnvelope) {
    if (this.#isOver) return
    this.haalat = haalat
    if (envelope) this.envelope = envelope
  }

  /**
   * Serves both the commit and the later status answers. The timer starts with the first result
   * that isn't recorded, and a recorded one stops it.
   */
  applyEvidenceResult(result: CommitResult) {
    if (this.#isOver) return
    this.lastResult = result
    this.setHaalat(haalatFor({ result }))
    if (result.state === 'recorded') this.stopAsking()
    else this.#statusTimer ??= this.#phone.clock.every(STATUS_MS, () => void this.askStatus())
  }

  dispose() {
    this.#isDisposed = true
    this.stopAsking()
    this.#end()
  }

  get #isOver(): boolean {
    return this.#isDisposed || !this.#isSameSession()
  }

  private async upload(): Promise<void> {
    const { shopId, groupId, photo: given } = this.#slip
    const photo = typeof given === 'string' ? await this.#phone.files.read(given) : given
    if (!photo) throw new Error('The photo is gone')
    const page = { pageNo: 1, sha256: await sha256(photo), bytes: photo.size, mime: MIME }
    // Held for the whole run, since bring and refused may replace #try: isBrought has to be set on
    // the try whose key was announced.
    const current = this.#try
    const paper = { shopId, groupId, pages: [page], capturedAt: this.#capturedAt, key: current.announceKey }
    const announced = await this.#api.createEvidence(paper)
    if (this.#isOver) return
    if (!announced.ok) return this.refused(announced)
    const { evidenceId, uploads } = announced.value
    runInAction(() => {
      this.envelope = announced.envelope
      this.evidenceRef = evidenceId
    })
    const address = uploads[0]?.url
    // When only the commit was lost, the next run announces again with the same key but skips the
    // bytes. Without an address there is nothing to bring, and the run goes straight to the
    // commit.
    if (address && !current.isBrought) {
      if (!(await this.bring(address, photo))) return this.fail(LOST)
      current.isBrought = true
    }
    if (this.#isOver) return
    this.setHaalat(chalRaha(100))
    const sealed = await this.#api.commit(evidenceId, [page], { key: current.sealKey })
    if (!sealed.ok) return this.refused(sealed)
    runInAction(() => {
      this.envelope = sealed.envelope
    })
    this.applyEvidenceResult(sealed.value)
  }

  private async bring(address: string, photo: Blob): Promise<boolean> {
    for (let tried = 1; tried <= TRIES && !this.#isOver; tried++) {
      // No status counts as 0, which lies in neither range below and so leads to another try, as a
      // 500 does.
      const status = (await this.#api.uploadPage(address, photo, MIME)) ?? 0
      if (status >= 200 && status < 300) return true
      if (status >= 400 && status < 500) {
        // The address may have run out, and the same announcement would bring it again.
        this.#try = newTry()
        return false
      }
      // Shows 30, 60 and 90 after the failed tries; 100 is set only when the commit is about to be
      // sent.
      this.setHaalat(chalRaha(tried * 30))
      await this.#phone.clock.wait(tried * PAUSE_MS)
    }
    return false
  }

  private refused({ error, envelope }: EvidenceErr) {
    this.pointerMessageId = textOnly(error.details.pointer_message_id) ?? this.pointerMessageId
    // A lost answer keeps the keys, as the server may have done the work already. After a definite
    // refusal the next run needs new ones.
    if (!isLost(error)) this.#try = newTry()
    this.fail(error, envelope)
  }

  private fail(error: EvidenceError, envelope?: ServerEnvelope) {
    this.setHaalat(haalatFor({ error }), envelope)
  }

  private networkChanged(status: ConnectivityStatus) {
    if (status === 'none') return
    if (this.#isRunning) this.#cameBack = true
    else this.goOn()
  }

  private goOn() {
    if (this.haalat.kind === 'kadam1Gira' && isLost(this.haalat.error)) void this.abhiBhejen()
  }

  private async askStatus(): Promise<void> {
    this.statusTicks += 1
    if (this.statusTicks > MOST_TICKS) return this.stopAsking()
    // A failed question changes neither the state nor the timer, so the next tick asks again.
    const answer = await this.#api.getStatus(this.evidenceRef).catch(() => undefined)
    if (!answer?.ok || this.#isOver) return
    runInAction(() => {
      this.envelope = answer.envelope
    })
    this.applyEvidenceResult(answer.value)
  }

  private stopAsking() {
    this.#statusTimer?.()
    this.#statusTimer = undefined
  }
}

/** Nobody knows what has arrived. */
const isLost = ({ code }: EvidenceError): boolean => code === 'offline' || code === 'serverUnavailable'
