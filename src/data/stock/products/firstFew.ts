/** For whoever has to compare it with what he remembers: nobody reads a hundred. */
export function firstFew(goods: readonly string[], most = 8, between = ', '): string {
  const others = goods.length - most
  return [...goods.slice(0, most), ...(others > 0 ? [`… (+${others})`] : [])].join(between)
}
