import { isJsonObject } from '../json/JsonFields.ts'
import { type LanguageMap, languageTags } from './languages.ts'

const TAGS = new Set<string>([...Object.values(languageTags), 'hinglish'])

/** A text as the server sends it: English and Hindi must be there. Other tags, and empty texts, are left out. */
export function languageMapOf(value: unknown): LanguageMap | undefined {
  if (!isJsonObject(value)) return undefined
  const isText = ([tag, text]: [string, unknown]) => TAGS.has(tag) && typeof text === 'string' && text !== ''
  const map: LanguageMap = Object.fromEntries(Object.entries(value).filter(isText))
  return map.en && map.hi ? map : undefined
}
