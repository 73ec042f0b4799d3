/*
 * Speaks to the server's `/api/v1` about photographed papers, their approvals, exports and day
 * bundles. Public methods name a path, a body or query and a reader, and pass through `get` or
 * `post` into `request`, which turns the reply into a value or an error, with the server's time
 * beside it. `uploadPage` goes its own way through `exchange`, since its address comes from the
 * server. A new paper needs the calls in order: `createEvidence`, `uploadPage` for its pages, then
 * `commit`.
 */
import { InApp } from '#core/InApp.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { exchange } from '#core/server/exchange.ts'
import type { Method, Unanswered } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { localTime } from '#core/time/wireTime.ts'
import type { Platform } from '#platform/Platform.ts'
import { readApprovalCard, readApprovalCards, readCapabilities } from './approvalRecords.ts'
import { type EvidenceError, type EvidenceResult, errorOfStatus, readEvidenceError } from './EvidenceResult.ts'
import {
  type EvidencePageReq,
  readCommitResult,
  readCreateEvidence,
  readDayBundle,
  readEvidenceLines,
  readEvidenceMeta,
  readExportJob,
} from './evidenceRecords.ts'

const SECONDS = 30
/** A photo on a slow line. */
const PAGE_SECONDS = 60

/** Given again with a call that got no answer, the server does its work once only. */
interface Write {
  /**
   * Left out, `post` makes a new one for each call, and a repeat then looks like new work. To
   * repeat a write, the caller has to keep the key and give it again.
   */
  readonly key?: string
}

interface Paper extends Write {
  readonly shopId: string
  readonly groupId: string | null
  readonly pages: readonly EvidencePageReq[]
  readonly capturedAt: Date
}

/**
 * The server's sealed records of photographed papers. A paper is announced with `createEvidence`, its pages are brought
 * with `uploadPage`, and `commit` seals it. An answer that can't be read is thrown; every other fault is a result.
 */
export class EvidenceHttpApi extends InApp {
  private readonly server = this.app.get(ServerTransport)
  private readonly phone: Platform = this.app.platform

  getApprovalCards = (shopId: string) => this.get('approvals/cards', readApprovalCards, { shop_id: shopId })
  /**
   * Encoding keeps an id in one segment of the path: "a/b" goes as "a%2Fb".
   */
  approve = (recordId: string, { key }: Write = {}) =>
    this.post(`approvals/${encodeURIComponent(recordId)}/approve`, {}, readApprovalCard, key)
  undoApproval = (recordId: string, { key }: Write = {}) =>
    this.post(`approvals/${encodeURIComponent(recordId)}/undo`, {}, readApprovalCard, key)
  getCapabilities = () => this.get('capabilities', readCapabilities)

  startExport = (shopId: string, from: IsoDay, to: IsoDay, { key }: Write = {}) =>
    this.post('exports', { shop_id: shopId, from, to }, readExportJob, key)
  getExport = (exportId: string) => this.get(`exports/${encodeURIComponent(exportId)}`, readExportJob)

  getDayBundle = (shopId: string, date: IsoDay) => this.get('day-bundle', readDayBundle, { shop_id: shopId, date })
  getMeta = (evidenceId: string) => this.get(pathOf(evidenceId), readEvidenceMeta)
  /**
   * Asks for the lines of the first page alone.
   */
  getLines = (evidenceId: string) => this.get(`${pathOf(evidenceId)}/lines`, readEvidenceLines, { page_no: '1' })
  /**
   * The same address as `getMeta`, read as the result of a commit. So a caller whose `commit` got
   * no answer can ask how the paper stands.
   */
  getStatus = (evidenceId: string) => this.get(pathOf(evidenceId), readCommitResult)

  createEvidence = ({ shopId, groupId, pages, capturedAt, key }: Paper) => {
    // Picks four fields by name, so whatever else a page object carries on the phone isn't sent.
    const announced = pages.map(({ pageNo, sha256, bytes, mime }) => ({ page_no: pageNo, sha256, bytes, mime }))
    const body = {
      shop_id: shopId,
      group_id: groupId,
      pages: announced,
      client_captured_at: localTime(capturedAt),
    }
    return this.post('evidence', body, readCreateEvidence, key)
  }

  /**
   * Number and hash are enough to name a page here; size and type were told when the paper was
   * announced.
   */
  commit = (evidenceId: string, pages: readonly Pick<EvidencePageReq, 'pageNo' | 'sha256'>[], { key }: Write = {}) => {
    const sealed = pages.map(({ pageNo, sha256 }) => ({ page_no: pageNo, sha256 }))
    return this.post(`${pathOf(evidenceId)}/commit`, { pages: sealed }, readCommitResult, key)
  }

  /**
   * To the address that the server gave for it, which may be another server's: so nothing goes along that proves who
   * sends it. Answers the status; undefined: there was no answer.
   */
  async uploadPage(address: string, page: Blob, mime = 'image/jpeg'): Promise<number | undefined> {
    const { defaultServerUrl: server } = this.phone
    // A relative address is taken from the app's own server; a full one keeps its own host.
    const url = new URL(address, server)
    // An https address may be of another host, but one with another scheme has to be of the
    // server's own origin. Otherwise this throws before the page is sent.
    if (url.protocol !== 'https:' && url.origin !== new URL(server).origin) throw new Error('Unsafe upload address')
    const headers = { 'Content-Type': mime }
    // A redirect fails the upload, because its target would not have passed the check above.
    const init: RequestInit = { method: 'PUT', body: page, headers, credentials: 'omit', redirect: 'error' }
    const reply = await exchange(this.phone, url, init, { headSeconds: PAGE_SECONDS })
    // A refusal such as 403 is returned like a 200. The caller has to look at the number, not just
    // at whether there is one.
    return reply.answered ? reply.status : undefined
  }

  private get = <T>(path: string, read: (data: JsonFields) => T, query?: Record<string, string>) =>
    this.request('GET', path, read, { ...(query && { query }) })

  private post = <T>(path: string, json: object, read: (data: JsonFields) => T, key: string = crypto.randomUUID()) =>
    this.request('POST', path, read, { json, headers: { 'Idempotency-Key': key } })

  private async request<T>(
    method: Method,
    path: string,
    read: (data: JsonFields) => T,
    more: { query?: Record<string, string>; json?: object; headers?: Record<string, string> },
  ): Promise<EvidenceResult<T>> {
    // Taken before sending: it goes along as the phone's time and stands in for the server's when
    // none comes back.
    const begun = this.phone.clock.now()
    // The order of the spreads matters. `...more` brings its own headers, which the `headers`
    // after it would replace; they are therefore spread in once more, or the `Idempotency-Key`
    // would be lost.
    const reply = await this.server.send({
      method,
      path: `/api/v1/${path}`,
      token: 'ifKnown',
      once: true,
      headSeconds: SECONDS,
      bodySeconds: SECONDS,
      ...more,
      headers: { 'X-Client-Time': localTime(begun), 'Content-Type': 'application/json', ...more.headers },
    })
    if (!reply.answered) {
      return { ok: false, error: errorWithoutAnswer(reply), envelope: { serverTime: begun, clockSkewSec: 0 } }
    }
    // An empty body is read as an empty object, so an answer without content is judged by its
    // status alone.
    const body = new JsonFields(reply.bytes.length > 0 ? reply.json : {})
    const serverTime = body.dateTime('server_time')
    // The skew counts only together with a server time. Without one the phone's own time is used,
    // and the difference is 0.
    const envelope = {
      serverTime: serverTime ?? begun,
      clockSkewSec: serverTime ? (body.wholeNumber('client_clock_skew_sec') ?? 0) : 0,
    }
    // An error in the body goes first, even with status 200, as it says more than the number. A
    // bare 500 becomes the error of its status. What is left is a success, where missing data is
    // read as an empty object.
    const error = body.object('error', (fault) => readEvidenceError(fault, reply.status))
    if (error) return { ok: false, error, envelope }
    if (reply.status >= 400) return { ok: false, error: errorOfStatus(reply.status), envelope }
    return { ok: true, value: read(new JsonFields(body.value('data') ?? {})), envelope }
  }
}

const pathOf = (evidenceId: string) => `evidence/${encodeURIComponent(evidenceId)}`

/**
 * A session that ended or changed is told as a 401, so callers treat it like the server's own
 * refusal. Of the other reasons, just `offline` gets a message of its own.
 */
function errorWithoutAnswer({ reason }: Unanswered): EvidenceError {
  if (reason === 'signedOut' || reason === 'sessionChanged') return errorOfStatus(401)
  if (reason !== 'offline') return { code: 'serverUnavailable', severity: 'warn', details: {} }
  return {
    code: 'offline',
    severity: 'warn',
    messageHi: 'net नहीं है। पर्चा फ़ोन में सुरक्षित है — net आते ही अपने-आप जाएगा।',
    details: {},
  }
}
