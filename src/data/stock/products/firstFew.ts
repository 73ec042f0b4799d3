const MOST_NAMED = 8

/** For whoever has to compare it with what he remembers: nobody reads a hundred. */
export function firstFew(goods: readonly string[]): string {
  const others = goods.length - MOST_NAMED
  return [...goods.slice(0, MOST_NAMED), ...(others > 0 ? [`… (+${others})`] : [])].join(', ')
}
