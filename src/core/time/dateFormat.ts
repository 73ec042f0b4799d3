const known = new Map<string, Intl.DateTimeFormat>()

/** Making one takes longer than using it a thousand times, and a calendar asks for a hundred names. */
export function dateFormat(locale: string, parts: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  const key = locale + JSON.stringify(parts)
  const format = known.get(key) ?? new Intl.DateTimeFormat(locale, parts)
  known.set(key, format)
  return format
}
