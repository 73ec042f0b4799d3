import { observableRef } from 'mobx'
import type { App } from '../App.ts'
import type { JsonObject } from '../json/JsonFields.ts'
import { LateLog } from '../logging/LateLog.ts'
import { makeState } from '../makeState.ts'
import { type DocumentSections, noSections, readSections } from './documentSections.ts'
import { type FeatureName, kFeatureDefaults } from './features.ts'
import type { LanguageMap } from './languages.ts'
import { type AppRule, builtInRule } from './rules.ts'
import { kSettingsByKey, type SettingKey, type SettingOf, type SettingValue } from './settings.ts'

const defaults = new Map<string, boolean>(Object.entries(kFeatureDefaults))

/**
 * What the server has tuned, asked by key: `app.get(AppConfig).feature('sale_tray')`. Without its document the built-in
 * tables answer. A view that asks draws itself anew when the document changes.
 */
export class AppConfig {
  /** The whole accepted document. Its other sections are read by those whom they concern. */
  document: JsonObject | undefined = undefined
  /** Until the server has answered once, the built-in tables may be wrong. */
  isSettled = false
  /** The document may lie here since yesterday: this says that the server has answered in this run. */
  isAnswered = false
  private sections: DocumentSections = noSections
  readonly #log: LateLog

  constructor(app: App) {
    this.#log = app.get(LateLog)
    makeState<this, 'sections'>(this, { document: observableRef, sections: observableRef })
  }

  feature(name: FeatureName): boolean {
    return this.sections.features.get(name) ?? defaults.get(name) ?? false
  }

  settingValue(key: SettingKey): SettingValue {
    return this.sections.settings.get(key) ?? kSettingsByKey[key]?.default ?? 0
  }

  settingInt(key: SettingOf<'integer'>): number {
    return this.settingValue(key) as number
  }

  settingDouble(key: SettingOf<'number' | 'integer'>): number {
    return this.settingValue(key) as number
  }

  settingBool(key: SettingOf<'boolean'>): boolean {
    return this.settingValue(key) === true
  }

  /** A rule that nobody knows is one that isn't shown. */
  reviewAction(key: string): AppRule {
    return this.sections.rules.get(key) ?? builtInRule(key) ?? { key, show: false, when: {}, carry: {} }
  }

  /** The document's own text, before the built-in one. `configText` knows both. */
  string(key: string): LanguageMap | undefined {
    return this.sections.strings.get(key)
  }

  get configVersion(): number {
    const version = this.document?.config_version
    return typeof version === 'number' ? version : 0
  }

  apply(document: JsonObject) {
    this.sections = readSections(document, this.ignored)
    this.document = document
    this.isSettled = true
  }

  /** The server has spoken, if only to say that it has no document. */
  settle() {
    this.isSettled = true
    this.isAnswered = true
  }

  clear() {
    this.sections = noSections
    this.document = undefined
    this.isSettled = false
    this.isAnswered = false
  }

  /** Said once per start: the same document comes many times a day. */
  ignored(path: string) {
    this.#log.write((log) => log.configIgnoredOnce(path, { path }))
  }
}
