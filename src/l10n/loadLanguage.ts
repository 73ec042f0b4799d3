import type { Language } from '#core/config/languages.ts'
import { LanguageTexts } from './LanguageTexts.ts'

const files: Record<Language, () => Promise<{ default: Record<string, object> }>> = {
  en: () => import('./languages/en.ts'),
  hi: () => import('./languages/hi.ts'),
  hinglish: () => import('./languages/hinglish.ts'),
  te: () => import('./languages/te.ts'),
  kn: () => import('./languages/kn.ts'),
}
const loaded = new Map<Language, LanguageTexts>()

/** Fails when the language isn't on this phone and can't be fetched. */
export async function loadLanguage(language: Language): Promise<LanguageTexts> {
  const texts = loaded.get(language) ?? new LanguageTexts(language, (await files[language]()).default)
  loaded.set(language, texts)
  return texts
}

export const loadedLanguage = (language: Language) => loaded.get(language)
