/*
 * Turns the pages of a ready tray into the list that is to be sent, each with its path, caption,
 * message id and extra data. collect() lets one run through at a time, and collectOnce() works on
 * a copy of the page list while extraOf() reads and hashes files where a judgement must match the
 * photo. The result is all or nothing: one unfit page, or a change made meanwhile, gives
 * undefined.
 */
import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { sha256 } from '#core/ids/sha256.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { reviewMetadata } from '#data/papers/precheck/paperReviewDelivery.ts'
import type { TrayPanna } from '#data/papers/precheck/TrayPanna.ts'
import type { Panna } from './Panna.ts'
import type { TrayState } from './TrayState.ts'

/** The way out: each page with what its message must say of it. */
export class TraySending extends InApp {
  private readonly tray: TrayState
  private readonly config = this.app.get(AppConfig)
  private readonly files = this.app.platform.files
  private readonly log = this.app.get(RingLog)
  private isRunning = false

  constructor(app: App, tray: TrayState) {
    super(app)
    this.tray = tray
  }

  /** undefined: a page isn't ready, or no longer what was checked. Then the tray says which. */
  async collect(): Promise<readonly TrayPanna[] | undefined> {
    if (this.isRunning || !this.tray.isReady) return undefined
    this.isRunning = true
    try {
      return await this.collectOnce()
    } finally {
      this.isRunning = false
    }
  }

  private async collectOnce(): Promise<readonly TrayPanna[] | undefined> {
    const { tray } = this
    const pages = [...tray.pages]
    // The same page object can get another photo, so comparing objects alone would miss a
    // replacement.
    const versions = pages.map(({ version }) => version)
    const sent: TrayPanna[] = []
    for (const page of pages) {
      const extra = await this.extraOf(page)
      // An empty object is a good answer and passes; only undefined stops the sending and marks
      // the page for a new check.
      if (!extra) {
        runInAction(() => tray.sourceChanged(page))
        return undefined
      }
      // Only the first message carries the caption: of three pages, the second and third get an
      // empty one.
      const caption = sent.length === 0 ? tray.caption.trim() : ''
      sent.push({ path: page.path, caption, extra, clientMsgId: page.clientMsgId })
    }
    // The user went on working while the photos were read.
    const isUnchanged =
      tray.pages.length === pages.length &&
      pages.every((page, index) => page === tray.pages[index] && page.version === versions[index])
    // The reads above gave time for a new capture or another sign-in, so readiness and session are
    // tested again.
    if (!isUnchanged || !tray.isReady || !tray.isOfThisSession) return undefined
    this.log.add('tray_send', {
      photos: pages.map(({ photo }) => photo),
      override: sent.map(({ extra }) => Object.keys(extra).length > 0),
      set_aside_kept: tray.setAside.length,
      shop_id: tray.input.shopId,
    })
    // Still noted, it would bring the tray back each time the group is opened.
    void tray.dropSetAside()
    return sent
  }

  /** undefined: the photo isn't the one that was judged. */
  private async extraOf(page: Panna): Promise<JsonObject | undefined> {
    const { goesToReview, held } = this.tray.stateOf(page)
    const { normalPhoto, serverReply, path } = page
    if (normalPhoto) {
      // The choice holds for one file only: the path must match, and then the hash of its bytes.
      const isMeant = this.tray.isNormalPhotoPossible && normalPhoto.path === path
      const isSame = isMeant && (await this.shaOf(path)) === normalPhoto.sha256
      return isSame ? { chat_intent: 'normal_photo' } : undefined
    }
    if (goesToReview) {
      const sha = await this.shaOf(path)
      // An unreadable photo or a reply without reviewDelivery ends as undefined, so the page isn't
      // sent.
      return sha && serverReply?.reviewDelivery ? reviewMetadata(serverReply.reviewDelivery, path, sha) : undefined
    }
    // A consent counts only while the page is still held; otherwise it goes without extra data.
    return held && page.sendAnyway ? this.config.reviewAction('review.submit_anyway').carry : {}
  }

  private async shaOf(path: string): Promise<string | undefined> {
    // A failed read or hash becomes undefined instead of an error, and the callers treat it as no
    // match.
    const photo = await this.files.read(path).catch(() => undefined)
    return photo && sha256(photo).catch(() => undefined)
  }
}
