/*
 * Turns one step of a close into a request below the day's path, and its answer into JSON with the
 * ETag as its revision. The opening fixes group, shop and kind of close, and `saleOnly` picks the
 * path and limits which steps may be asked for. Steps go through `call`, which checks step, tag
 * and day before it sends, and the answer afterwards. The finished PDF comes through
 * `fetchClosePdf`, which needs the manifest and the digest that the steps have brought to light.
 */
import type { App } from '#core/App.ts'
import { isSha256, sha256 } from '#core/ids/sha256.ts'
import { areUuids, isUuid } from '#core/ids/uuid.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { readIsoDay } from '#core/time/businessDay.ts'
import {
  CorrectionClient,
  type CorrectionRules,
  isRevisionTag,
  MIB,
  tagOf,
} from '#data/desk/corrections/CorrectionClient.ts'
import { CorrectionReplyFailure, failUnless } from '#data/desk/corrections/CorrectionReplyFailure.ts'

/**
 * A path that ends in `.pdf` may bring 20 MIB, the JSON of a step 1.
 */
const RULES: CorrectionRules = { seconds: 35, maxBytes: (path) => (path.endsWith('.pdf') ? 20 : 1) * MIB }
/**
 * Tested on the path below the day. The empty path, which looks the day up, passes too;
 * `/enroll-sources` below a manifest doesn't, as it belongs to the money.
 */
const SALE_STEPS = /^(\/enroll|\/[0-9a-fA-F-]{36}\/(seal|execute|close-preview|close))?$/

export interface CloseOpening {
  readonly groupId: string
  readonly shopId: string
  readonly userId: string
  /** The sale of a day, or afterwards its money. */
  readonly saleOnly: boolean
  readonly stillCurrent: () => boolean
}

export interface CloseCall {
  readonly method?: 'GET' | 'POST'
  /** The revision on which the step acts, in quotes. */
  readonly tag?: string | undefined
  readonly expectedPages?: number | undefined
}

export interface CorrectionCloseResponse {
  readonly data: JsonObject
  readonly etag: string | undefined
}

/** Asks the server for one step of a close. What the step means, and whether its answer holds, says `closeSteps`. */
export class CorrectionCloseClient {
  readonly opening: CloseOpening
  readonly client: CorrectionClient

  private constructor(app: App, opening: CloseOpening) {
    this.opening = opening
    this.client = new CorrectionClient(app, RULES, opening)
    failUnless(areUuids(opening.groupId, opening.shopId), 'changed')
  }

  /**
   * The constructor throws on bad ids; being `async`, this turns that into a rejected promise.
   */
  static open = async (app: App, opening: CloseOpening): Promise<CorrectionCloseClient> =>
    new CorrectionCloseClient(app, opening)

  /** `subPath` stands below the day. */
  async call(
    businessDay: string,
    subPath: string,
    { method = 'GET', tag, expectedPages }: CloseCall = {},
  ): Promise<CorrectionCloseResponse> {
    const { saleOnly } = this.opening
    this.client.guard()
    failUnless(!saleOnly || SALE_STEPS.test(subPath), 'held')
    // A POST without a well-formed revision ends here, before anything is sent.
    failUnless(method === 'GET' || isRevisionTag(tag), 'changed')
    const path = this.closeBasePath(businessDay) + subPath
    const json = expectedPages === undefined ? undefined : { expected_pages: expectedPages }
    const answer = await this.client.request({ method, path, ...(tag && { tag }), ...(json && { json }) })
    const { data } = this.client.read(answer)
    failUnless(!saleOnly || (data.module === 'sale_only_v1' && data.finance_status === 'not_closed'), 'held')
    const etag = answer.headers.get('ETag') ?? undefined
    // The ETag may be absent, and the step decides whether it can do without. One that is there
    // must be well-formed: a weak `W/"…"` is refused.
    failUnless(etag === undefined || isRevisionTag(etag), 'unavailable')
    return { data, etag }
  }

  /** The whole file, and nothing that differs from it in one byte. */
  async fetchClosePdf(businessDay: string, manifestId: string, digest: string): Promise<Uint8Array<ArrayBuffer>> {
    const isFinance = !this.opening.saleOnly
    this.client.guard()
    failUnless(isUuid(manifestId) && isSha256(digest), 'changed')
    const path = `${this.closeBasePath(businessDay)}/${manifestId}/${isFinance ? 'finance' : 'final'}.pdf`
    // A refusal that came with a status turns into 'unavailable' and keeps the status; other
    // failures pass unchanged.
    const { headers, bytes } = await this.client.request({ method: 'GET', path }).catch((error) => {
      const isRefused = error instanceof CorrectionReplyFailure && error.status !== undefined
      throw isRefused ? new CorrectionReplyFailure('unavailable', error.status) : error
    })
    // Without a Content-Type this is undefined, hence the comparison with `true` below.
    const isNamed = headers.get('ETag') === tagOf(digest) && headers.get('Content-Type')?.startsWith('application/pdf')
    const isOurKind = !isFinance || headers.get('X-Brevanto-Finance-PDF-Kind') === 'finance_only_v1'
    const isPdf = new TextDecoder().decode(bytes.subarray(0, 4)) === '%PDF'
    failUnless(isNamed === true && isOurKind && isPdf && (await sha256(bytes)) === digest, 'unavailable')
    // Hashing is awaited, so the opening may have gone stale since the reply came.
    this.client.guard()
    return bytes
  }

  private closeBasePath(businessDay: string): string {
    // The day goes into the path as it stands, so it must already be in normal form: `2026-02-30`
    // fails.
    failUnless(readIsoDay(businessDay) === businessDay, 'unavailable')
    const { groupId, saleOnly } = this.opening
    const kind = saleOnly ? 'sale-only-manifests' : 'correction-manifests'
    return apiPath`/api/sales/smart-sale/${kind}/${groupId}/${businessDay}`
  }
}
