import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'

export interface RejectedRow {
  /** Among those that were sent, from 1. */
  readonly position: number
  readonly rowId: string
  /** May be empty. */
  readonly name: string
  readonly warnings: readonly string[]
}

/** The rows that the server wants to have confirmed. It counts them as they were sent, from 1. */
export function rejectedRows(refusal: JsonObject | undefined, payload: string): readonly RejectedRow[] {
  if (!refusal || !Array.isArray(refusal.rejected_rows)) return []
  const items = new JsonFields(JSON.parse(payload)).list('items', (item) => item.anyText('client_row_id') ?? '')
  return new JsonFields(refusal).list(
    'rejected_rows',
    (row) => ({
      position: row.anyWhole('position') ?? 0,
      rowId: items[(row.anyWhole('position') ?? 0) - 1] ?? '',
      name: row.anyText('product_name') ?? '',
      warnings: row.anyTexts('unconfirmed_warnings'),
    }),
    'skip',
  )
}
