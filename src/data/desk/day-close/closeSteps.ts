/*
 * Describes the close of a day as two tables of steps, one for the sale and one for its money, and
 * carries out one step at a time. A `Close` is a plain value: its `at` names the next step, and
 * its ids and tags are what earlier answers have proved. `lookUpClose` makes the first one for a
 * sale; `takeCloseStep` picks the step from the table, sends it through the client, and lets the
 * step's `read` check the answer and name the next word. Any mismatch throws, and the caller still
 * has the `Close` from before.
 */
import { isSha256 } from '#core/ids/sha256.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import { tagOf } from '#data/desk/corrections/CorrectionClient.ts'
import { type CorrectionCode, failUnless } from '#data/desk/corrections/CorrectionReplyFailure.ts'
import type {
  CloseCall,
  CloseOpening,
  CorrectionCloseClient,
  CorrectionCloseResponse,
} from './CorrectionCloseClient.ts'

/**
 * `closed` is an end and has no step in either table. `close_preview` and `close` are in both,
 * with different checks.
 */
export type CloseWord =
  | 'enroll'
  | 'seal'
  | 'execute'
  | 'source_preview'
  | 'sources'
  | 'close_preview'
  | 'close'
  | 'finance_report_preview'
  | 'finance_report'
  | 'closed'

/** How far the close of one day has come. */
export interface Close {
  readonly businessDay: IsoDay
  /** What is to be done next. */
  readonly at: CloseWord
  /**
   * Undefined until the enrolment has made the manifest; the steps below it refuse to run without
   * one.
   */
  readonly manifestId?: string | undefined
  /**
   * The revision that was enrolled. Sealing and executing must leave it unchanged.
   */
  readonly manifestTag?: string | undefined
  /** Of the preview that the user has seen last. */
  readonly previewTag?: string | undefined
  readonly pdfSha256?: string | undefined
  /** Of the sale whose money is closed. */
  readonly executionId?: string | undefined
  /**
   * Known once the money is closed; the finance report must name it as its parent.
   */
  readonly financeClosureId?: string | undefined
}

interface Answered extends CorrectionCloseResponse {
  readonly close: Close
  readonly opening: CloseOpening
  readonly expectedPages: number | undefined
}

/**
 * One row of a table. Without `method` the step is a GET, which only looks and sends no tag.
 */
interface CloseStep {
  readonly method?: 'POST'
  /** Below the manifest; the enrolment, which makes it, stands below the day. */
  readonly path: string
  /**
   * Names the field of `Close` whose value is sent, so the table holds no revisions itself.
   */
  readonly tag?: 'manifestTag' | 'previewTag'
  /** Throws unless the answer holds, or says what is then known. */
  readonly read: (answer: Answered) => Partial<Close>
  /** Where to go on once the server has refused the step as outdated. Its own tag would be refused for ever. */
  readonly afterRefusal?: CloseWord
}

type CloseSteps = Readonly<Partial<Record<CloseWord, CloseStep>>>

/**
 * A missing list counts as a hold: the server must say outright that nothing stands in the way.
 */
const hasNoHolds = ({ holds }: JsonObject) => Array.isArray(holds) && holds.length === 0

/** Every member must be the very same JSON value. */
function mustBe(data: JsonObject, expected: JsonObject, code: CorrectionCode): void {
  failUnless(
    Object.entries(expected).every(([name, value]) => data[name] === value),
    code,
  )
}

/**
 * Holds may be present here, as a day can be looked up while something is still open; the list
 * itself has to be there.
 */
function checkSnapshot(data: JsonObject, { groupId, shopId }: CloseOpening, businessDay: string): void {
  const ours = { group_id: groupId, shop_id: shopId, business_day: businessDay }
  mustBe(data, { ...ours, module: 'sale_only_v1', finance_status: 'not_closed' }, 'changed')
  failUnless(isSha256(data.revision) && Array.isArray(data.pages) && Array.isArray(data.holds), 'changed')
}

const saleSteps: CloseSteps = {
  enroll: {
    method: 'POST',
    path: '/enroll',
    tag: 'previewTag',
    // The answer holds the snapshot that was enrolled and the manifest made from it. The page
    // count must come back as the number that was sent.
    read: ({ data, etag, close, opening, expectedPages }) => {
      const { snapshot, id, revision } = data
      failUnless(isJsonObject(snapshot), 'unavailable')
      checkSnapshot(snapshot, opening, close.businessDay)
      mustBe(data, { expected_pages: expectedPages, state: 'sale_enrolled_held' }, 'changed')
      failUnless(isUuid(id) && isSha256(revision) && etag === tagOf(revision), 'changed')
      // From here on the manifest's own revision counts, no longer that of the lookup.
      return { manifestId: id, manifestTag: etag, at: 'seal' }
    },
  },
  seal: {
    method: 'POST',
    path: '/seal',
    tag: 'manifestTag',
    afterRefusal: 'enroll',
    read: ({ data, etag, close }) => {
      mustBe(data, { id: close.manifestId, state: 'sale_intake_sealed' }, 'changed')
      // Sealing doesn't alter the manifest, so another ETag means that somebody else did.
      failUnless(etag === close.manifestTag, 'changed')
      return { at: 'execute' }
    },
  },
  execute: {
    method: 'POST',
    path: '/execute',
    tag: 'manifestTag',
    // It may have booked the sale the first time: never enrolled anew.
    afterRefusal: 'execute',
    // The revision is compared from the body here, not from the ETag. The payment must still be
    // unallocated, as it is settled in steps of its own.
    read: ({ data, close }) => {
      mustBe(data, { manifest_id: close.manifestId, state: 'sale_committed_payment_unallocated' }, 'changed')
      failUnless(tagOf(data.manifest_revision) === close.manifestTag, 'changed')
      mustBe(data, { finance_status: 'not_closed', payment_mode: 'payment_unallocated' }, 'held')
      return { at: 'close_preview' }
    },
  },
  close_preview: {
    path: '/close-preview',
    read: ({ data, etag, close }) => {
      failUnless(data.business_day === close.businessDay && hasNoHolds(data) && etag !== undefined, 'held')
      // Somebody else may have closed the sale already. Then the digest is taken from this answer
      // and `close` is skipped, so a second phone comes to the same end without booking.
      if (data.state === 'sale_closed') {
        const { pdf_sha256: pdf, revision } = data
        failUnless(isSha256(pdf) && etag === tagOf(revision), 'held')
        return { previewTag: etag, pdfSha256: pdf, at: 'closed' }
      }
      mustBe(data, { state: 'sale_ready', finance_status: 'not_closed' }, 'held')
      return { previewTag: etag, at: 'close' }
    },
  },
  close: {
    method: 'POST',
    path: '/close',
    tag: 'previewTag',
    afterRefusal: 'close_preview',
    // `digestIn` also refuses an answer that still lists holds.
    read: ({ data, close }) => {
      const closed = { business_day: close.businessDay, state: 'sale_closed', finance_status: 'not_closed' }
      mustBe(data, closed, 'held')
      return { pdfSha256: digestIn(data), at: 'closed' }
    },
  },
}

/**
 * Starts from a `Close` that already has the manifest and `executionId` of the settled sale. Each
 * preview fetches a tag, and the POST after it sends that tag back.
 */
const financeSteps: CloseSteps = {
  source_preview: {
    path: '/source-enrollment',
    read: ({ data, etag, close }) => {
      const state = 'current_sources_preserved_additions_confirmed'
      mustBe(data, { execution_id: close.executionId, state }, 'held')
      failUnless(hasNoHolds(data) && etag !== undefined && etag === tagOf(data.revision), 'held')
      return { previewTag: etag, at: 'sources' }
    },
  },
  sources: {
    method: 'POST',
    path: '/enroll-sources',
    tag: 'previewTag',
    afterRefusal: 'source_preview',
    read: ({ data, etag, close }) => {
      mustBe(data, { execution_id: close.executionId, state: 'source_set_enrolled_closure_pending' }, 'held')
      // Both must agree: the answer is under the revision that was previewed, and its body names
      // the same one.
      failUnless(etag === close.previewTag && etag === tagOf(data.revision), 'held')
      return { at: 'close_preview' }
    },
  },
  close_preview: {
    path: '/close-preview',
    read: ({ data, etag, close }) => {
      mustBe(data, { business_day: close.businessDay, state: 'ready_for_explicit_close' }, 'held')
      // The next step sends this tag, so an answer without one is useless even if all else is
      // right.
      failUnless(hasNoHolds(data) && etag !== undefined, 'held')
      return { previewTag: etag, at: 'close' }
    },
  },
  close: {
    method: 'POST',
    path: '/close',
    tag: 'previewTag',
    afterRefusal: 'close_preview',
    read: ({ data, etag, close }) => {
      const { id, state } = data
      // The second state is a receipt for a close that was made before, so a repeated request
      // after a lost answer succeeds as well.
      const isClosed = state === 'closed_with_immutable_report' || state === 'historical_close_receipt'
      failUnless(isClosed && data.business_day === close.businessDay && isUuid(id), 'held')
      failUnless(etag === close.previewTag && etag === tagOf(data.revision), 'held')
      // This digest is for the time being: the finance report brings its own, which replaces it at
      // the end.
      return { pdfSha256: digestIn(data), financeClosureId: id, at: 'finance_report_preview' }
    },
  },
  finance_report_preview: {
    path: '/finance-report',
    // Replaces `previewTag` once more. The tag of the close would not fit the report.
    read: (answer) => {
      const etag = checkFinanceReport(answer, 'ready_for_explicit_finance_report')
      return { previewTag: etag, at: 'finance_report' }
    },
  },
  finance_report: {
    method: 'POST',
    path: '/finance-report',
    tag: 'previewTag',
    afterRefusal: 'finance_report_preview',
    read: (answer) => {
      checkFinanceReport(answer, 'immutable_finance_report')
      return { pdfSha256: digestIn(answer.data), at: 'closed' }
    },
  },
}

/** A sale alone and a day's money are closed by steps of the same names, each with requests of its own. */
export const closeStepsOf = ({ saleOnly }: Pick<CloseOpening, 'saleOnly'>): CloseSteps =>
  saleOnly ? saleSteps : financeSteps

/**
 * A digest counts only together with an empty list of holds.
 */
function digestIn(data: JsonObject): string {
  const { pdf_sha256: digest } = data
  failUnless(isSha256(digest) && hasNoHolds(data), 'held')
  return digest
}

/**
 * Serves the report's preview and the finished report, which differ in `state`. Sale, shop, day
 * and the closure made before must all match; the tag is returned for the next step.
 */
function checkFinanceReport({ data, etag, close, opening }: Answered, state: string): string {
  const expected = {
    state,
    pdf_kind: 'finance_only_v1',
    manifest_id: close.manifestId,
    execution_id: close.executionId,
    group_id: opening.groupId,
    shop_id: opening.shopId,
    business_day: close.businessDay,
    parent_closure_id: close.financeClosureId,
  }
  mustBe(data, expected, 'held')
  failUnless(isSha256(data.revision) && etag === tagOf(data.revision) && hasNoHolds(data), 'held')
  return etag
}

/** What a day holds before anything is done with it. */
interface CloseLookup {
  readonly close: Close
  readonly pages: number
  readonly hasHolds: boolean
}

/**
 * Reads the day without changing anything. The ETag must belong to the snapshot's revision,
 * because it becomes the tag under which the user enrols.
 */
export async function lookUpClose(client: CorrectionCloseClient, typed: string): Promise<CloseLookup> {
  const businessDay = readIsoDay(typed)
  failUnless(businessDay !== undefined, 'unavailable')
  const { data, etag } = await client.call(businessDay, '')
  checkSnapshot(data, client.opening, businessDay)
  failUnless(etag === tagOf(data.revision), 'changed')
  // `checkSnapshot` has made sure that this is a list.
  const pages = (data.pages as unknown[]).length
  // Holds are reported and not thrown, so the caller can still show the day.
  return { close: { businessDay, at: 'enroll', previewTag: etag }, pages, hasHolds: !hasNoHolds(data) }
}

const MOST_PAGES = 64

/** Does what is next, and answers how far the close has come then. */
export async function takeCloseStep(
  client: CorrectionCloseClient,
  close: Close,
  expectedPages?: number,
): Promise<Close> {
  const { opening } = client
  const step = closeStepsOf(opening)[close.at]
  // Reached with `closed`, and with a word that the other kind of close alone knows, such as
  // `sources` for a sale.
  failUnless(step !== undefined, 'held')
  const { method, path, tag, read } = step
  // If the `Close` lacks the tag that the step names, undefined goes along and the client refuses
  // the POST.
  const call: CloseCall = { ...(method && { method }), tag: tag && close[tag] }
  if (close.at === 'enroll') {
    // Whole numbers from 1 to 64: 64 passes, while 65, 1.5, NaN and a missing count are held. The
    // other steps ignore the count.
    const isCount = Number.isInteger(expectedPages) && expectedPages! >= 1 && expectedPages! <= MOST_PAGES
    failUnless(isCount, 'held')
    const answer = await client.call(close.businessDay, path, { ...call, expectedPages })
    return { ...close, ...read({ ...answer, close, opening, expectedPages }) }
  }
  failUnless(isUuid(close.manifestId), 'changed')
  const answer = await client.call(close.businessDay, `/${close.manifestId}${path}`, call)
  // What `read` has learnt is laid over a copy. With `{ at: 'execute' }` from a seal, ids and tags
  // stay and only the word moves on.
  return { ...close, ...read({ ...answer, close, opening, expectedPages: undefined }) }
}
