/** For sorting by the letters' own order, the same on every phone. */
export const compareText = (a: string, b: string): number => (a < b ? -1 : a > b ? 1 : 0)
