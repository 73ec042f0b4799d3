import type { TextsOf } from '#l10n/texts.ts'
import type { sizeRangeTexts } from './texts/index.ts'

/** "90ml (Nip)", "330ml & Below": the label of a range as the reader knows it. Only the label itself is compared or kept. */
export function rangeName(t: TextsOf<typeof sizeRangeTexts>, label: string): string {
  if (label === 'Keg/Bulk') return t.bulk
  const [, below, size, word] = /^(\S+) & Below$|^(\S+) \((Nip|Quarter|Half|Full|Large)\)$/.exec(label) ?? []
  if (below) return t.andBelow(below)
  return word ? `${size} (${t[word as 'Nip']})` : label
}
