import { isJsonObject } from '../json/JsonFields.ts'
import { type LanguageMap, type LanguageTag, languageTags, pickText } from './languages.ts'

const TAGS = new Set<string>([...Object.values(languageTags), 'hinglish'])

/** A text as the server sends it: English and Hindi must be there. Other tags, and empty texts, are left out. */
export function languageMapOf(value: unknown): LanguageMap | undefined {
  if (!isJsonObject(value)) return undefined
  const isText = ([tag, text]: [string, unknown]) => TAGS.has(tag) && typeof text === 'string' && text !== ''
  const map: LanguageMap = Object.fromEntries(Object.entries(value).filter(isText))
  return map.en && map.hi ? map : undefined
}

/** A text, or one in several languages; '' when it is neither. */
export const wordsOf = (value: unknown, tag: LanguageTag): string =>
  typeof value === 'string' ? value : (pickText(languageMapOf(value), tag) ?? '')
