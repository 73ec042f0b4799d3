/** How many bottles the lines of a sheet, a bill or a shelf have together. */
export const bottlesOf = (lines: readonly { readonly quantity: number | undefined }[]): number =>
  lines.reduce((sum, { quantity = 0 }) => sum + quantity, 0)
