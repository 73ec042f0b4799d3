/** As searches compare it: few keyboards write the nukta of "ख़र्च", and "पाँच" is "पांच" to many. */
export const searchable = (...texts: readonly (string | undefined)[]): string =>
  texts
    .filter(Boolean)
    .join(' ')
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u093C\u200C\u200D]/g, '')
    .replaceAll('\u0901', '\u0902')

/** Each word may stand anywhere: "fort old" finds "Old Fort". */
export function searchFor(typed: string): (text: string) => boolean {
  const words = searchable(typed).split(/\s+/)
  return (text) => words.every((word) => text.includes(word))
}

/** Whether a search finds what these texts say, in small or in capital letters. Without words it finds everything. */
export const isFound = (search: string, ...texts: readonly (string | undefined)[]): boolean =>
  searchFor(search)(searchable(...texts))
