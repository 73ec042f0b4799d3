interface Line {
  readonly productId: string
  readonly quantity: number
}

/** How many bottles of each product stand on a sheet or a bill; two lines may be of the same one. */
export function bottlesByProduct(lines: readonly Line[]): ReadonlyMap<string, number> {
  const goods = new Map<string, number>()
  for (const { productId, quantity } of lines) {
    // What is only made with the entry has no id yet.
    if (productId && quantity > 0) goods.set(productId, quantity + (goods.get(productId) ?? 0))
  }
  return goods
}
