import { isBeer } from '#data/stock/stock/isBeer.ts'

/** Under which size a bottle is added up: all beer together, "750 ML" as "750ml". "1 Ltr" stays: it isn't "1ml". */
export function sizeBucket(category: string, size: string): string {
  if (isBeer(category)) return 'Beer'
  const text = size.trim()
  const ml = /^(\d+)(?:\s*ml\b|$)/i.exec(text)?.[1]
  return ml ? `${ml}ml` : text || '—'
}
