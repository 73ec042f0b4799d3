import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import type { NormalPhotoSelection, Panna } from './Panna.ts'
import type { TrayState } from './TrayState.ts'

/** Pages that go as ordinary photos: by the user's wish, or because the server sees no page in them. */
export class NormalPhotos extends InApp {
  private readonly tray: TrayState
  private readonly files = this.app.platform.files
  private readonly session = this.app.session
  private readonly log = this.app.get(RingLog)

  constructor(app: App, tray: TrayState) {
    super(app)
    this.tray = tray
  }

  /** false: the photo can't be read. */
  async mark(page: Panna): Promise<boolean> {
    const { version, path } = page
    const selection = await this.select(path)
    if (!selection) return false
    if (!this.tray.isSame(page, version, path)) return true
    runInAction(() => {
      page.normalPhoto = selection
      page.sendAnyway = false
      page.serverChecking = false
      page.version += 1
      if (page === this.tray.current) this.tray.isInfoOpen = false
    })
    return true
  }

  /** It is a page after all, whatever the server may think. Its check has to begin anew. */
  unmark(page: Panna) {
    runInAction(() => {
      page.normalPhoto = undefined
      page.saleChecksChosen = true
      page.checkAgain()
    })
  }

  /** By itself only what the user has seen: he must know what he sends. */
  async tryAuto(page: Panna): Promise<void> {
    const { serverReply, version, path, checkedSourceSha } = page
    const isNoPage = serverReply?.verdict === 'kooda' || serverReply?.setAsideWhy !== undefined
    const mayGo = this.tray.isNormalPhotoPossible && isNoPage && page.phoneResult && (page.shown || page.shownSmall)
    const isHindered = page.normalPhoto || page.saleChecksChosen || page.serverChecking || page.binarised
    if (!mayGo || isHindered || !this.tray.pages.includes(page)) return
    const selection = await this.select(path)
    if (!selection || !this.tray.isSame(page, version, path)) return
    runInAction(() => {
      if (selection.sha256 !== checkedSourceSha) {
        this.tray.sourceChanged(page)
        page.checkedSourceSha = undefined
        page.offerNormalPhoto = false
        page.shown = false
        page.shownSmall = false
        page.version += 1
        return
      }
      page.normalPhoto = selection
      page.sendAnyway = false
      if (page === this.tray.current) this.tray.isInfoOpen = false
      this.log.add('tray_auto_normal_photo', { photo: page.photo })
    })
  }

  private async select(path: string): Promise<NormalPhotoSelection | undefined> {
    const photo = await this.files.read(path).catch(() => undefined)
    if (!photo?.size) return undefined
    return { path, sha256: await sha256(photo), sessionGeneration: this.session.generation }
  }
}
