/*
 * Asks the server for one part of a group's photographed papers and turns the answer into a view,
 * or into nothing. A query that passes isValidQuery is sent through ChatApi, with
 * readPhotoManifest as the reader of the answer. The reader checks whose answer it is, then the
 * cursors, then the rows, because rows are measured against the throughSeq that the cursors give.
 * Each check throws through `demand`, so a single bad field drops the whole answer. To go on, a
 * caller puts the next cursors and throughSeq of one view into the following query.
 */
import { InApp } from '#core/InApp.ts'
import { isRealUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import { ChatApi, type ChatApiResult } from '../chat/ChatApi.ts'

/** Which part of a group's papers is asked for. Each list goes on after the last message that it has covered. */
export interface PhotoManifestQuery {
  /** "" for all of them. */
  readonly date: IsoDay | ''
  readonly afterSeq: number
  readonly unknownAfterSeq: number
  /** The newest message to look at; 0 for the newest there is. */
  readonly throughSeq: number
  readonly limit: number
}

export interface PhotoManifestView {
  readonly sources: readonly PhotoManifestSource[]
  /** Of no certain day yet. */
  readonly unknownDateSources: readonly PhotoManifestSource[]
  /**
   * Goes into the next query as afterSeq, with unknownNextAfterSeq as unknownAfterSeq.
   */
  readonly nextAfterSeq: number
  readonly unknownNextAfterSeq: number
  /**
   * The end that the server settled on. Repeat it in later queries, so that the parts belong to
   * one fixed stretch of messages.
   */
  readonly throughSeq: number
  readonly hasMore: boolean
  readonly unknownHasMore: boolean
}

/** A photographed paper, and how far the server has come with it. */
export type PhotoManifestSource = ReturnType<typeof readSource>

const CONTRACT = 'chat-photo-manifest-v1'
/**
 * The longest text that still passes, counted in UTF-16 units as `length` does.
 */
const LONGEST_TEXT = 1025
const LONGEST_ROLE = 129
const MOST_ROLES = 12
/**
 * Multiplied by the limit of the query: with a limit of 50, each of the two lists may hold up to
 * 1200 rows.
 */
const MOST_PER_MESSAGE = 24

export class PhotoManifestService extends InApp {
  private readonly api = this.app.get(ChatApi)

  /** Status 502: the answer isn't whole or doesn't belong to the question. Half a list would look complete. */
  async fetch(groupId: string, query: PhotoManifestQuery): Promise<ChatApiResult<PhotoManifestView>> {
    // Answered here, without a call to the server.
    if (!isValidQuery(query)) return { status: 400 }
    // Spreading an empty date adds no key, so business_date is left out of the address altogether.
    // The answer must then have it empty, null or absent.
    const values = new URLSearchParams({
      ...(query.date && { business_date: query.date }),
      after_seq: `${query.afterSeq}`,
      unknown_after_seq: `${query.unknownAfterSeq}`,
      through_seq: `${query.throughSeq}`,
      limit: `${query.limit}`,
    })
    // The reader gets the same group and query that were sent, which lets it tell an answer to
    // another question.
    return this.api.call(
      { method: 'GET', path: `/api/chat/groups/${encodeURIComponent(groupId)}/photo-manifest?${values}` },
      (answer) => readPhotoManifest(answer, groupId, query),
    )
  }
}

/**
 * NaN fails too, since each comparison with it is false.
 */
export function isValidQuery({ date, afterSeq, unknownAfterSeq, throughSeq, limit }: PhotoManifestQuery): boolean {
  // The end may not lie before either cursor: with cursors 5 and 20, a throughSeq of 19 is refused
  // and 20 passes.
  const newest = Math.max(afterSeq, unknownAfterSeq)
  return (
    (date === '' || readIsoDay(date) !== undefined) &&
    Math.min(afterSeq, unknownAfterSeq, throughSeq) >= 0 &&
    (throughSeq === 0 || throughSeq >= newest) &&
    limit >= 1 &&
    limit <= 100
  )
}

/**
 * Throws a TypeError at the first thing that doesn't fit, and never returns a partial view.
 */
export function readPhotoManifest(
  { json: answer }: JsonFields,
  groupId: string,
  query: PhotoManifestQuery,
): PhotoManifestView {
  // The group is compared letter by letter, so an id in another case doesn't fit. The shop isn't
  // known here, so just the form of its id is checked.
  const isOfGroup = answer.contract === CONTRACT && answer.group_id === groupId && isRealUuid(answer.shop_id)
  demand(isOfGroup && textIn(answer, 'business_date') === query.date, 'Invalid manifest scope')
  const cursors = readCursors(answer, query)
  const { throughSeq } = cursors
  // Shared by both lists: a paper that stands twice in one, or once in each, spoils the answer.
  const seen = new Set<string>()
  const rows = (key: string, isDated: boolean) => {
    // null is an empty list, but a missing key stays undefined and fails the next check.
    const list = answer[key] === null ? [] : answer[key]
    demand(Array.isArray(list) && list.length <= MOST_PER_MESSAGE * query.limit, 'Invalid manifest sources')
    return (list as unknown[]).map((row) => {
      demand(isJsonObject(row), 'Invalid manifest source')
      const source = readSource(row as JsonObject)
      // A dated row must have a day and an undated one must have none. When a day was asked for, a
      // dated row must also be of that day or of a period around it; undated rows are let through,
      // as nobody can say that they don't belong.
      const isInScope =
        source.messageSeq > 0 &&
        source.messageSeq <= throughSeq &&
        !seen.has(source.mediaId) &&
        (source.businessDate !== '') === isDated &&
        (!isDated || !query.date || coversDay(source, query.date))
      demand(isInScope, 'Invalid manifest source scope')
      seen.add(source.mediaId)
      return source
    })
  }
  return {
    sources: rows('sources', true),
    unknownDateSources: rows('unknown_date_sources', false),
    ...cursors,
  }
}

function readCursors(answer: JsonObject, query: PhotoManifestQuery) {
  const throughSeq = seqIn(answer, 'through_seq')
  const after = seqIn(answer, 'after_seq')
  const unknownAfter = seqIn(answer, 'unknown_after_seq')
  const nextAfterSeq = seqIn(answer, 'next_after_seq')
  const unknownNextAfterSeq = seqIn(answer, 'unknown_next_after_seq')
  const { has_more: hasMore, unknown_has_more: unknownHasMore } = answer
  // `more` must be exactly whether the list stopped before the end: from 5 to 20 of 40 it has to
  // be true, at 40 false. A list that claims more without moving on is refused, because a caller
  // who follows the cursors would ask for the same part for ever. Asking again from the end is
  // fine: 40, 40 and false fit.
  const fits = (from: number, next: number, more: unknown) =>
    next >= from && next <= throughSeq && more === next < throughSeq && (!more || next > from)
  // Without a date, the undated list must start at afterSeq like the dated one; with a date it has
  // its own start.
  demand(
    after === query.afterSeq &&
      unknownAfter === (query.date ? query.unknownAfterSeq : query.afterSeq) &&
      (query.throughSeq === 0 || throughSeq === query.throughSeq) &&
      fits(after, nextAfterSeq, hasMore) &&
      fits(unknownAfter, unknownNextAfterSeq, unknownHasMore),
    'Invalid manifest cursor',
  )
  // Both flags have been compared with booleans by now, so `=== true` just gives them their type.
  return {
    throughSeq,
    nextAfterSeq,
    unknownNextAfterSeq,
    hasMore: hasMore === true,
    unknownHasMore: unknownHasMore === true,
  }
}

/**
 * The two ids and message_seq must be there. The other fields may be null or missing and become
 * '', 0 or an empty list.
 */
function readSource(row: JsonObject) {
  const text = (key: string) => textIn(row, key)
  // Checked like the others, and of no use here.
  for (const key of ['date_authority', 'business_period_state', 'check_status']) text(key)
  return {
    messageId: idIn(row, 'message_id'),
    mediaId: idIn(row, 'media_id'),
    messageSeq: seqIn(row, 'message_seq'),
    receiptState: text('receipt_state'),
    identityState: text('identity_state'),
    documentKind: text('document_kind'),
    businessDate: dayIn(row, 'business_date'),
    moneyReviewState: text('money_review_state'),
    periodStart: dayIn(row, 'business_period_start'),
    periodEnd: dayIn(row, 'business_period_end'),
    periodLabel: text('period_label'),
    processingState: text('processing_state'),
    businessState: text('business_state'),
    recordId: text('record_id'),
    canonicalJobId: text('canonical_job_id'),
    pageSet: text('page_set'),
    pageRole: text('page_role'),
    precheckReceiptId: text('precheck_receipt_id'),
    observedDateCandidate: text('observed_date_candidate'),
    sizeMl: seqIn({ size_ml: row.size_ml ?? 0 }, 'size_ml'),
    roles: rolesIn(row),
  }
}

/** For a paper of several days, such as a week's summary. */
export const hasPeriod = ({ periodStart, periodEnd }: PhotoManifestSource): boolean =>
  periodStart !== '' && periodEnd !== '' && periodStart < periodEnd

/**
 * Days as year-month-day sort as text just as in the calendar, and both ends of the period count.
 */
const coversDay = (source: PhotoManifestSource, day: IsoDay) =>
  source.businessDate === day || (hasPeriod(source) && source.periodStart <= day && day <= source.periodEnd)

/**
 * Tells the compiler nothing about types, which is why the callers cast after it.
 */
function demand(isRight: boolean, fault: string): void {
  if (!isRight) throw new TypeError(fault)
}

function textIn(json: JsonObject, key: string): string {
  const value = json[key] ?? ''
  demand(typeof value === 'string' && value.length <= LONGEST_TEXT, `Invalid ${key}`)
  return value as string
}

/**
 * Takes whole numbers from 0 up to the largest exact one. It has no default, so readSource puts in
 * the 0 for a missing size_ml itself.
 */
function seqIn(json: JsonObject, key: string): number {
  const { [key]: value } = json
  demand(Number.isSafeInteger(value) && (value as number) >= 0, `Invalid ${key}`)
  return value as number
}

function idIn(json: JsonObject, key: string): string {
  const { [key]: value } = json
  demand(isRealUuid(value), `Invalid ${key}`)
  return value as string
}

/**
 * An empty text passes as it is. Any other must come back from readIsoDay unchanged, so 2026-02-30
 * is refused.
 */
function dayIn(json: JsonObject, key: string): IsoDay | '' {
  const text = textIn(json, key)
  const day = text && readIsoDay(text)
  demand(day === text, `Invalid ${key}`)
  return day ?? ''
}

/**
 * One bad role refuses the whole row, and with it the answer; roles aren't filtered.
 */
function rolesIn(row: JsonObject): readonly string[] {
  const roles = row.roles ?? []
  const isRole = (role: unknown) => typeof role === 'string' && role.length <= LONGEST_ROLE
  demand(Array.isArray(roles) && roles.length <= MOST_ROLES && roles.every(isRole), 'Invalid roles')
  return roles as string[]
}
