import type { V2Rajya } from './V2RajyaSuchi.ts'

/** Letters with a dot below count as those without: "ज़" is found by "ज". */
const searchKey = (text: string) =>
  text
    .normalize('NFD')
    .toLowerCase()
    .replace(/[^a-z0-9\u0900-\u097f]|\u093c/g, '')

/** First what begins with the query, then what contains it, each in the order of the list. */
function search<T>(places: readonly T[], query: string, namesOf: (place: T) => string[], code?: (place: T) => string) {
  const wanted = searchKey(query)
  if (!wanted) return places
  const ranks = places.map((place) => {
    const keys = namesOf(place).map(searchKey)
    if (keys.some((key) => key.startsWith(wanted)) || code?.(place).toLowerCase() === wanted) return 1
    return keys.some((key) => key.includes(wanted)) ? 2 : 0
  })
  return [1, 2].flatMap((rank) => places.filter((_place, index) => ranks[index] === rank))
}

export const v2RajyaKhojo = (states: readonly V2Rajya[], query: string): readonly V2Rajya[] =>
  search(
    states,
    query,
    ({ en, hi }) => [en, hi],
    ({ code }) => code,
  )

export const v2ZilaKhojo = (zile: readonly string[], query: string): readonly string[] =>
  search(zile, query, (name) => [name])
