interface Goods {
  readonly stock: ReadonlyMap<string, unknown> | undefined
  /** The products didn't come. */
  readonly hasFailed?: boolean
}

/** What couldn't be had is no empty shelf. */
export const ifKnown = ({ stock, hasFailed }: Goods, figure: string | number): string =>
  stock && !hasFailed ? String(figure) : '—'
