import type { Language } from '#core/config/languages.ts'
import { LanguageTexts } from './LanguageTexts.ts'

type Files = Readonly<Record<Language, () => Promise<{ default: Readonly<Record<string, object>> }>>>

/** What stands on the screen before anybody is signed in comes alone: on a slow line the rest would hold it up. */
const wayIn: Files = {
  en: () => import('./languages/wayIn/en.ts'),
  hi: () => import('./languages/wayIn/hi.ts'),
  hinglish: () => import('./languages/wayIn/hinglish.ts'),
  te: () => import('./languages/wayIn/te.ts'),
  kn: () => import('./languages/wayIn/kn.ts'),
}
const work: Files = {
  en: () => import('./languages/work/en.ts'),
  hi: () => import('./languages/work/hi.ts'),
  hinglish: () => import('./languages/work/hinglish.ts'),
  te: () => import('./languages/work/te.ts'),
  kn: () => import('./languages/work/kn.ts'),
}
/** What only screens need that are opened from the home and the chats. */
const screens: Files = {
  en: () => import('./languages/screens/en.ts'),
  hi: () => import('./languages/screens/hi.ts'),
  hinglish: () => import('./languages/screens/hinglish.ts'),
  te: () => import('./languages/screens/te.ts'),
  kn: () => import('./languages/screens/kn.ts'),
}
const languages = new Map<Language, LanguageTexts>()

export async function loadWayIn(language: Language): Promise<LanguageTexts> {
  const { default: areas } = await wayIn[language]()
  const texts = languages.get(language) ?? new LanguageTexts(language)
  languages.set(language, texts)
  return texts.add(areas)
}

/** What the home and the chats say. */
export async function loadWork(language: Language): Promise<LanguageTexts> {
  const [texts, { default: areas }, { secondNames }] = await Promise.all([
    loadWayIn(language),
    work[language](),
    import('./secondNames.ts'),
  ])
  texts.add(areas)
  texts.secondNames = secondNames
  texts.hasWork = true
  return texts
}

/** All texts of a language. Fails when it isn't on this phone and can't be fetched. */
export async function loadLanguage(language: Language): Promise<LanguageTexts> {
  const [texts, { default: areas }] = await Promise.all([loadWork(language), screens[language]()])
  texts.add(areas)
  texts.isWhole = true
  return texts
}

export const loadedLanguage = (language: Language) => languages.get(language)
