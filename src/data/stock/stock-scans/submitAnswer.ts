/*
 * Sorts the answer to a submitted sheet. `acceptedAs` returns what the desk said if it took the
 * rows, otherwise undefined; `submitRefusal` names the kind of failure and, through `rejectedRow`,
 * ties refused rows to the sheet's own items. It doesn't test for success itself, so `acceptedAs`
 * has to be asked first.
 */
import { asText } from '#core/json/convert.ts'
import { isJsonObject, JsonFields } from '#core/json/JsonFields.ts'
import { isBooked } from '#data/stock/register/registerCalls.ts'
import type { ApiAnswer } from './HttpStockScanApi.ts'
import { NO_ANSWER, type RejectedRowRef, type SizeSheet, type SubmitView } from './scanRecords.ts'

const TAKEN = ['pending_approval', 'partial']
/** The desk has the rows: what it says of them. */
export function acceptedAs({ status, body }: ApiAnswer): Pick<SizeSheet, 'sentStatus' | 'sentMessage'> | undefined {
  const sentStatus = asText(body.status) ?? ''
  // The HTTP status alone isn't enough: a 200 whose body has an unknown status, or none, doesn't
  // count as accepted.
  const isAccepted = (status === 200 || status === 201) && (TAKEN.includes(sentStatus) || isBooked(sentStatus))
  return isAccepted ? { sentStatus, sentMessage: asText(body.message) ?? '' } : undefined
}

/** Why it hasn't got them. */
export function submitRefusal(sheet: SizeSheet, answer: ApiAnswer): Omit<SubmitView, 'overrideUsed' | 'sameAgain'> {
  const { status: httpStatus, body, said: error = '', reason, timedOut } = answer
  const [code, serverStatus, message] = [body.code, body.status, body.message].map((value) => asText(value) ?? '')
  const view = { ...NO_ANSWER, sheet: sheet.kind, httpStatus, error, reason }
  if (httpStatus === 0) return { ...view, status: timedOut ? 'timeout' : 'noServer' }
  // A success code with a body that wasn't accepted: the server's own words are kept to tell what
  // happened.
  if (httpStatus === 200 || httpStatus === 201)
    return { ...view, status: 'error', serverStatus: serverStatus!, message: message! }
  if (httpStatus >= 500) return { ...view, status: 'noServer' }
  if (httpStatus !== 422) return { ...view, status: 'error', code: code! }
  // The list decides, whatever `code` says, and even when it is empty. Without a numeric count its
  // length is used, which includes entries that aren't objects and are left out of `rejected`.
  if (Array.isArray(body.rejected_rows)) {
    const { rejected_rows: rows, unverified_count: count } = body
    return {
      ...view,
      status: 'unverified',
      code: 'unverified_rows',
      unverifiedCount: typeof count === 'number' ? Math.trunc(count) : rows.length,
      rejected: rows.filter(isJsonObject).map((row) => rejectedRow(sheet, new JsonFields(row))),
    }
  }
  if (code === 'submit_refused') return { ...view, status: 'refused', code }
  return { ...view, status: 'failed', code: code!, serverStatus: serverStatus! }
}

function rejectedRow({ kind, items }: SizeSheet, json: JsonFields): RejectedRowRef {
  const rowNumber = json.anyWhole('row_number') ?? 0
  const [brandName, size, reason, face, itemId] = ['brand_name', 'size', 'reason', 'face', 'item_id'].map(
    (key) => json.anyText(key) ?? '',
  ) as [string, string, string, string, string]
  // Two pages have a row of this number each.
  const ofNumber = items.filter((item) => item.row_number === rowNumber)
  // If row 4 is on pages 1 and 2, the brand name picks the right one; without a match the first in
  // `items` is taken.
  const item = ofNumber.find(({ brand_name }) => brandName && brand_name === brandName) ?? ofNumber[0]
  // 0 when no item has this number or the item has no numeric page.
  const page = typeof item?.page_number === 'number' ? Math.trunc(item.page_number) : 0
  return { sheet: kind, rowNumber, brandName, size, reason, face, itemId, page, verified: false, reread: false }
}
