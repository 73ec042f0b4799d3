/** How many bottles the lines of a sheet, a bill or a shelf have together. */
export const bottlesOf = (lines: readonly { readonly quantity: number }[]): number =>
  lines.reduce((sum, { quantity }) => sum + quantity, 0)
