import { isFound } from '#core/text/isFound.ts'

/** What a language calls India's states, by their codes, and districts, by their English names. */
export interface PlaceNames {
  readonly rajya?: Readonly<Record<string, string>>
  readonly zile?: Readonly<Record<string, string>>
}

const FILES: Readonly<Record<string, () => Promise<{ default: string }>>> = {
  hi: () => import('#assets/data/places/hi.json?raw'),
  kn: () => import('#assets/data/places/kn.json?raw'),
  te: () => import('#assets/data/places/te.json?raw'),
}

/** Nothing for a language that writes them as the list does, or when they can't be fetched. */
export async function placeNames(language: string): Promise<PlaceNames> {
  const file = await FILES[language]?.().catch(() => undefined)
  return file ? JSON.parse(file.default) : {}
}

/** Finds places by the names that the reader sees, and those that he types in Latin letters by the list's own `search`. */
export const searchNamed =
  <T>(nameOf: (place: T) => string, search: (places: readonly T[], query: string) => readonly T[]) =>
  (places: readonly T[], query: string): readonly T[] =>
    /\p{L}/u.test(query) && !/[a-z]/i.test(query)
      ? places.filter((place) => isFound(query, nameOf(place)))
      : search(places, query)
