/*
 * Describes a page as the app announces it and reads the server's answers about evidence: upload
 * slots, commit results, metadata, lines, day bundles and export jobs. Each reader also defines
 * its record's type through its return value. Differences between servers are settled here, by
 * alternative field names and defaults, so callers meet one form. Entries that cannot be read are
 * skipped in lists, but a time of the wrong type fails the whole record.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'
import { readApprovalUser } from './approvalRecords.ts'

/** A photographed page as the app announces it. */
export interface EvidencePageReq {
  readonly pageNo: number
  /** In lower-case hex. */
  readonly sha256: string
  /**
   * The size of the page's blob, announced together with its hash before the upload.
   */
  readonly bytes: number
  readonly mime: string
}

export type BundlePage = ReturnType<typeof readBundlePage>
const readBundlePage = (page: JsonFields) => ({
  pageNo: page.wholeNumber('page_no'),
  sha256: page.text('sha256') ?? '',
})

/** Where the bytes of each page go. */
export type CreateEvidence = ReturnType<typeof readCreateEvidence>
/**
 * A slot without an address stays in the list with url '', so the positions of the other slots do
 * not shift.
 */
export const readCreateEvidence = (created: JsonFields) => ({
  evidenceId: created.text('evidence_id') ?? '',
  uploads: created.list('uploads', (slot) => ({ url: slot.text('url') ?? '' }), 'skip'),
})

export type EvidenceState = 'recorded' | 'pendingUpload' | 'safeNotRecorded'
/**
 * Maps the server's spelling to the app's. 'safeNotRecorded' has no entry because it is the
 * fallback.
 */
const STATES: Readonly<Record<string, EvidenceState>> = { recorded: 'recorded', pending_upload: 'pendingUpload' }

export type CommitResult = ReturnType<typeof readCommitResult>
/**
 * A paper counts as recorded when the server says so in that word. A missing state, or one like
 * 'else', becomes 'safeNotRecorded', which promises less.
 */
export const readCommitResult = (result: JsonFields) => ({
  state: STATES[result.text('state') ?? ''] ?? 'safeNotRecorded',
  recordedAt: timeIn(result, 'recorded_at'),
  sha256Short: result.text('sha256_short'),
  /** The chat's message that carries it. */
  messageId: result.text('message_id'),
  pageCount: result.wholeNumber('page_count') ?? 1,
})

export type EvidenceMeta = ReturnType<typeof readEvidenceMeta>
export function readEvidenceMeta(meta: JsonFields) {
  const pages = meta.list('pages', readBundlePage, 'skip')
  // The first page's hash steps in when the paper has none of its own. A hash of the wrong length
  // is not replaced this way; it ends as undefined below.
  const sha256 = meta.text('sha256') ?? pages[0]?.sha256
  // If this object is there its name is used, even an empty one; the flat submitted_by_name is
  // read when it is missing.
  const submittedBy = meta.object('submitted_by', readApprovalUser, 'skip')
  // Without page_count the listed pages are counted, but at least 1: two pages give 2 and an empty
  // list gives 1.
  return {
    pages,
    sha256: sha256?.length === 64 ? sha256 : undefined,
    tradingDate: dayOf(meta.text('trading_date') ?? '', businessToday),
    recordedAt: timeIn(meta, 'recorded_at'),
    receivedAt: timeIn(meta, 'received_at'),
    receivedAtEstimated: meta.isTrue('received_at_estimated'),
    submittedByName: submittedBy ? submittedBy.name : meta.text('submitted_by_name'),
    pageCount: meta.wholeNumber('page_count') ?? Math.max(1, pages.length),
  }
}

export type EvidenceLine = ReturnType<typeof readEvidenceLine>
/**
 * read is turned into text because servers send it as a number or as text, and a missing one
 * becomes ''. For source and value the names are tried from left to right.
 */
export const readEvidenceLine = (line: JsonFields) => ({
  lineNo: line.wholeNumber('line_no'),
  item: line.text('item') ?? '',
  read: String(line.value('read') ?? ''),
  printed: line.isTrue('printed'),
  source: line.text('source', 'padha', 'provenance'),
  value: line.number('value', 'amount'),
})

export type EvidenceLinesPage = ReturnType<typeof readEvidenceLines>
/**
 * footer stays undefined when the server sends none, which differs from a footer whose total is
 * missing.
 */
export const readEvidenceLines = (page: JsonFields) => ({
  lines: page.list('lines', readEvidenceLine, 'skip'),
  footer: page.object(
    'footer',
    (footer) => ({ printedTotal: footer.number('printed_total', 'grand_total', 'total', 'jod') }),
    'skip',
  ),
  pageCount: page.wholeNumber('page_count') ?? 1,
})

/** All papers of a shop's day, sealed together. */
export type DayBundle = ReturnType<typeof readDayBundle>
export const readDayBundle = (bundle: JsonFields) => ({
  bundleHash: bundle.text('bundle_hash'),
  sealedAt: timeIn(bundle, 'sealed_at'),
  pages: bundle.list('pages', readBundlePage, 'skip'),
})

export type ExportStatus = 'running' | 'ready' | 'failed' | 'anjaan'
/**
 * 'anjaan' is left out because it is what any other status turns into.
 */
const EXPORTS: readonly ExportStatus[] = ['running', 'ready', 'failed']

export type ExportJob = ReturnType<typeof readExportJob>
export function readExportJob(job: JsonFields) {
  const status = job.text('status')
  const progress = job.object('progress', (done) => ({
    daysDone: done.wholeNumber('days_done') ?? 0,
    daysTotal: done.wholeNumber('days_total') ?? 0,
    pages: done.wholeNumber('pages') ?? 0,
  }))
  // A job without progress reads 0 of 0 days, so a share worked out from it must allow for a total
  // of zero.
  return {
    exportId: job.text('export_id') ?? '',
    status: EXPORTS.find((known) => known === status) ?? 'anjaan',
    progress: progress ?? { daysDone: 0, daysTotal: 0, pages: 0 },
    canRestart: job.isTrue('can_restart'),
    downloadUrl: job.text('download_url'),
    expiresAt: timeIn(job, 'expires_at'),
    messageHi: job.text('message_hi'),
  }
}

/** Anything but a text is a fault; a text that is no time counts as none. */
function timeIn(fields: JsonFields, key: string): Date | undefined {
  return fields.text(key) ? fields.anyDateTime(key) : undefined
}
