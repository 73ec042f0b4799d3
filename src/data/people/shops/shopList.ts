import type { DukaanGalti } from '#data/people/account/registrationRecords.ts'

export const MOST_NEW_SHOPS = 20

/** What is wrong with a typed number of new shops. */
export function checkShopCount(text: string): DukaanGalti | undefined {
  const typed = text.trim()
  const count = /^[+-]?\d+$/.test(typed) ? Number(typed) : 0
  if (count > MOST_NEW_SHOPS) return 'bahut'
  return count < 1 ? 'gintiGalat' : undefined
}

export const parseShopCount = (text: string): number | undefined => (checkShopCount(text) ? undefined : Number(text))

/** What is wrong with which of the names, by their place in the list. Of two equal names the later one is wrong. */
export function validateShopNames(names: readonly string[]): Map<number, DukaanGalti> {
  const seen = new Set<string>()
  const wrong = new Map<number, DukaanGalti>()
  names.forEach((typed, index) => {
    const name = typed.trim()
    // What a person counts as letters: some take two places in a text.
    const { length } = [...name]
    const key = name.toLowerCase()
    if (length === 0) wrong.set(index, 'khaali')
    else if (length === 1) wrong.set(index, 'chhota')
    else if (length > 60) wrong.set(index, 'lamba')
    else if (seen.has(key)) wrong.set(index, 'dohra')
    else seen.add(key)
  })
  return wrong
}
