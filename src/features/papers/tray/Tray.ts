/*
 * Builds the parts that work on one tray around a single shared TrayState, and ties them to the
 * network, the phone's lifecycle and the configuration. The constructor's order matters: the
 * worker needs the state and the normal photos, and the camera needs the worker. start()
 * subscribes first and then sets off the warm-up, the question about normal photos and the
 * opening, without waiting for them. Answers may come after the tray has been closed, so open()
 * and askForNormalPhotos() look at the state again before they go on.
 */
import { reaction, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { endAll } from '#core/async/endAll.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { AppConfigService } from '#core/config/AppConfigService.ts'
import { InApp } from '#core/InApp.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { ChatCapabilities } from '#data/chat/chat/ChatCapabilities.ts'
import { PaperReader } from '#data/papers/paper/PaperReader.ts'
import type { Platform } from '#platform/Platform.ts'
import { NormalPhotos } from './NormalPhotos.ts'
import { PagePictures } from './PagePictures.ts'
import { TrayCamera } from './TrayCamera.ts'
import type { TrayInput } from './TrayInput.ts'
import { TraySending } from './TraySending.ts'
import { TrayState } from './TrayState.ts'
import { TrayWorker } from './TrayWorker.ts'

/** One tray, from its opening to its end: its pages, and all who work on them. */
export class Tray extends InApp {
  readonly state: TrayState
  readonly normalPhotos: NormalPhotos
  readonly worker: TrayWorker
  readonly camera: TrayCamera
  readonly sending: TraySending
  readonly pictures: PagePictures
  private readonly phone: Pick<Platform, 'connectivity' | 'lifecycle' | 'device'>
  private readonly config = this.app.get(AppConfig)
  private readonly configService = this.app.get(AppConfigService)
  private readonly capabilities = this.app.get(ChatCapabilities)
  private readonly reader = this.app.get(PaperReader)
  private readonly log = this.app.get(RingLog)

  constructor(app: App, input: TrayInput) {
    super(app)
    this.state = new TrayState(app, input)
    this.normalPhotos = new NormalPhotos(app, this.state)
    this.worker = new TrayWorker(app, this.state, this.normalPhotos)
    this.camera = new TrayCamera(app, this.state, this.worker)
    this.sending = new TraySending(app, this.state)
    this.pictures = new PagePictures(app)
    this.phone = app.platform
  }

  /** The answer ends it. */
  start(): () => void {
    const { appVersion, appBuild } = this.phone.device
    this.log.add('tray_runtime', { release: `${appVersion}+${appBuild}` })
    const endings = [
      this.phone.connectivity.onChange((kind) => {
        if (kind === 'none') return
        // An earlier question may have gone unanswered without a network, so it is put again; once
        // normalPhotoCapable is set, it returns at once.
        void this.askForNormalPhotos()
        this.worker.reconnected()
      }),
      this.phone.lifecycle.onChange((state) => (state === 'front' ? this.worker.resume() : this.worker.pause())),
      reaction(
        () => [this.config.document, this.config.feature('sale_precheck')] as const,
        ([, isOn], [, wasOn]) => this.configChanged(isOn && !wasOn),
      ),
      () => this.worker.stop(),
      () => this.state.close(),
      () => this.pictures.end(),
    ]
    void this.reader.warmUp()
    void this.askForNormalPhotos()
    void this.open()
    return endAll(endings)
  }

  /** It has drawn, large or in the strip: from now on the user knows what it shows. */
  async photoShown(page: TrayState['pages'][number], path: string, as: 'shown' | 'shownSmall' = 'shown') {
    // A page stays the same object when its photo is replaced, so a late drawing of the old path
    // must not count for the new photo.
    if (page.path !== path || page[as]) return
    runInAction(() => {
      page[as] = true
    })
    await this.normalPhotos.tryAuto(page)
  }

  private async open(): Promise<void> {
    const { state } = this
    const { initialPaths = [] } = state.input
    if (!this.config.isSettled) {
      const setPending = (isPending: boolean) =>
        runInAction(() => {
          state.configPending = isPending
        })
      // While configPending is set, isReady is false and nothing can be sent. A failed fetch is
      // swallowed, and the tray goes on with the configuration it has.
      setPending(true)
      await this.configService.fetch('photo_review').catch(() => {})
      setPending(false)
      // Without this, the camera would open for a tray that left the screen during the fetch.
      if (state.isClosed) return
    }
    // Empty paths fall out, so a list of nothing but these opens the camera, just like a missing
    // list.
    const paths = initialPaths.filter(Boolean)
    if (paths.length === 0) return this.camera.addPages()
    await this.camera.import(paths)
  }

  /** A late answer still counts: pages that lie aside come back with it. Without the network there is none. */
  private async askForNormalPhotos(): Promise<void> {
    const { state } = this
    if (!state.input.normalPhotoMode || state.normalPhotoCapable) return
    const { normalPhoto } = await this.capabilities.ask()
    if (!normalPhoto || state.isClosed || !state.isOfThisSession) return
    state.allowNormalPhotos()
    // allowNormalPhotos() has already put the set-aside pages back among the pages, so they get
    // their turn here too.
    for (const page of state.pages) await this.normalPhotos.tryAuto(page)
  }

  private configChanged(isPrecheckNew: boolean) {
    runInAction(() => {
      for (const page of [...this.state.pages, ...this.state.setAside]) {
        // The limit may have risen: with two reds in a row, a new limit of 3 takes back a consent
        // given at 2.
        if (page.sendAnyway && !this.state.mayGoAnyway(page)) page.sendAnyway = false
        // The phone passed it and no server reply exists. Once the precheck is switched on,
        // clearing the phone's result makes it count as unchecked again.
        const isUnasked = page.phoneResult === 'theek' && !page.serverReply && !page.binarised
        if (isPrecheckNew && isUnasked) page.phoneResult = undefined
      }
    })
    void this.worker.start()
  }
}
