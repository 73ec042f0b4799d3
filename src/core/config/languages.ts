/** The app's languages, in the order in which they are offered. */
export const languages = ['en', 'hi', 'hinglish', 'te', 'kn'] as const
export type Language = (typeof languages)[number]

export const isLanguage = (text: unknown): text is Language => (languages as readonly unknown[]).includes(text)

/** What a picker calls each language, whatever the current one is. */
export const nativeNames: Record<Language, string> = {
  en: 'English',
  hi: 'हिंदी',
  hinglish: 'Hinglish',
  te: 'తెలుగు',
  kn: 'ಕನ್ನಡ',
}

/** How the server and the page's `lang` name a language. */
export type LanguageTag = 'en' | 'hi' | 'hi-Latn' | 'te' | 'kn'
export const languageTags: Record<Language, LanguageTag> = {
  en: 'en',
  hi: 'hi',
  hinglish: 'hi-Latn',
  te: 'te',
  kn: 'kn',
}

/** One text in several languages, as the server sends it; "hinglish" is a second name for "hi-Latn". */
export type LanguageMap = { readonly [tag in LanguageTag | 'hinglish']?: string }

/** The text in the wanted language, else in English; `fallback` fills each gap of `texts`. */
export function pickText(texts?: LanguageMap, tag: LanguageTag = 'en', fallback?: LanguageMap): string | undefined {
  const candidates = [tag, ...(tag === 'hi-Latn' ? (['hinglish'] as const) : []), 'en'] as const
  for (const candidate of candidates) {
    const text = texts?.[candidate] || fallback?.[candidate]
    if (text) return text
  }
  return undefined
}

export type TextValues = Readonly<Record<string, string | number>>

/** Puts the values into "{name}"; a name without a value stays as it is written. */
export const fillPlaceholders = (text: string, values: TextValues = {}): string =>
  text.replace(/\{([a-z_]+)\}/g, (written, name: string) =>
    Object.hasOwn(values, name) ? String(values[name]) : written,
  )
