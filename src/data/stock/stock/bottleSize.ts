/** In millilitres, however somebody has typed it: "750 ML" is "750", "1 Ltr" is "1000". Another size stays as it is. */
export function bottleSize(typed: string): string {
  const size = typed.trim()
  const litres = /^(\d+(?:\.\d+)?)\s*(?:l|ltr|litre|liter)\b/i.exec(size)?.[1]
  if (litres) return String(Math.round(Number(litres) * 1000))
  return /^(\d+)(?:\s*ml)?\b/i.exec(size)?.[1] ?? size
}

/** Whole numbers first, by size. */
export function inSizeOrder(a: string, b: string): number {
  const [first, second] = [a, b].map((size) => (isWhole(size) ? Number(size) : Number.POSITIVE_INFINITY))
  if (first !== second) return first! < second! ? -1 : 1
  return a < b ? -1 : a > b ? 1 : 0
}

export const isWhole = (size: string): boolean => /^\d+$/.test(size)
