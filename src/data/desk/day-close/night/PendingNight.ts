import { isSha256 } from '#core/ids/sha256.ts'
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import type { NightFields } from './NightDraft.ts'
import type { NightScope } from './NightScope.ts'

/** A night's form that was sent, on the phone until the day proves what has become of it. */
export interface PendingNight {
  /** The hash of the form's text. */
  readonly id: string
  readonly fields: NightFields
  /** The server has answered otherwise than with a receipt: this form can't arrive any more. */
  readonly isDone: boolean
}

/** Of one night, as one person of one tenant enters it. */
export const pendingNightKey = (tenantId: string, { userId, groupId, shopId, businessDay }: NightScope): string =>
  ['guarded-night-pending-v1', tenantId, userId, groupId, shopId, businessDay].join('/')

/** undefined: it is none. */
export function readPendingNight(sent: JsonObject): PendingNight | undefined {
  const json = new JsonFields(sent)
  const id = json.text('id') ?? ''
  try {
    const fields = json.object('fields', readNightFields)
    return isSha256(id) && fields ? { id, fields, isDone: json.isTrue('isDone') } : undefined
  } catch {
    return undefined
  }
}

export function readNightFields(json: JsonFields): NightFields {
  const rows = (name: string) =>
    json.requiredList((row) => ({ label: row.text('label') ?? '', amount: row.text('amount') ?? '' }), name)
  const counts = json.value('noteCounts')
  return {
    noteCounts: Object.fromEntries(
      Object.entries(isJsonObject(counts) ? counts : {}).map(([note, count]) => [note, String(count)]),
    ),
    upiRows: rows('upiRows'),
    expenseRows: rows('expenseRows'),
    counted: json.isTrue('counted'),
    upiNone: json.isTrue('upiNone'),
    expensesNone: json.isTrue('expensesNone'),
  }
}
