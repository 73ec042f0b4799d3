/*
 * Builds an observer that is called when a request leaves and gives back a function for its reply.
 * The first half cleans the address and notes time and person; the second logs one line and queues
 * a detailed row. Both carry the same id. Headers and bodies go only into the row, after
 * PrivacyFilter has cleaned them.
 */
import type { App } from '../App.ts'
import { AnalyticsService } from '../analytics/AnalyticsService.ts'
import { isJsonObject } from '../json/JsonFields.ts'
import type { Answered } from '../server/ServerRequest.ts'
import type { CallObserver } from '../server/ServerTransport.ts'
import { localTime } from '../time/wireTime.ts'
import { LogDatabase } from './LogDatabase.ts'
import { LoggingService } from './LoggingService.ts'
import { LOG_UPLOAD } from './LogSyncService.ts'
import { PrivacyFilter } from './PrivacyFilter.ts'
import { SessionManager } from './SessionManager.ts'

const LONGEST_QUERY = 50
const MOST_BYTES = 8000

/** Writes down each call to the server: one line for support, and a row with headers and bodies that stays here. */
export function callLog(app: App): CallObserver {
  const [log, database, analytics] = [app.get(LoggingService), app.get(LogDatabase), app.get(AnalyticsService)]
  const sessions = app.get(SessionManager)
  const { session } = app
  const { clock } = app.platform
  return ({ method, url: address, headers, body }) => {
    // Everything below uses the cleaned address, so the raw one reaches neither the line nor the
    // row.
    const url = PrivacyFilter.sanitizeUrl(address)
    // The log would log itself.
    if (url.endsWith(LOG_UPLOAD)) return undefined
    const isSame = session.sameAsNow()
    // Ties the two records together: `request_id` in the line, `log_entry_id` in the row.
    const id = crypto.randomUUID()
    const startedAt = clock.now().getTime()
    return (reply) => {
      // Somebody else has signed in: the call would stand under his name.
      if (!isSame()) return
      const ms = clock.now().getTime() - startedAt
      // 0 means no answer came. The row stores null instead.
      const status = reply.answered ? reply.status : 0
      const failure = reply.answered ? undefined : reply
      const message = `${method} ${shortUrl(url)} → ${failure?.reason ?? status} (${ms}ms)`
      const details = {
        method,
        url,
        status_code: status,
        type: 'api_call',
        duration_ms: ms,
        request_id: id,
        screen: analytics.currentScreen || undefined,
        error_type: failure?.reason,
        error_message: failure?.reason,
      }
      if (failure || status >= 400) log.error('API', message, details)
      else log.info('API', message, details)
      // Time and session are taken now, because the row is built later, when another session may
      // already be current.
      const timestamp = localTime(clock.now())
      const { sessionId } = sessions.owner
      // Whoever has asked gets his answer first: to clean it of secrets takes longer than to read it.
      database.insertLater('network_requests', () => ({
        id: crypto.randomUUID(),
        log_entry_id: id,
        method,
        url,
        status_code: status || null,
        duration_ms: ms,
        request_headers: headersText(headers),
        request_body: sentText(body),
        response_headers: reply.answered ? headersText(reply.headers) : null,
        response_body: reply.answered ? receivedText(reply) : null,
        error_message: failure?.reason ?? null,
        timestamp,
        session_id: sessionId,
      }))
    }
  }
}

/** The path, and the beginning of the query. */
function shortUrl(address: string): string {
  // Needs a full address, as `new URL` throws on a bare path. The one added to the limit is the
  // "?": a query of 51 letters with it stays whole, one of 52 is cut to 51 and gets dots.
  const { pathname, search } = new URL(address)
  return pathname + (search.length > LONGEST_QUERY + 1 ? `${search.slice(0, LONGEST_QUERY + 1)}...` : search)
}

const headersText = (headers: Headers) => JSON.stringify(PrivacyFilter.sanitizeHeaders(Object.fromEntries(headers)))

function sentText(body: unknown): string | null {
  if (body === undefined) return null
  if (body instanceof FormData) return '[form]'
  // An object is cleaned by its keys, then once more as text, where a secret pair goes as a whole:
  // `{"password":"rum42","name":"x"}` ends as `{[REDACTED],"name":"x"}`.
  return PrivacyFilter.sanitizeBody(JSON.stringify(isJsonObject(body) ? PrivacyFilter.sanitizeMap(body) : body))
}

function receivedText({ headers, bytes }: Answered): string {
  const type = headers.get('Content-Type') ?? ''
  if (!/json|text/.test(type)) return `[${type}, ${bytes.length} bytes]`
  // Only the beginning is decoded, and the bytes left over are passed on so that the note on the
  // cut counts them. Of 10,000 plain letters 8000 are decoded and 2000 kept, and the note says
  // 8000.
  const text = new TextDecoder().decode(bytes.subarray(0, MOST_BYTES))
  return PrivacyFilter.sanitizeBody(text, Math.max(0, bytes.length - MOST_BYTES))
}
