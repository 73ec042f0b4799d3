/*
 * Connects the server's configuration and the version check with the language, the router and the
 * screen that covers the app. The constructor hands each service what it needs, sets up two
 * reactions and then starts the regular checks; check() does the first round at the start.
 * Whatever the services find out reaches the user through view(), whose result goes to
 * BlockingScreen.
 */
import { reaction, runInAction, when } from 'mobx'
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { AppConfigService } from '#core/config/AppConfigService.ts'
import { languageTags } from '#core/config/languages.ts'
import { InApp } from '#core/InApp.ts'
import type { VersionCheckResult } from '#core/update/AppVersionConfig.ts'
import { AppVersionService } from '#core/update/AppVersionService.ts'
import { UpdateGate } from '#features/update/UpdateGate.ts'
import { WebScreens } from '#features/web/WebScreens.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import { BlockingScreen } from './BlockingScreen.ts'
import { Router } from './Router.ts'

const ASK_AGAIN_MS = 60_000

// Hardly anybody ever sees them.
const ForceUpdateScreen = definePiece(async () => ({
  default: (await import('./ForceUpdateScreen.tsx')).ForceUpdateScreen,
}))
const UpdateGateDialog = definePiece(async () => ({
  default: (await import('#features/update/UpdateGateDialog.tsx')).UpdateGateDialog,
}))

/** Brings together what the server tunes and the parts of the app that follow it. */
export class Configuration extends InApp {
  private readonly config = this.app.get(AppConfig)
  private readonly service = this.app.get(AppConfigService)
  private readonly versions = this.app.get(AppVersionService)
  private readonly gate = this.app.get(UpdateGate)
  private readonly clock: Clock

  constructor(app: App) {
    super(app)
    const { clock, haptics } = app.platform
    const bhasha = app.get(Bhasha)
    this.clock = clock

    // Handed over as a function, so that each call gives the language of that moment and not the
    // one at the start.
    const language = () => languageTags[bhasha.language]
    this.service.language = language
    this.versions.language = language
    // The dialog is loaded when it is first wanted, which keeps it out of the start.
    this.versions.softUpdatePresenter = async (policy, skip) => {
      const { showSoftUpdateDialog } = await import('#features/update/showSoftUpdateDialog.tsx')
      showSoftUpdateDialog(policy, skip, haptics)
    }
    runInAction(() => {
      bhasha.serverText = this.config.string
    })
    const webScreens = app.get(WebScreens)
    app.get(Router).hasWebScreen = (path) => Boolean(webScreens.find(path))
    const { show } = app.get(BlockingScreen)
    // Neither reaction runs at once, both wait for a change. So they stand before the checks below
    // are started, whose results they have to notice.
    reaction(() => this.view(), show)
    // As a boolean it stays true when one reason to block replaces the other, and the timer runs
    // on undisturbed.
    reaction(() => Boolean(this.versions.blocked || this.gate.needed), this.askWhileBlocked)
    this.service.follow()
    this.versions.startPeriodicCheck()
  }

  /** At the start. What the phone has stored decides at once; only without it the server's answer is awaited. */
  async check(): Promise<VersionCheckResult> {
    await this.service.loadFromDisk()
    if (!this.config.document) await this.service.fetch('launch')
    // once: now, or when the server closes its configuration
    void when(() => !this.config.document, this.gate.check)
    return this.versions.check()
  }

  /**
   * A blocked version goes before the gate when both apply. With neither, the result is falsy and
   * the cover goes away.
   */
  private view() {
    const { blocked } = this.versions
    if (blocked) return <ForceUpdateScreen {...blocked} />
    return this.gate.needed && <UpdateGateDialog {...this.gate.needed} />
  }

  /** Nobody should have to guess when the work on the server is over. */
  private readonly askWhileBlocked = (isBlocked: boolean) => {
    // The earlier timer ends first, so that two never run side by side.
    this.stopAsking()
    if (!isBlocked) return
    this.stopAsking = this.clock.every(ASK_AGAIN_MS, async () => {
      await this.service.fetch('pull')
      await this.versions.check()
      if (this.gate.needed) await this.gate.check()
    })
  }
  /**
   * Does nothing until the first timer is set, as askWhileBlocked calls it before there is one.
   */
  private stopAsking = () => {}
}
