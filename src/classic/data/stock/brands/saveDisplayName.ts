/*
 * Saves a product's register label and answers either the label or a `Refusal` that says why not.
 * Labels that are too short are refused before anything is sent. After that the outcome depends on
 * whether a reply came and on its status.
 */
import type { App } from '#core/App.ts'
import { Refusal } from '#core/async/Action.ts'
import { asObject } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { errorOrMessage, shownServerText } from '#core/server/errorWords.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'

const SECONDS = 10
const WITHOUT_SESSION = { signedOut: 'Not authenticated', noTenant: 'Tenant unknown' } as const

/** The label by which a shop's register calls the product. The same one again changes nothing. */
export async function saveDisplayName(app: App, productId: string, label: string): Promise<string | Refusal> {
  if (!label) return new Refusal('Label cannot be empty')
  // Spreading counts whole characters, not UTF-16 units: a single emoji has a `length` of 2 but
  // counts as one here and is refused.
  if ([...label].length < 2) return new Refusal('Label must be at least 2 characters')
  const reply = await app.get(ServerTransport).send({
    method: 'PATCH',
    path: apiPath`/api/products/${productId}/display-name`,
    json: { display_name: label },
    tenant: 'needed',
    headSeconds: SECONDS,
  })
  if (!reply.answered) {
    const { reason } = reply
    return new Refusal(
      reason === 'signedOut' || reason === 'noTenant' ? WITHOUT_SESSION[reason] : 'Network error — try again',
    )
  }
  // The label sent is answered; the body of the reply isn't read.
  if (reply.status >= 200 && reply.status < 300) return label
  const said = errorOrMessage(asObject(reply.json) ?? {}, reply.status)
  // The server's reason is shown if it gives one.
  return new Refusal(said ? shownServerText(said, reply.status) : 'Could not save — try again')
}
