import { isLanguage, type Language } from '#core/config/languages.ts'

const names: Readonly<Record<string, Language>> = {
  'hi-latn': 'hinglish',
  hindi: 'hi',
  हिंदी: 'hi',
  हिन्दी: 'hi',
  english: 'en',
  telugu: 'te',
  తెలుగు: 'te',
  kannada: 'kn',
  ಕನ್ನಡ: 'kn',
}

/** The language that a shop's record means by "hi_IN", "Telugu" or "ಕನ್ನಡ"; none for a language that the app lacks. */
export function normaliseLanguageName(name: string | undefined): Language | undefined {
  const text = (name ?? '').toLowerCase().replaceAll('_', '-')
  if (Object.hasOwn(names, text)) return names[text]
  if (text === 'hinglish') return text
  const code = text.split('-')[0]
  return isLanguage(code) && code !== 'hinglish' ? code : undefined
}
