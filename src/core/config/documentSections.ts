/*
 * Turns a parsed document into four Maps: features, settings, strings and rules. A shared inner
 * helper walks a section and hands its members to a reader for that section, which gives a usable
 * value or undefined. What is refused is left out of its Map and its path goes to the `ignored`
 * callback, so reading goes on past bad input. Settings get one more check as a pair once they
 * have been read one by one.
 */
import { isJsonObject, type JsonObject } from '../json/JsonFields.ts'
import { languageMapOf } from './languageMap.ts'
import type { LanguageMap } from './languages.ts'
import { type AppRule, builtInRule } from './rules.ts'
import { checkedSetting, isSettingKey, kSettingsByKey, type SettingKey, type SettingValue } from './settings.ts'

/** What a document says and may say. Its names come from outside, so each section is a Map. */
export interface DocumentSections {
  readonly features: ReadonlyMap<string, boolean>
  readonly settings: ReadonlyMap<SettingKey, SettingValue>
  readonly strings: ReadonlyMap<string, LanguageMap>
  readonly rules: ReadonlyMap<string, AppRule>
}

export const noSections: DocumentSections = {
  features: new Map(),
  settings: new Map(),
  strings: new Map(),
  rules: new Map(),
}

const KNOWN = new Set(
  (
    'contract config_version published_at ttl_seconds min_runtime app features settings strings rules screens ' +
    'navigation home_shortcuts theme banners web_screens flows sheets help tracking announcement feature_flags ' +
    'layers generated_at'
  ).split(' '),
)

/** A bad member costs only itself: `ignored` hears its path. */
export function readSections(document: JsonObject, ignored: (path: string) => void): DocumentSections {
  // Unknown top-level names are reported by their bare key, and reading goes on.
  for (const key of Object.keys(document)) if (!KNOWN.has(key)) ignored(key)

  function section<Key extends string, T>(
    name: string,
    read: (value: unknown, key: string) => T | undefined,
  ): Map<Key, T> {
    const members = new Map<Key, T>()
    const given = document[name]
    // Missing and null both mean an empty section, and neither is reported.
    if (given === undefined || given === null) return members
    if (!isJsonObject(given)) ignored(name)
    else {
      for (const [key, value] of Object.entries(given)) {
        const member = read(value, key)
        if (member === undefined) ignored(`${name}.${key}`)
        else members.set(key as Key, member)
      }
    }
    return members
  }

  const settings = section<SettingKey, SettingValue>('settings', (value, key) =>
    isSettingKey(key) ? checkedSetting(kSettingsByKey[key], value) : undefined,
  )
  // Each bound has passed its own range by now, but the two can still contradict each other: 2800
  // for the shortest and 2000 for the longest both lie within 1600 to 3000. Then both go, since
  // neither can be told to be the wrong one.
  const [shortest, longest] = [settings.get('image.long_side_min_px'), settings.get('image.long_side_max_px')]
  if (shortest !== undefined && longest !== undefined && longest < shortest) {
    settings.delete('image.long_side_min_px')
    settings.delete('image.long_side_max_px')
    ignored('settings.image.long_side_min_px>max')
  }
  return {
    features: section('features', (value, key) => readFeature(value, (name) => ignored(`features.${key}.${name}`))),
    settings,
    strings: section('strings', languageMapOf),
    rules: section('rules', (value, key) => readRule(key, value, (name) => ignored(`rules.${key}.carry.${name}`))),
  }
}

function readFeature(value: unknown, ignored: (name: string) => void): boolean | undefined {
  if (!isJsonObject(value)) return undefined
  // `since_build` is taken out here so that it isn't reported among the unknown names.
  const { on, kill, since_build, ...others } = value
  // A null `kill` counts as absent; any other value that isn't a boolean refuses the feature.
  if (typeof on !== 'boolean' || typeof (kill ?? false) !== 'boolean') return undefined
  Object.keys(others).forEach(ignored)
  return on && !kill
}

function readRule(key: string, value: unknown, ignored: (name: string) => void): AppRule | undefined {
  const builtIn = builtInRule(key)
  if (!builtIn || !isJsonObject(value)) return undefined
  const { show } = value
  const [when, carry, label] = [value.when ?? {}, value.carry ?? {}, value.label ?? undefined]
  if (typeof show !== 'boolean' || !isJsonObject(when) || !isJsonObject(carry)) return undefined
  // An unknown condition refuses the whole rule: dropping just that name would let the rule apply
  // more widely than was sent.
  if (!Object.keys(when).every((name) => Object.hasOwn(builtIn.when, name))) return undefined
  const reds = when.reds_in_a_row_gte
  if (reds !== undefined && !(Number.isInteger(reds) && (reds as number) >= 1 && (reds as number) <= 10)) {
    return undefined
  }
  const words = typeof label === 'string' ? label : languageMapOf(label)
  if (label !== undefined && words === undefined) return undefined
  // `ignored` returns nothing, which is falsy, so an unknown name is reported and filtered out in
  // one step.
  const carried = Object.entries(carry).filter(([name]) => Object.hasOwn(builtIn.carry, name) || ignored(name))
  return { key, show, when, ...(words && { label: words }), carry: Object.fromEntries(carried) }
}
