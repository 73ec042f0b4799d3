import type { App } from '#core/App.ts'
import { isSha256 } from '#core/ids/sha256.ts'
import { isJsonObject, type JsonFields } from '#core/json/JsonFields.ts'
import { PendingWrites } from '#core/pending/PendingWrites.ts'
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

/** The night of one scope, as one person of one tenant enters it. */
export interface PendingPlace {
  readonly tenantId: string
  readonly scope: NightScope
}

export const pendingKey = ({ tenantId, scope }: PendingPlace): string => {
  const { userId, groupId, shopId, businessDay } = scope
  return ['guarded-night-pending-v1', tenantId, userId, groupId, shopId, businessDay].join('/')
}

export const pendingNights = (app: App) =>
  new PendingWrites<PendingPlace, PendingNight>(app, {
    keyOf: pendingKey,
    read: (json) => {
      const id = json.text('id') ?? ''
      const fields = json.object('fields', readNightFields)
      return isSha256(id) && fields ? { id, fields, isDone: json.isTrue('isDone') } : undefined
    },
  })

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
