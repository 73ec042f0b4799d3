/** Two names that read the same by it are one brand: neither the size behind it nor capitals tell brands apart. */
export const normalizeBrandName = (name: string): string =>
  name
    .trim()
    .toLowerCase()
    .replace(/\s*-?\s*\d+\s*ml\s*$/, '')
    .replace(/\s+/g, ' ')
    .trim()
