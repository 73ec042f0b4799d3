import type { CellDoubt, SmartSaleExtractedItem } from '#data/sales/smart-sale/readExtractedRow.ts'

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

/**
 * Asks the first five, one after the other: the others stand on their rows. Whoever closes a question without an answer has
 * had enough of them.
 */
export async function askDoubts(
  all: readonly PendingDoubt[],
  ask: (doubt: PendingDoubt, number: number, of: number) => Promise<DoubtReply | undefined>,
  take: (doubt: PendingDoubt, value: number, acceptedSuggested: boolean) => void,
): Promise<void> {
  const doubts = all.slice(0, MOST_ASKED)
  for (const [place, doubt] of doubts.entries()) {
    const reply = await ask(doubt, place + 1, doubts.length)
    if (!reply) return
    if (reply.value !== undefined) take(doubt, reply.value, reply.acceptedSuggested)
  }
}

export const isAboutSold = ({ field }: CellDoubt): boolean => SOLD.includes(field)
