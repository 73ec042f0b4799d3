/*
 * Turns the web_screens part of the server's configuration into a checked map from addresses in
 * the app to web pages. all reads every entry and reports the ones that fail to the configuration
 * as ignored; find then applies the feature switch and the build number. Whoever asks find again
 * thus sees later changes of the document.
 */
import { makeAutoObservable } from 'mobx'
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { languageMapOf } from '#core/config/languageMap.ts'
import type { LanguageMap } from '#core/config/languages.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import { isTrustedPage } from './isTrustedPage.ts'

export const capabilities = ['token', 'camera', 'upload', 'close', 'toast'] as const
export type Capability = (typeof capabilities)[number]

/** A page of the web that the app shows inside itself. */
export interface WebScreenSpec {
  readonly url: string
  readonly title: LanguageMap | undefined
  /** What the page may ask of the app. */
  readonly bridge: ReadonlySet<Capability>
  readonly minBuild: number | undefined
}

/**
 * Up to 120 characters after the first slash, and no two slashes in a row: /help/rates fits, /a//b
 * does not.
 */
const ROUTE = /^(?!.*\/\/)\/[A-Za-z0-9_\-/]{1,120}$/

/** The web pages that the server has declared, by their address in the app. */
export class WebScreens {
  readonly #config: AppConfig
  readonly #build: number

  constructor(app: App) {
    this.#config = app.get(AppConfig)
    // A build that is not all digits counts as 0, which hides the screens that ask for a higher
    // one.
    this.#build = /^\d+$/.test(app.platform.device.appBuild) ? Number(app.platform.device.appBuild) : 0
    makeAutoObservable(this, { find: false })
  }

  get all(): ReadonlyMap<string, WebScreenSpec> {
    const screens = new Map<string, WebScreenSpec>()
    const declared = this.#config.document?.web_screens
    for (const [route, value] of Object.entries(isJsonObject(declared) ? declared : {})) {
      const spec = ROUTE.test(route) ? readSpec(value) : undefined
      if (spec) screens.set(route, spec)
      else this.#config.ignored(`web_screens.${route}`)
    }
    return screens
  }

  find = (path: string): WebScreenSpec | undefined => {
    const spec = this.#config.feature('web_screens') ? this.all.get(path) : undefined
    return spec && this.#build >= (spec.minBuild ?? 0) ? spec : undefined
  }
}

function readSpec(value: unknown): WebScreenSpec | undefined {
  if (!isJsonObject(value)) return undefined
  const { url, title, min_build } = value
  // A null from the JSON counts as absent: no lowest build, and no grants.
  const [minBuild, granted] = [min_build ?? undefined, value.bridge ?? []]
  if (typeof url !== 'string' || !isTrustedPage(url) || !Array.isArray(granted)) return undefined
  if (minBuild !== undefined && !Number.isInteger(minBuild)) return undefined
  // Going through capabilities drops unknown names: ['toast', 'camera', 'root', 7] leaves camera
  // and toast.
  return {
    url,
    title: languageMapOf(title),
    bridge: new Set(capabilities.filter((capability) => granted.includes(capability))),
    minBuild: minBuild as number | undefined,
  }
}
