import type { CellDoubt, SmartSaleExtractedItem } from '#classic/data/sales/smart-sale/readExtractedRow.ts'
import type { ReviewedRows } from '#classic/data/sales/smart-sale/soldRows.ts'
import { isOfSize } from '#classic/data/stock/products/sizeRanges.ts'

export interface PendingDoubt {
  /** The row's place in the result. */
  readonly at: number
  readonly row: SmartSaleExtractedItem
  readonly doubt: CellDoubt
}

/** undefined value: the user has no answer to this one. */
export interface DoubtReply {
  readonly value: number | undefined
  readonly acceptedSuggested: boolean
}

const MOST_ASKED = 5
/** Names of the column that says how many bottles were sold. */
const SOLD = ['sale', 'quantity']

/** Doubtful cells of the rows that the user sees, the first five: the others stand on their rows. */
export const doubtsToAsk = ({ rows, size }: ReviewedRows): readonly PendingDoubt[] =>
  rows
    .flatMap((row, at) =>
      isOfSize(row.size ?? '', size)
        ? row.cellDoubts.filter(({ autoFixed }) => !autoFixed).map((doubt) => ({ at, row, doubt }))
        : [],
    )
    .slice(0, MOST_ASKED)

/** Asks one after the other. Whoever closes a question without an answer has had enough of them. */
export async function askDoubts(
  doubts: readonly PendingDoubt[],
  ask: (doubt: PendingDoubt, number: number, of: number) => Promise<DoubtReply | undefined>,
  take: (doubt: PendingDoubt, value: number, acceptedSuggested: boolean) => void,
): Promise<void> {
  for (const [place, doubt] of doubts.entries()) {
    const reply = await ask(doubt, place + 1, doubts.length)
    if (!reply) return
    if (reply.value !== undefined) take(doubt, reply.value, reply.acceptedSuggested)
  }
}

export const isAboutSold = ({ field }: CellDoubt): boolean => SOLD.includes(field)
