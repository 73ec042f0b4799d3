import { isSha256 } from '#core/ids/sha256.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { CorrectionDayView } from '../daySource/CorrectionDaySourceClient.ts'

const LONGEST_NAME = 256
const ENDS = ['unknown', 'booked', 'refused', 'elsewhere'] as const

export interface SourceExpenseCategory {
  readonly id: string
  /** As the server wrote it. */
  readonly name: string
}

/** By what an expense is proven, as the server names it. Once the desk has read the answer anew it is another proof. */
export interface ExpenseProof {
  readonly reply_id: string
  readonly reply_revision: string
  readonly confirmation_id: string
  readonly amount_cents: number
}

/** What the user has chosen to be booked, and what has become of it. */
export interface SourceExpenseAttempt {
  readonly category: SourceExpenseCategory
  readonly proof: ExpenseProof
  /** The day's expenses that were there before. */
  readonly known: readonly string[]
  /**
   * unknown: it may be booked, and only the same can go on. refused: it never will be. elsewhere: nor will this one, since
   * a colleague has booked the same night.
   */
  readonly end: (typeof ENDS)[number]
  /** When the last try was given up, by the server's time: an equal expense that was there by then is this one. */
  readonly tried?: string
  /** The server's, unless only its list has told that it is booked. */
  readonly receipt?: JsonObject
}

export const proofOf = (replyId: string, { revision, receiptId = '', amount }: CorrectionDayView): ExpenseProof => ({
  reply_id: replyId,
  reply_revision: revision,
  confirmation_id: receiptId,
  amount_cents: toPaise(amount),
})

export const isSameProof = (a: ExpenseProof, b: ExpenseProof): boolean =>
  a.reply_id === b.reply_id &&
  a.reply_revision === b.reply_revision &&
  a.confirmation_id === b.confirmation_id &&
  a.amount_cents === b.amount_cents

export function readCategory(id: unknown, name: unknown): SourceExpenseCategory | undefined {
  const isName = typeof name === 'string' && name.trim() !== '' && name.length <= LONGEST_NAME
  return isUuid(id) && isName ? { id, name } : undefined
}

/** undefined when anything in it isn't as it was written. */
export function readAttempt(saved: JsonObject): SourceExpenseAttempt | undefined {
  const category = isJsonObject(saved.category) ? readCategory(saved.category.id, saved.category.name) : undefined
  const proof = readProof(saved.proof)
  const { known, tried, receipt } = saved
  const end = ENDS.find((one) => one === saved.end)
  if (!category || !proof || !end || !Array.isArray(known) || !known.every((id) => typeof id === 'string')) {
    return undefined
  }
  return {
    ...{ category, proof, known, end },
    ...(typeof tried === 'string' && { tried }),
    ...(isJsonObject(receipt) && { receipt }),
  }
}

function readProof(proof: unknown): ExpenseProof | undefined {
  if (!isJsonObject(proof)) return undefined
  const { reply_id, reply_revision, confirmation_id, amount_cents } = proof
  const isRevision = typeof reply_revision === 'string' && isSha256(reply_revision)
  if (!isUuid(reply_id) || !isUuid(confirmation_id) || !isRevision || typeof amount_cents !== 'number') return undefined
  return { reply_id, reply_revision, confirmation_id, amount_cents }
}
