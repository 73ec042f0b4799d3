import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { WrongJson } from '#core/json/WrongJson.ts'
import { localTime } from '#core/time/wireTime.ts'
import { SHEET_KINDS } from './sheetKinds.ts'

const JOB_STATUSES = ['none', 'queued', 'uploading', 'polling', 'done', 'failed', 'refused', 'held'] as const
/** How far the server is with a sheet. */
export type JobStatus = (typeof JOB_STATUSES)[number]

const SUBMIT_STATUSES = [
  'idle',
  'sending',
  'sent',
  'timeout',
  'noServer',
  'unverified',
  'refused',
  'failed',
  'error',
] as const
/** How the register was last sent to the desk. */
export type SubmitStatus = (typeof SUBMIT_STATUSES)[number]

/** `file` lies in the shop's folder. */
export type ScanPage = Readonly<ReturnType<typeof readPage>>
/** What the server has read on one page. */
export type PageResult = Readonly<ReturnType<typeof readResult>>
/** One of a shop's sheets, with its pages in their order. */
export type SizeSheet = Readonly<ReturnType<typeof readSheet>>
/** A row that the desk doesn't take as it is. */
export type RejectedRowRef = Readonly<ReturnType<typeof readRejected>>
/** What the desk said last. */
export type SubmitView = Readonly<ReturnType<typeof readSubmit>>

/** All sheets of one shop's register, until the desk has them. */
export interface StockScanSetup {
  readonly shopId: string
  readonly createdAt: Date
  /** One for each kind, in their order. */
  readonly sheets: readonly SizeSheet[]
  readonly submit: SubmitView
  readonly sentAll: boolean
}

const text = (json: JsonFields, key: string): string => json.anyText(key) ?? ''
const whole = (json: JsonFields, key: string): number => json.wholeNumber(key) ?? 0

const readPage = (json: JsonFields) => ({
  file: text(json, 'file'),
  capturedAt: json.anyDateTime('captured_at') ?? new Date(0),
  width: whole(json, 'w'),
  height: whole(json, 'h'),
  bytes: whole(json, 'bytes'),
  source: json.anyText('source') ?? 'mlkit',
  /** It came back black and white. */
  binarised: json.isTrue('binarised'),
  upscaleSkipped: json.isTrue('upscale_skipped'),
})

const pageJson = (page: ScanPage): JsonObject => ({
  file: page.file,
  captured_at: localTime(page.capturedAt),
  w: page.width,
  h: page.height,
  bytes: page.bytes,
  source: page.source,
  ...(page.binarised && { binarised: true }),
  ...(page.upscaleSkipped && { upscale_skipped: true }),
})

const readResult = (json: JsonFields) => ({
  rows: whole(json, 'rows'),
  needsReview: whole(json, 'needs_review'),
  warnings: json.texts('warnings') as readonly string[],
  /** Its bottles have this size, and not the sheet's; else ''. */
  mismatchSize: text(json, 'mismatch_size'),
  /** Rows that were left out for that. */
  skipped: whole(json, 'skipped'),
})

const resultJson = ({ rows, needsReview, warnings, mismatchSize, skipped }: PageResult): JsonObject => ({
  rows,
  needs_review: needsReview,
  ...(warnings.length > 0 && { warnings }),
  ...(mismatchSize && { mismatch_size: mismatchSize }),
  ...(skipped > 0 && { skipped }),
})

const readSheet = (json: JsonFields, kind: string) => ({
  kind,
  pages: json
    .list('pages', (page) => page, 'skip')
    .flatMap((page) => (typeof page.json.file === 'string' ? [readPage(page)] : [])) as readonly ScanPage[],
  status: JOB_STATUSES.find((status) => status === json.value('status')) ?? 'none',
  jobId: json.anyText('job_id'),
  /** The same for the same pages. */
  uploadId: json.anyText('upload_id'),
  sessionId: json.anyText('session_id'),
  /** The server's own words. */
  error: json.anyText('error'),
  /** A `Reason`, or "pageMissing": the photo isn't on the phone any more. */
  reason: json.anyText('reason'),
  /** Failed ones, since the last that worked. */
  attempts: whole(json, 'attempts'),
  nextAt: json.anyDateTime('next_at'),
  /** Not tried again before the network returns or the app starts. */
  parked: json.isTrue('parked'),
  /** The pages aren't those that the server has: whatever it answers is of no use. */
  stale: json.isTrue('stale'),
  results: membersOf(json, 'results').map((one) =>
    readResult(new JsonFields(isJsonObject(one) ? one : {})),
  ) as readonly PageResult[],
  /** The rows as the desk takes them. */
  items: membersOf(json, 'items').filter(isJsonObject) as readonly JsonObject[],
  /** The desk may have its rows, and hasn't said so. Read anew, they would be there twice. */
  mayHaveArrived: json.isTrue('may_have_arrived'),
  /** That went with rows that the desk had refused, and goes so again: refused itself, it would pass for never sent. */
  sentAnyway: json.isTrue('sent_anyway'),
  sent: json.isTrue('sent'),
  sentStatus: text(json, 'sent_status'),
  sentMessage: text(json, 'sent_message'),
})

const sheetJson = (sheet: SizeSheet): JsonObject => ({
  kind: sheet.kind,
  pages: sheet.pages.map(pageJson),
  status: sheet.status,
  job_id: sheet.jobId,
  upload_id: sheet.uploadId,
  session_id: sheet.sessionId,
  error: sheet.error,
  reason: sheet.reason,
  attempts: sheet.attempts,
  next_at: sheet.nextAt && localTime(sheet.nextAt),
  parked: sheet.parked,
  stale: sheet.stale,
  results: sheet.results.map(resultJson),
  items: sheet.items,
  ...(sheet.mayHaveArrived && { may_have_arrived: true }),
  ...(sheet.sentAnyway && { sent_anyway: true }),
  sent: sheet.sent,
  ...(sheet.sentStatus && { sent_status: sheet.sentStatus }),
  ...(sheet.sentMessage && { sent_message: sheet.sentMessage }),
})

const readRejected = (json: JsonFields) => ({
  sheet: text(json, 'sheet'),
  rowNumber: whole(json, 'row_number'),
  brandName: text(json, 'brand_name'),
  size: text(json, 'size'),
  reason: text(json, 'reason'),
  /** Which label shall be photographed: "back", else the front one. */
  face: text(json, 'face'),
  itemId: text(json, 'item_id'),
  /** 0 when nobody knows. */
  page: whole(json, 'page'),
  verified: json.isTrue('verified'),
  reread: json.isTrue('reread'),
})

const readSubmit = (json: JsonFields) => ({
  status: SUBMIT_STATUSES.find((status) => status === json.value('status')) ?? 'idle',
  httpStatus: whole(json, 'http_status'),
  serverStatus: text(json, 'server_status'),
  message: text(json, 'message'),
  /** The server's own words. */
  error: text(json, 'error'),
  /** A `Reason`, or "noRoom": the phone couldn't remember that it was sent. */
  reason: json.anyText('reason'),
  code: text(json, 'code'),
  unverifiedCount: whole(json, 'unverified_count'),
  rejected: json.list('rejected', readRejected, 'skip') as readonly RejectedRowRef[],
  /** It was sent although rows were refused. */
  overrideUsed: json.isTrue('override_used'),
  /** And that has changed nothing. */
  sameAgain: json.isTrue('same_again'),
  /** The one that the answer is about. */
  sheet: text(json, 'sheet'),
})

const submitJson = (view: SubmitView): JsonObject => ({
  // Who finds it after a restart can't know any more whether it has arrived.
  status: view.status === 'sending' ? 'timeout' : view.status,
  http_status: view.httpStatus,
  server_status: view.serverStatus,
  message: view.message,
  error: view.error,
  reason: view.reason,
  code: view.code,
  unverified_count: view.unverifiedCount,
  rejected: view.rejected.map((row) => ({
    sheet: row.sheet,
    row_number: row.rowNumber,
    brand_name: row.brandName,
    size: row.size,
    reason: row.reason,
    face: row.face,
    item_id: row.itemId,
    page: row.page,
    verified: row.verified,
    reread: row.reread,
  })),
  override_used: view.overrideUsed,
  same_again: view.sameAgain,
  sheet: view.sheet,
})

export const NO_ANSWER: SubmitView = readSubmit(new JsonFields({}))

export const newSetup = (shopId: string, createdAt: Date): StockScanSetup => ({
  shopId,
  createdAt,
  sheets: SHEET_KINDS.map(({ key }) => readSheet(new JsonFields({}), key)),
  submit: NO_ANSWER,
  sentAll: false,
})

export const setupJson = ({ shopId, createdAt, sheets, submit, sentAll }: StockScanSetup): JsonObject => ({
  shop_id: shopId,
  created_at: localTime(createdAt),
  sheets: Object.fromEntries(sheets.map((sheet) => [sheet.kind, sheetJson(sheet)])),
  submit: submitJson(submit),
  sent_all: sentAll,
})

/** undefined: it belongs to no shop. Throws when a number or list is none. */
export function readSetup(json: JsonFields, now: Date): StockScanSetup | undefined {
  const shopId = json.anyText('shop_id')
  if (!shopId) return undefined
  const stored = json.value('sheets')
  const byKind = new JsonFields(isJsonObject(stored) ? stored : {})
  const sheets = SHEET_KINDS.map(
    ({ key }) => byKind.object(key, (sheet) => readSheet(sheet, key), 'skip') ?? readSheet(new JsonFields({}), key),
  )
  return {
    shopId,
    createdAt: json.anyDateTime('created_at') ?? now,
    sheets: sheets.some(({ mayHaveArrived }) => mayHaveArrived) ? sheets : withOlderDoubt(sheets, json),
    submit: json.object('submit', readSubmit, 'skip') ?? NO_ANSWER,
    sentAll: json.isTrue('sent_all'),
  }
}

/** Earlier versions wrote it beside the desk's answer, and when the app had died not of which sheet. */
function withOlderDoubt(sheets: readonly SizeSheet[], json: JsonFields): readonly SizeSheet[] {
  const isInDoubt = json.object(
    'submit',
    (submit) => submit.isTrue('may_have_arrived') || submit.value('status') === 'timeout',
    'skip',
  )
  if (!isInDoubt) return sheets
  const kind = json.object('submit', (submit) => text(submit, 'sheet'), 'skip')
  return sheets.map((sheet) => {
    const mayHaveArrived = !sheet.sent && (kind ? sheet.kind === kind : sheet.pages.length > 0)
    return mayHaveArrived ? { ...sheet, mayHaveArrived } : sheet
  })
}

function membersOf(json: JsonFields, key: string): readonly unknown[] {
  const value = json.value(key) ?? []
  if (!Array.isArray(value)) throw new WrongJson(key, 'a list', value)
  return value
}

export const sheetOf = ({ sheets }: StockScanSetup, kind: string): SizeSheet =>
  sheets.find((sheet) => sheet.kind === kind) ?? sheets[0]!

export const pageCount = ({ sheets }: StockScanSetup): number =>
  sheets.reduce((sum, { pages }) => sum + pages.length, 0)

/** The sheet anew, or the setup itself when nothing has changed. */
export function withSheet(
  setup: StockScanSetup,
  kind: string,
  change: (sheet: SizeSheet) => SizeSheet,
): StockScanSetup {
  const before = sheetOf(setup, kind)
  const after = change(before)
  return after === before
    ? setup
    : { ...setup, sheets: setup.sheets.map((sheet) => (sheet === before ? after : sheet)) }
}

/** Only its pages stay: they are read from the beginning. */
export const resetSheet = ({ kind, pages }: SizeSheet): SizeSheet => ({
  ...readSheet(new JsonFields({}), kind),
  pages,
  status: pages.length > 0 ? 'queued' : 'none',
})

/** The server has to hear of it, or is at it. */
export const isWaiting = ({ pages, sent, status }: SizeSheet): boolean =>
  !sent && (isUnderWay(status) || (status === 'queued' && pages.length > 0))

export const isUnderWay = (status: JobStatus): boolean => status === 'uploading' || status === 'polling'
