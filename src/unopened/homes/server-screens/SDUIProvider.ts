import { observableRef, reaction, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { RunOnceMore } from '#core/async/RunOnceMore.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { asWhole } from '#core/json/convert.ts'
import { makeState } from '#core/makeState.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { AppConfigResponse, NavItem, SDUICondition, SDUIWidget } from './ScreenDocument.ts'
import { SDUIService } from './SDUIService.ts'

const LOWEST = 'salesman'

/** The screens that the server describes, and who sees what of them. Nothing loads before a screen asks. */
export class SDUIProvider extends InApp {
  loading = false
  role = LOWEST
  private held: { readonly generation: number; readonly config: AppConfigResponse } | undefined = undefined
  readonly #service = this.app.get(SDUIService)
  readonly #appConfig = this.app.get(AppConfig)
  readonly #session = this.app.session
  readonly #build: number | undefined
  readonly #reading = new RunOnceMore(() => this.#read())
  /** What the next reading is for; a mere change of the configuration is none of them. */
  #wish: 'load' | 'refresh' | undefined
  /** The configuration of which `config` was read: reading may fetch it, which changes it. */
  #seen: unknown

  constructor(app: App) {
    super(app)
    this.#build = asWhole(app.platform.device.appBuild)
    const auth = app.get(AuthProvider)
    this.role = idOf(auth.user?.role)
    makeState<this, 'held'>(this, { held: observableRef, evaluate: false, isVisible: false })
    reaction(() => auth.user?.role, this.setRole)
    reaction(() => this.#appConfig.document, this._appConfigBadla)
    app.session.onChange(this.reset)
  }

  /** Nobody sees that of the last person, not even for a moment. */
  get config(): AppConfigResponse | undefined {
    return this.held?.generation === this.#session.generation ? this.held.config : undefined
  }

  get bottomNav(): readonly NavItem[] {
    return this.config?.navigation.bottomNav ?? []
  }

  screen(id: string): SDUIWidget | undefined {
    return this.config?.screens.get(id)
  }

  sheet(id: string): SDUIWidget | undefined {
    return this.config?.sheets.get(id)
  }

  /** Whoever has opened a page without a network finds it once there is one. */
  async ensureLoaded(): Promise<void> {
    if (!this.loading && (!this.config || this.#service.isOld)) await this.load()
  }

  load(forceRefresh = false): Promise<void> {
    this.#wish = forceRefresh || this.#wish === 'refresh' ? 'refresh' : 'load'
    return this.#reading.ask()
  }

  /** As the server or the session writes it. Whoever has looked at no screen yet has nothing to load anew. */
  setRole(role: string | undefined) {
    const id = idOf(role)
    if (id === this.role) return
    this.role = id
    if (this.config) void this.load(true)
  }

  evaluate = (condition: SDUICondition | undefined): boolean => {
    if (!condition) return true
    const { roles, notRoles, feature, minBuild } = condition
    if (roles.length > 0 && !roles.includes(this.role)) return false
    if (notRoles.includes(this.role)) return false
    if (feature !== undefined && !this.config?.featureFlags.get(feature)) return false
    return minBuild === undefined || (this.#build !== undefined && this.#build >= minBuild)
  }

  isVisible = ({ conditions }: { readonly conditions?: SDUICondition | undefined }): boolean =>
    this.evaluate(conditions)

  /** The app's configuration is another one. */
  _appConfigBadla() {
    if (this.config) void this.#reading.ask()
  }

  reset() {
    this.held = undefined
    this.loading = false
    this.#seen = undefined
  }

  async #read(): Promise<void> {
    const wish = this.#wish
    this.#wish = undefined
    if (!wish && this.#seen === this.#appConfig.document) return
    const isCurrent = this.#session.sameAsNow()
    runInAction(() => {
      this.loading = true
    })
    const config = await this.#service.getConfig(wish === 'refresh')
    if (!isCurrent()) return
    this.#seen = this.#appConfig.document
    runInAction(() => {
      this.held = { generation: this.#session.generation, config }
      this.loading = false
    })
  }
}

const idOf = (role: string | undefined): string => role?.trim().toLowerCase() || LOWEST
