import { asText } from '#core/json/convert.ts'
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { hindiOf } from './sheetRows.ts'

const ABOUT_ROWS = ['rows_not_reviewed', 'sale_exceeds_stock']

/** Why the server has refused to approve a sale sheet. */
export class JhagdaNatija {
  /** "rows_not_reviewed", "sale_exceeds_stock", or something else. */
  readonly code: string
  /** The server's own words, in Hindi. */
  readonly said: string | undefined
  readonly rows: readonly JsonObject[]
  /** The same as long as nobody has tried once more, whatever was counted since. */
  readonly refusal: object

  constructor(code = '', said?: string, rows: readonly JsonObject[] = [], refusal: object = rows) {
    this.code = code
    this.said = said
    this.rows = rows
    this.refusal = refusal
  }

  /** What it is about stands in the sheet's rows, and is mended there. */
  get isAboutRows(): boolean {
    return ABOUT_ROWS.includes(this.code)
  }

  /** After a count that still is too much: these rows together sell so many now. */
  withSale(ids: ReadonlySet<string>, sale: number): JhagdaNatija {
    const rows = this.rows.map((row) => (ids.has(idOf(row)) ? { ...row, sale } : row))
    return new JhagdaNatija(this.code, this.said, rows, this.refusal)
  }

  static fromBody(body: unknown): JhagdaNatija {
    if (!isJsonObject(body)) return new JhagdaNatija()
    const rows = Array.isArray(body.rows) ? body.rows.filter(isJsonObject) : []
    return new JhagdaNatija(asText(body.status)?.trim(), hindiOf(body.error) ?? hindiOf(body.message), rows)
  }

  /** Where the body of a refusal lies depends on its status. */
  static of({ errors, body, data }: ApiResponse): JhagdaNatija {
    return JhagdaNatija.fromBody([errors?.server_body, body, data].find(isJsonObject))
  }
}

/** A refusal names the item first, and a sheet its row. */
const idOf = (row: JsonObject): string => new JsonFields(row).anyText('item_id', 'id') ?? ''

/** The rows that it is about. */
export const jhagdaIds = ({ rows }: JhagdaNatija): ReadonlySet<string> => new Set(rows.map(idOf).filter(Boolean))

/** What stands on the shelf, and what was sold; nothing when the refusal doesn't tell of that row. */
export function jhagdaStock(natija: JhagdaNatija, id: string): { stock: string; sale: string } | undefined {
  const row = natija.rows.find((one) => idOf(one) === id)
  const fields = row && new JsonFields(row)
  const stock = fields?.anyText('stock', 'available_stock')
  const sale = fields?.anyText('sale', 'quantity', 'sale_quantity')
  return stock === undefined && sale === undefined ? undefined : { stock: stock ?? '—', sale: sale ?? '—' }
}
