import { observableRef, reaction } from 'mobx'
import { DAY_MS } from '#core/time/businessDay.ts'
import type { Platform } from '#platform/Platform.ts'
import type { App } from '../App.ts'
import { AppConfig } from '../config/AppConfig.ts'
import type { LanguageTag } from '../config/languages.ts'
import { InApp } from '../InApp.ts'
import { JsonFields } from '../json/JsonFields.ts'
import { makeState } from '../makeState.ts'
import { ApiClient } from '../server/ApiClient.ts'
import { asObject } from '../server/ApiResponse.ts'
import { ServerTransport } from '../server/ServerTransport.ts'
import {
  type AppVersionConfig,
  appVersionJson,
  type Blocked,
  readAppVersionConfig,
  type VersionCheckResult,
} from './AppVersionConfig.ts'
import { type UpdateHaal, updateHaalFor, versionConfigFromDocument } from './updatePolicy.ts'
import { SemanticVersion } from './versions.ts'

const CACHED = 'app_version_cached_config'
const SKIPPED = 'app_version_skipped_soft_'
const CHECK_EVERY_MS = 21_600_000

const RESULTS: Readonly<Record<UpdateHaal, VersionCheckResult>> = {
  none: 'upToDate',
  soft: 'softUpdateAvailable',
  force: 'forceUpdateRequired',
  maintenance: 'maintenanceMode',
}

/** Whether this version may run. The signed document decides; without one, what the server says to everybody. */
export class AppVersionService extends InApp {
  /** Why the app must wait. Gone again as soon as the server says something better. */
  blocked: Blocked | undefined = undefined
  language: () => LanguageTag = () => 'en'
  /** Shows the offer of a newer version; `skip` keeps it away for a day. */
  softUpdatePresenter: (config: AppVersionConfig, skip: () => void) => void = () => {}
  #config: AppVersionConfig | undefined
  /** The answer to the last check came with a minimum that this version doesn't reach. */
  #isRefused = false
  readonly #phone: Pick<Platform, 'clock' | 'device' | 'preferences'>
  readonly #api = this.app.get(ApiClient)
  readonly #document = this.app.get(AppConfig)

  constructor(app: App) {
    super(app)
    this.#phone = app.platform
    this.#config = this.readCached()
    makeState(this, { blocked: observableRef, language: false, softUpdatePresenter: false })
    app.get(ServerTransport).onVersionHeaders(this.onVersionHeaders)
    reaction(() => [this.#document.document, this.#document.isAnswered], this.applyDocument)
  }

  /** Never fails: a server that doesn't answer keeps nobody from his work. */
  async check(): Promise<VersionCheckResult> {
    this.#isRefused = false
    const result = this.fromDocument() ?? (await this.fromServer())
    this.show(result)
    return result
  }

  startPeriodicCheck(): () => void {
    return this.#phone.clock.every(CHECK_EVERY_MS, () => void this.check())
  }

  applyDocument() {
    const result = this.fromDocument()
    if (result) this.show(result)
    // What blocked the app may have gone with the document.
    else if (this.blocked) void this.check()
  }

  /** The banner does this while there is a document. */
  showSoftUpdateIfNeeded() {
    const config = this.#config
    if (this.#document.document || !config) return
    const { clock, preferences } = this.#phone
    const key = SKIPPED + config.latestVersion
    const skippedAt = Date.parse(preferences.getString(key, ''))
    if (clock.now().getTime() - skippedAt < DAY_MS) return
    this.softUpdatePresenter(config, () => preferences.setString(key, clock.now().toISOString()))
  }

  onVersionHeaders(minimum: string, latest = minimum) {
    if (this.#document.document || !this.isBelow(minimum)) return
    this.#isRefused = true
    this.#config = {
      minVersion: minimum,
      latestVersion: latest,
      forceUpdate: true,
      updateAvailable: true,
      maintenanceMode: false,
      storeUrl: this.#config?.storeUrl ?? '',
    }
    this.show('forceUpdateRequired')
  }

  private show(result: VersionCheckResult) {
    if (result === 'checkFailed') return
    const isMaintenance = result === 'maintenanceMode'
    this.blocked =
      isMaintenance || result === 'forceUpdateRequired' ? { isMaintenance, config: this.#config } : undefined
  }

  private fromDocument(): VersionCheckResult | undefined {
    if (!this.#document.document) return undefined
    this.#config = versionConfigFromDocument(this.#document, this.language())
    const state = updateHaalFor(this.#document, this.#phone.device.appVersion || '0.0.0')
    // Yesterday's maintenance is over, and without a network nobody would hear of it.
    return RESULTS[state === 'maintenance' && !this.#document.isAnswered ? 'none' : state]
  }

  private async fromServer(): Promise<VersionCheckResult> {
    const answer = await this.#api.get('/api/app/version-check', {
      query: { platform: 'android', current_version: this.#phone.device.appVersion || '0.0.0' },
      token: 'none',
      tenant: 'none',
      read: (data) => readAppVersionConfig(new JsonFields(asObject(data) ?? {})),
    })
    // a document may have come meanwhile, and it knows better
    const fromDocument = this.fromDocument()
    if (fromDocument) return fromDocument
    if (!answer.success || !answer.data) return 'checkFailed'
    if (this.#isRefused) return 'forceUpdateRequired'
    this.#config = answer.data
    this.#phone.preferences.setString(CACHED, JSON.stringify(appVersionJson(answer.data)))
    return this.evaluate(answer.data)
  }

  private evaluate(config: AppVersionConfig): VersionCheckResult {
    if (config.maintenanceMode) return 'maintenanceMode'
    if (config.forceUpdate || this.isBelow(config.minVersion)) return 'forceUpdateRequired'
    return config.updateAvailable && this.isBelow(config.latestVersion) ? 'softUpdateAvailable' : 'upToDate'
  }

  private isBelow(version: string): boolean {
    return SemanticVersion.parse(this.#phone.device.appVersion).compareTo(SemanticVersion.parse(version)) < 0
  }

  private readCached(): AppVersionConfig | undefined {
    try {
      return readAppVersionConfig(new JsonFields(JSON.parse(this.#phone.preferences.getString(CACHED, ''))))
    } catch {
      return undefined
    }
  }
}
