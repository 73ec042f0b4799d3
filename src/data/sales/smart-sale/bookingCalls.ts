import { sha256 } from '#core/ids/sha256.ts'
import { asText } from '#core/json/convert.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { messageOrError } from '#core/server/errorWords.ts'
import { failureOf } from '#core/server/failureOf.ts'
import type { ServerReply } from '#core/server/ServerRequest.ts'
import type { ServerTransport } from '#core/server/ServerTransport.ts'
import { saleAnswer } from './saleAnswer.ts'

const PATH = '/api/sales/smart-sale'
/** The user can't leave while it runs. What hasn't been answered by then is looked after by his next tap. */
const MOST_SECONDS = 120

interface SaleToApply {
  readonly category: string
  readonly date: BookingDay
  /** Each a flat object, as it is sent. */
  readonly items: readonly JsonObject[]
  readonly notes: string
  readonly shopId: string
  readonly size?: string | undefined
  /** The id of its entry: the same for every try, whatever its rows are by then. */
  readonly entry: string
}

export interface DoubtAnswer {
  readonly shopId: string
  readonly field: string
  readonly rule: string
  readonly acceptedSuggested: boolean
  readonly aiValue?: number | undefined
  readonly userValue?: number | undefined
  readonly clientRowId?: string | undefined
}

/** Never repeated by the transport: the user does that, and by the key in the text the server knows it. */
const write = (server: ServerTransport, call: string, jsonText: string) =>
  server.send({
    method: 'POST',
    path: `${PATH}/${call}`,
    jsonText,
    tenant: 'needed',
    once: true,
    headSeconds: MOST_SECONDS,
  })

/** `payload` is the text of `finalSale`: it goes out letter for letter. */
export async function finalize(server: ServerTransport, payload: string): Promise<ApiResponse<JsonObject>> {
  const reply = await write(server, 'finalize', payload)
  const body = takenBody(reply)
  return body ? ApiResponse.done(body) : saleAnswer(failureOf(reply))
}

/**
 * What is sent of a sale. It has one key as long as it may arrive, also when its rows were corrected since: a first try that
 * comes late would else be a second sale.
 */
export async function applyPayload(sale: SaleToApply): Promise<string> {
  const items = `[${sale.items.map(itemText).join(',')}]`
  const about = {
    shop_id: JSON.stringify(sale.shopId),
    date: JSON.stringify(sale.date),
    category: JSON.stringify(sale.category),
  }
  const hash = await sha256(objectText({ ...about, size: JSON.stringify(sale.size ?? ''), items }))
  const key = await sha256(sale.entry)
  const notes = sale.notes.trim()
  return objectText({
    ...about,
    ...(sale.size !== undefined && { size: JSON.stringify(sale.size) }),
    ...(notes && { notes: JSON.stringify(notes) }),
    items,
    idempotency_key: JSON.stringify(`ss-${key}`),
    client_payload_hash: JSON.stringify(hash),
  })
}

/** `payload` is the text of `applyPayload`: it goes out letter for letter. */
export async function apply(server: ServerTransport, payload: string): Promise<ApiResponse<JsonObject>> {
  const reply = await write(server, 'apply', payload)
  const body = takenBody(reply)
  if (!body) return saleAnswer(failureOf(reply))
  const isSaved = asText(body.status)?.toLowerCase() === 'success' && Boolean(asText(body.sale_record_id))
  if (isSaved) return ApiResponse.done(body)
  return new ApiResponse({ ...saleAnswer(failureOf(reply, { words: messageOrError })), code: NOT_SAVED })
}

/** The `code` of an answer: the server has taken the rows and booked no sale. */
export const NOT_SAVED = 'not_saved'

/** Whether the server has noted it. */
export async function resolveDoubt(server: ServerTransport, doubt: DoubtAnswer): Promise<boolean> {
  const reply = await server.send({
    method: 'POST',
    path: `${PATH}/doubt/resolve`,
    tenant: 'needed',
    once: true,
    json: {
      shop_id: doubt.shopId,
      field: doubt.field,
      rule: doubt.rule,
      accepted_suggested: doubt.acceptedSuggested,
      ai_value: doubt.aiValue,
      user_value: doubt.userValue,
      client_row_id: doubt.clientRowId || undefined,
    },
  })
  return reply.answered && reply.status === 200 && asObject(reply.json)?.persisted === true
}

const takenBody = (reply: ServerReply): JsonObject | undefined =>
  reply.answered && (reply.status === 200 || reply.status === 201) ? asObject(reply.json) : undefined

/** Values are JSON already. */
const objectText = (fields: Readonly<Record<string, string>>) =>
  `{${Object.entries(fields)
    .map(([key, text]) => `${JSON.stringify(key)}:${text}`)
    .join(',')}}`

/** Other clients write them with their fraction, and the server knows a sale again by the hash of that. */
const AMOUNTS = ['rate', 'mrp', 'amount', 'original_ai_rate', 'original_ai_amount']

function itemText(item: JsonObject): string {
  const fields = Object.entries(item).flatMap(([key, value]) => {
    const isWholeAmount = AMOUNTS.includes(key) && Number.isInteger(value)
    const text = isWholeAmount ? `${value}.0` : JSON.stringify(value)
    return text === undefined ? [] : [[key, text] as const]
  })
  return objectText(Object.fromEntries(fields))
}
