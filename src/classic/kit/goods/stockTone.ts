/** The colour of a product's bottles on the older pages. */
export const stockTone = (bottles: number): string =>
  bottles <= 10 ? 'var(--bad)' : bottles <= 50 ? 'var(--warn)' : 'var(--good)'
