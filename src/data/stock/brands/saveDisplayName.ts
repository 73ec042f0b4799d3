import type { App } from '#core/App.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { failureOf } from '#core/server/failureOf.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'

const SECONDS = 10

/** The label by which a shop's register calls the product. The same one again changes nothing. */
export async function saveDisplayName(app: App, productId: string, label: string): Promise<ApiResponse> {
  const reply = await app.get(ServerTransport).send({
    method: 'PATCH',
    path: apiPath`/api/products/${productId}/display-name`,
    json: { display_name: label },
    tenant: 'needed',
    headSeconds: SECONDS,
  })
  return reply.answered && reply.status >= 200 && reply.status < 300 ? ApiResponse.done() : failureOf(reply)
}
