/*
 * Turns the `app` part of the configuration document into an update decision, a version summary,
 * release notes and a store link. Each reader starts from `appOf`, which gives an empty object
 * when that part is missing, so an absent document asks for nothing. Nothing is kept between
 * calls: a changed document counts from the next call on.
 */
import type { AppConfig } from '../config/AppConfig.ts'
import { wordsOf } from '../config/languageMap.ts'
import type { LanguageTag } from '../config/languages.ts'
import { isJsonObject, type JsonObject } from '../json/JsonFields.ts'
import type { AppVersionConfig } from './AppVersionConfig.ts'
import { isOlderVersion } from './versions.ts'

export type UpdateHaal = 'none' | 'soft' | 'force' | 'maintenance'

const appOf = ({ document }: AppConfig): JsonObject => (isJsonObject(document?.app) ? document.app : {})

/**
 * A value that isn't text, such as the number 2, reads as '' and so counts as not named.
 */
const textOf = (app: JsonObject, key: string) => {
  const value = app[key]
  return typeof value === 'string' ? value.trim() : ''
}

/** The version that the document would like to see: each has a snooze of its own. */
export const recommendedVersionOf = (config: AppConfig): string =>
  textOf(appOf(config), 'recommended_version') || textOf(appOf(config), 'latest_version')

/** What the document asks of this version of the app. */
export function updateHaalFor(config: AppConfig, installed: string): UpdateHaal {
  const app = appOf(config)
  if (app.maintenance_mode === true) return 'maintenance'
  // Comes after maintenance, which holds for an unknown version too. Without this line '' would
  // compare as 0, and any minimum above that would force an update.
  if (!installed) return 'none'
  if (app.force_update === true || isOlderVersion(installed, textOf(app, 'min_required_version'))) return 'force'
  const isOffered = config.reviewAction('update.soft_banner').show
  // With 1.9 installed, a minimum of 1.8 and 1.10.0 recommended, the answer is 'soft', if the
  // banner may show.
  return isOffered && isOlderVersion(installed, recommendedVersionOf(config)) ? 'soft' : 'none'
}

export function versionConfigFromDocument(config: AppConfig, tag: LanguageTag): AppVersionConfig {
  const app = appOf(config)
  // No installed version is compared here: `updateAvailable` says only that the document names a
  // version.
  const recommended = recommendedVersionOf(config)
  return {
    minVersion: textOf(app, 'min_required_version') || '0.0.0',
    latestVersion: textOf(app, 'latest_version') || recommended,
    forceUpdate: app.force_update === true,
    updateAvailable: recommended !== '',
    maintenanceMode: app.maintenance_mode === true,
    maintenanceMessage: wordsOf(app.maintenance_message, tag) || undefined,
    storeUrl: updateUrlOf(config),
  }
}

export function releaseNotesFor(config: AppConfig, tag: LanguageTag): string | undefined {
  const { notes } = appOf(config)
  const text = isJsonObject(notes) ? wordsOf(notes, tag) : ''
  // A lone '…' counts as no notes.
  return text && text !== '…' ? text : undefined
}

export const updateUrlOf = (config: AppConfig): string => textOf(appOf(config), 'update_url')
