/*
 * Looks in the photo itself for the places of checked fields and puts them on the page as
 * `fieldBoxes`. `find` searches once for a `version` of the page, and keeps the result only if the
 * page is still the same afterwards.
 */
import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { PaperReader } from '#data/papers/paper/PaperReader.ts'
import { markKey } from './marks.ts'
import type { Panna } from './Panna.ts'
import type { TrayState } from './TrayState.ts'

/** Finds on the phone where a check's field stands, when the server hasn't said it. */
export class FieldMarks extends InApp {
  private readonly tray: TrayState
  private readonly files = this.app.platform.files
  private readonly reader = this.app.get(PaperReader)
  private readonly config = this.app.get(AppConfig)

  constructor(app: App, tray: TrayState) {
    super(app)
    this.tray = tray
  }

  async find(page: Panna): Promise<void> {
    const { version, path } = page
    if (page.boxesVersion === version || !this.isWanted(page)) return
    // Claimed before the first wait, so a second call for this version returns at once. A photo
    // that couldn't be read isn't tried again either.
    runInAction(() => {
      page.boxesVersion = version
    })
    const photo = await this.files.read(path).catch(() => undefined)
    const boxes = photo && (await this.reader.boxesOn(photo, await sha256(photo)))
    // The page may have got another photo during the waits, and these boxes would lie wrongly on
    // it.
    if (!boxes || !this.tray.isSame(page, version, path)) return
    runInAction(() => {
      page.fieldBoxes = boxes
    })
  }

  private isWanted({ serverReply: reply }: Panna): boolean {
    if (!reply) return false
    const hasGreen = this.config.feature('precheck_green_boxes') && reply.passedChecks.length > 0
    const hasLines = reply.verdict === 'laal' || (reply.verdict === 'hari' && reply.lineChecks.some(Boolean))
    if (!hasGreen && !hasLines) return false
    // Without green boxes, one marked line that lacks a region is enough to search.
    return hasGreen || reply.lineChecks.some((check, index) => markKey(check) && !reply.lineRegions[index])
  }
}
