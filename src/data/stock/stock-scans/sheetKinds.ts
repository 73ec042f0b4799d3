/** One sheet of a stock register: the shops keep one for beer, and one for each size of the other bottles. */
export interface SheetKind {
  readonly key: string
  readonly category: 'beer' | 'non_beer'
  readonly size?: string
}

const ofSize = (key: string): SheetKind => ({ key, category: 'non_beer', size: `${key}ml` })

/** In this order they are shown, stored and sent. */
export const SHEET_KINDS: readonly SheetKind[] = [
  { key: 'beer', category: 'beer' },
  ofSize('90'),
  ofSize('180'),
  ofSize('375'),
  ofSize('750'),
]

export const sheetKind = (key: string): SheetKind => SHEET_KINDS.find((kind) => kind.key === key) ?? ofSize('180')
