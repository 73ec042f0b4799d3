/** One line of the register as it was read. */
export interface RegisterPankti {
  /** 0 when nobody knows. */
  readonly page: number
  readonly row: number
  readonly opening: number
  readonly receipt: number
  readonly sale: number
  readonly closing: number
}

export const expectedClosing = ({ opening, receipt, sale }: RegisterPankti): number => opening + receipt - sale

/** Lines whose figures contradict each other, in the register's order. */
export const wrongSums = (lines: readonly RegisterPankti[]): readonly RegisterPankti[] =>
  lines.filter((line) => expectedClosing(line) !== line.closing).sort((a, b) => a.page - b.page || a.row - b.row)
