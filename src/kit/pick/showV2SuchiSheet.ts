/*
 * Wraps `pick` for rows that are plain text: `label`, `upNaam` and `keyOf` become each row's
 * title, second line and test id. The sheet's answer is then turned back into `anya` and `item`.
 */
import { pick } from './pick.tsx'

interface V2SuchiSheet<T> {
  readonly title: string
  readonly items: readonly T[]
  readonly filter: (items: readonly T[], query: string) => readonly T[]
  readonly label: (item: T) => string
  readonly upNaam?: (item: T) => string | undefined
  readonly keyOf: (item: T) => string
  readonly isSelected: (item: T) => boolean
  readonly anya?: string | undefined
}

const testIds = { search: 'v2-suchi-khoj', list: 'v2-suchi-list', empty: 'v2-suchi-khaali', other: 'v2-zila-anya' }

/** `anya`: none of the list, the user wants to say it himself. */
export async function showV2SuchiSheet<T>({ label, upNaam, anya, ...list }: V2SuchiSheet<T>) {
  const row = (item: T) => ({ title: label(item), sub: upNaam?.(item), testId: list.keyOf(item) })
  const picked = await pick({ ...list, row, other: anya, testIds })
  // undefined, for a closed sheet, passes through as it is. A chosen row carries no `other`, so
  // `anya` becomes false.
  return picked && { anya: picked.other ?? false, item: picked.item }
}
