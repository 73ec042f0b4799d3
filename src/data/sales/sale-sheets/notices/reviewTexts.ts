/*
 * Words two requests to look at a sale page again, which treat bad input in opposite ways. The
 * quality notice gives undefined as soon as an id, the reply link, the hash, the reason, the date
 * or a number is off. The date notice keeps its first and last line in every case, and puts the
 * reason, the two days and the page between them only when the ids and the reason hold.
 */
import { isSha256 } from '#core/ids/sha256.ts'
import { areUuids, isRealUuid } from '#core/ids/uuid.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { readIsoDay } from '#core/time/businessDay.ts'
import { isLiveNotice } from '#data/chat/chat/notices/liveNotice.ts'
import type { Say } from '#data/chat/chat/notices/Notices.ts'
import { isWholeFrom, linesOf, type NoticeWords } from '#data/chat/chat/notices/NoticeWords.ts'
import { pageOfSize } from './pageTexts.ts'

/** A page that must be photographed again. Nothing unless it fits together: a wrong page would be taken twice. */
export const qualityReviewText: Say = (params, w, message) => {
  const { metadata, replyToId } = message
  const { kind, job_id, media_id, source_message_id, source_sha256 } = metadata
  const isWhole = areUuids(job_id, media_id, source_message_id) && replyToId === source_message_id
  if (!isLiveNotice(message) || kind !== 'sale_page_quality_review' || !isWhole || !isSha256(source_sha256))
    return undefined
  if (params.reason !== 'quality_retake') return undefined
  const { date, page_no: page, size_ml: size } = params
  // The date must already stand exactly as readIsoDay gives it back, and a year 0000 is refused on
  // top of that.
  const day = date === readIsoDay(date) && !String(date).startsWith('0000') && w.yearDayOf(date)
  if (!day || !isWholeFrom(page, 1) || !isWholeFrom(size, 0)) return undefined
  return w.configText('message.sale_page_quality_review', { date: day, page: pageOfSize(page, size, w) })
}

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
  // Own keys only: a reason such as "toString" would otherwise find what every object inherits and
  // pass it on as a message key.
  if (!isRealUuid(source_message_id) || !isJob || !Object.hasOwn(DATE_REASONS, reason)) return linesOf(head, tail)
  // The total may be absent but not smaller than the page: page 2 with pages 3 ends in " / 3",
  // page 3 with pages 2 loses its line.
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

export const named = (which: 'expected' | 'printed', day: string | undefined, w: NoticeWords) =>
  day && `${w.configText(`message.sale_date_review_${which}`)}: ${day}`
