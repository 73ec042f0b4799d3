const known = new Map<string, Intl.DateTimeFormat>()

/** Making one takes longer than using it a thousand times, and a calendar asks for a hundred names. */
export function dateFormat(locale: string, asked: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  // Cut short, Hindi, Kannada and Telugu months are other words: "2 जन॰" is two people, not the second of January.
  const isOtherWord = asked.month === 'short' && /^(hi|kn|te)(?!-Latn)/.test(locale)
  const parts: typeof asked = isOtherWord ? { ...asked, month: 'long' } : asked
  const key = locale + JSON.stringify(parts)
  const format = known.get(key) ?? new Intl.DateTimeFormat(locale, parts)
  known.set(key, format)
  return format
}
