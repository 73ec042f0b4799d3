/*
 * Sends a product's label to the server and turns the reply into an `ApiResponse`. The entry id
 * comes from the caller, so a repeated attempt can carry the same one.
 */
import type { App } from '#core/App.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { failureOf } from '#core/server/failureOf.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { withRequestId } from '#core/server/withRequestId.ts'

const SECONDS = 10

/** The label by which a shop's register calls the product. The same one again changes nothing. */
export async function saveDisplayName(app: App, productId: string, label: string, id: EntryId): Promise<ApiResponse> {
  const reply = await app.get(ServerTransport).send({
    method: 'PATCH',
    path: apiPath`/api/products/${productId}/display-name`,
    json: withRequestId({ display_name: label }, id),
    tenant: 'needed',
    headSeconds: SECONDS,
  })
  // `answered` comes first, as only an answer has a status to judge. Whatever isn't a 2xx goes to
  // `failureOf`.
  return reply.answered && reply.status >= 200 && reply.status < 300 ? ApiResponse.done() : failureOf(reply)
}
