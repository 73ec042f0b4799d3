interface Goods {
  readonly stock: ReadonlyMap<string, unknown> | undefined
  /** Why the products didn't come. */
  readonly error?: string | undefined
}

/** What couldn't be had is no empty shelf. */
export const ifKnown = ({ stock, error }: Goods, figure: string | number): string =>
  stock && !error ? String(figure) : '—'
