/*
 * Words the requests to correct a sale, check its date or photograph a page again. Functions that
 * take a whole `ChatMessage` answer only when its ids, reply and status fit together, and
 * otherwise return undefined. `dateReviewText` and `correctionText` work from `params` and give a
 * text in any case, with fewer details when values don't hold. For the problems themselves they
 * rely on `explainProblem` and `readSummary`.
 */
import { isRealUuid } from '#core/ids/isRealUuid.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { readIsoDay } from '#core/time/businessDay.ts'
import type { ChatMessage } from '../ChatMessage.ts'
import { explainProblem } from './issueText.ts'
import { areUuids, isLiveNotice, isSha256 } from './liveNotice.ts'
import { isWholeFrom, linesOf, type NoticeWords, objectOrEmpty } from './NoticeWords.ts'
import { pageOfSize } from './pageTexts.ts'
import { readSummary } from './readSummary.ts'

/** A page that must be photographed again. Nothing unless it fits together: a wrong page would be taken twice. */
export function qualityReviewText(message: ChatMessage, w: NoticeWords): string | undefined {
  const { metadata, replyToId } = message
  const { kind, job_id, media_id, source_message_id, source_sha256, params } = metadata
  // The reply must point to the same message that the metadata calls the source, so that the
  // notice stands under the photo it is about.
  const isWhole = areUuids(job_id, media_id, source_message_id) && replyToId === source_message_id
  if (!isLiveNotice(message) || kind !== 'sale_page_quality_review' || !isWhole || !isSha256(source_sha256))
    return undefined
  if (!isJsonObject(params) || params.reason !== 'quality_retake') return undefined
  const { date, page_no: page, size_ml: size } = params
  // The date has to equal what `readIsoDay` makes of it, so other spellings of the same day are
  // refused. Year 0000 is refused separately.
  const day = date === readIsoDay(date) && !String(date).startsWith('0000') && w.yearDayOf(date)
  // Size 0 is allowed and means that `pageOfSize` names the page without a size.
  if (!day || !isWholeFrom(page, 1) || !isWholeFrom(size, 0)) return undefined
  return w.configText('message.sale_page_quality_review', { date: day, page: pageOfSize(page, size, w) })
}

/**
 * Also the list of accepted reasons: one that isn't here leaves `dateReviewText` with its first
 * and last lines.
 */
const DATE_REASONS: Readonly<Record<string, string>> = {
  date_business_day_mismatch: 'message.sale_date_review_day_mismatch',
  date_unread: 'message.sale_date_review_unread',
  date_set_mismatch: 'message.sale_date_review_set_mismatch',
}

/** A sale whose date wants a look. Always a text; without the details when they can't be trusted. */
export function dateReviewText(params: JsonObject, w: NoticeWords): string {
  const { configText } = w
  const head = configText('message.sale_date_review')
  const tail = configText('message.sale_date_review_original')
  const { source_message_id, job_id, page, pages } = params
  const reason = String(params.reason)
  const isJob = typeof job_id === 'string' && job_id.trim() !== '' && job_id.length <= 256
  // Source, job and reason are required together. If one fails, no date or page is shown, even if
  // those values are fine.
  if (!isRealUuid(source_message_id) || !isJob || !Object.hasOwn(DATE_REASONS, reason)) return linesOf(head, tail)
  // The total is optional but can't be below the page: 3 of 5 is shown as " / 5" after the page
  // number, while 5 of 3 drops the page line altogether. Both stop at 1000.
  const isPage = isWholeFrom(page, 1, 1000) && (pages === undefined || isWholeFrom(pages, page, 1000))
  return linesOf(
    head,
    configText(DATE_REASONS[reason]!),
    named('expected', w.dayOf(params.expected_date), w),
    named('printed', w.dayOf(params.printed_date), w),
    isPage && w.notices.pageNumber(String(page)) + (pages === undefined ? '' : ` / ${pages}`),
    tail,
  )
}

/**
 * Gives undefined without a day, so that `linesOf` gets no label with nothing behind it.
 */
const named = (which: 'expected' | 'printed', day: string | undefined, w: NoticeWords) =>
  day && `${w.configText(`message.sale_date_review_${which}`)}: ${day}`

/** What is wrong with a sale, and what to do about it. Always a text. */
export function correctionText(params: JsonObject, metadata: JsonObject, w: NoticeWords): string {
  const problems: readonly unknown[] = Array.isArray(metadata.problems) ? metadata.problems : []
  // A lone problem may have a text of its own; with two or more, `only` stays empty and the tests
  // on its code fail.
  const only = problems.length === 1 ? objectOrEmpty(problems[0]) : {}
  // Comes before the test for `read`, so a lone mismatch of the day is told as a question about
  // the date even when the page has been read.
  if (only.issue_code === 'date_business_day_mismatch') return dayMismatch(only, w)
  if (isJsonObject(params.read)) return readSummary(params.read, { params, metadata, problems }, w)
  // Without problems the general text takes the place of the list, so the heading is still
  // followed by something.
  const lines = problems.length ? problems.map((problem) => explainProblem(problem, w)) : [w.generic]
  const burst = objectOrEmpty(only.params).burst_id ?? params.burst_id
  // Returned without heading and bullets: the summary of dates has several lines of its own, with
  // its own opening and ending.
  if (only.issue_code === 'date_set_mismatch' && burst) return linesOf(...lines)
  const day = w.dayOf(params.date ?? metadata.sale_date)
  const heading = day ? w.sheets.notRecordedMistakes(day) : w.notices.notRecordedMistakes
  return linesOf(heading, ...lines.map((line) => `• ${line}`), w.sheets.correctAndSendAgain)
}

function dayMismatch(problem: JsonObject, w: NoticeWords): string {
  // The dates in `params` win, and `expected` and `found` serve where those are undefined. A date
  // that can't be read loses its line, but the question is still asked.
  const { expected_date = problem.expected, printed_date = problem.found, page } = objectOrEmpty(problem.params)
  return linesOf(
    w.configText('message.sale_date_review'),
    w.configText('message.sale_date_review_day_mismatch'),
    named('expected', w.yearDayOf(expected_date), w),
    named('printed', w.yearDayOf(printed_date), w),
    isWholeFrom(page, 1, 1000) && w.notices.pageNumber(String(page)),
    w.configText('message.sale_date_review_original'),
  )
}

/** The desk asks whether a date is right, or has been told. Nothing when somebody else seems to ask. */
export function dateConfirmationText(message: ChatMessage, key: string, w: NoticeWords): string | undefined {
  const { kind, senderId, metadata, replyToId } = message
  const { date } = objectOrEmpty(metadata.params)
  // The question must come from the system, have no sender and concern a blocked sale, so a
  // member's message with the same metadata gets no such text.
  const isAsked = kind === 'system' && !senderId && metadata.financial_status === 'blocked'
  if (!isAsked || !areUuids(metadata.job_id, replyToId) || !readIsoDay(date)) return undefined
  // The date goes in as it was given; `readIsoDay` above serves only as a test.
  return w.configText(key, { date: String(date) })
}

/** The desk asks for the amount of one row that it has marked on a picture of the page. */
export function amountRequestText(message: ChatMessage, w: NoticeWords): string | undefined {
  const { metadata, attachments, replyToId } = message
  const { source_message_id, media_id, job_id, notice_id, row } = metadata
  // The request holds only while the amount is not applied and the message names one row from 1 to
  // 1000.
  const isIssue =
    metadata.kind === 'correction_issue' &&
    metadata.financial_status === 'not_applied' &&
    metadata.issue_code === 'amount_mismatch' &&
    isSha256(metadata.context_revision) &&
    isWholeFrom(row, 1, 1000)
  const [picture, second] = attachments
  // Built from the ids before they are checked, but compared only after `isWhole` has confirmed
  // them. The match ties the picture to this job and this notice.
  const path = `/api/sales/smart-sale/correction-source-issues/${job_id}/notices/${notice_id}/review.png`
  const isPicture =
    picture?.kind === 'image' && picture.mime === 'image/png' && picture.name === 'source-issue-review.png'
  const isOfPage = areUuids(source_message_id, media_id, job_id, notice_id) && replyToId === source_message_id
  const isWhole = isLiveNotice(message) && isUuid(message.id) && isUuid(message.groupId) && isIssue && isOfPage
  // Exactly one picture is accepted. A second attachment refuses the request, because it would be
  // unclear which one shows the marked row.
  if (!isWhole || !isPicture || second || picture.url !== path) return undefined
  return w.configText('correction.amount_reply_requested', { row: row as number })
}
