/*
 * Builds the object that server-described screens read, straight from the raw document and not
 * from the checked sections. Scalars are forced to a plain type, whole sections are passed on when
 * they have the right outer shape, and two sources of flags are merged into one.
 */
import { isJsonObject, type JsonObject } from '../json/JsonFields.ts'
import { wordsOf } from './languageMap.ts'
import type { LanguageTag } from './languages.ts'

const OBJECTS = ['screens', 'navigation', 'theme', 'announcement', 'sheets', 'help', 'tracking']
const LISTS = ['home_shortcuts', 'banners']

const textOr = (value: unknown) => (typeof value === 'string' ? value : '')

/** What the screens that the server describes read of a document. */
export function sduiSectionsOf(document: JsonObject, tag: LanguageTag): JsonObject {
  const { app, published_at, config_version } = document
  const sections: Record<string, unknown> = {
    config_version: String(config_version),
    generated_at: textOr(published_at),
  }
  // Without an `app` object the key is left out; with one, its fields get '' or false where a
  // value is missing or of the wrong type.
  if (isJsonObject(app)) {
    sections.app = {
      latest_version: textOr(app.latest_version),
      min_required_version: textOr(app.min_required_version),
      update_url: textOr(app.update_url),
      force_update: app.force_update === true,
      maintenance_mode: app.maintenance_mode === true,
      maintenance_message: wordsOf(app.maintenance_message, tag),
    }
  }
  // Just the outer kind is checked here; what lies inside goes through as it came.
  for (const name of OBJECTS) if (isJsonObject(document[name])) sections[name] = document[name]
  for (const name of LISTS) if (Array.isArray(document[name])) sections[name] = document[name]
  sections.feature_flags = flagsOf(document)
  // a copy: whoever draws the screens may change what he gets
  return structuredClone(sections)
}

function flagsOf({ feature_flags, features }: JsonObject): JsonObject {
  const plain = Object.entries(isJsonObject(feature_flags) ? feature_flags : {}).map(([name, on]) => [
    name,
    on === true,
  ])
  const tuned = Object.entries(isJsonObject(features) ? features : {}).flatMap(([name, feature]) =>
    isJsonObject(feature) && typeof feature.on === 'boolean' ? [[name, feature.on && feature.kill !== true]] : [],
  )
  // Later entries win, so a name in `features` overrides the same name in `feature_flags`: true
  // there, but `on` and `kill` both true here, gives false.
  return Object.fromEntries([...plain, ...tuned])
}
