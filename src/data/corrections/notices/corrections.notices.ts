import { isUuid } from '#core/ids/uuid.ts'
import { readIsoDay } from '#core/time/businessDay.ts'
import { areUuids, isLiveNotice, isSha256 } from '#data/chat/notices/liveNotice.ts'
import type { Notices, Say } from '#data/chat/notices/Notices.ts'
import { isWholeFrom, objectOrEmpty } from '#data/chat/notices/NoticeWords.ts'
import { correctionQuestion } from '../correctionQuestion.ts'
import { correctionNoticeTexts } from './texts/index.ts'

/** The desk asks whether a date is right, or has been told. As it was written when somebody else seems to ask. */
const dateConfirmation =
  (key: string): Say =>
  (_, { configText }, { kind, senderId, metadata, replyToId, body }) => {
    const { date } = objectOrEmpty(metadata.params)
    const isAsked = kind === 'system' && !senderId && metadata.financial_status === 'blocked'
    if (!isAsked || !areUuids(metadata.job_id, replyToId) || !readIsoDay(date)) return body
    return configText(key, { date: String(date) })
  }

/** The desk asks for the amount of one row that it has marked on a picture of the page. */
const amountRequest: Say = (_, { configText }, message) => {
  const { metadata, attachments, replyToId, body } = message
  const { source_message_id, media_id, job_id, notice_id, row } = metadata
  const isIssue =
    metadata.kind === 'correction_issue' &&
    metadata.financial_status === 'not_applied' &&
    metadata.issue_code === 'amount_mismatch' &&
    isSha256(metadata.context_revision) &&
    isWholeFrom(row, 1, 1000)
  const [picture, second] = attachments
  const path = `/api/sales/smart-sale/correction-source-issues/${job_id}/notices/${notice_id}/review.png`
  const isPicture =
    picture?.kind === 'image' && picture.mime === 'image/png' && picture.name === 'source-issue-review.png'
  const isOfPage = areUuids(source_message_id, media_id, job_id, notice_id) && replyToId === source_message_id
  const isWhole = isLiveNotice(message) && isUuid(message.id) && isUuid(message.groupId) && isIssue && isOfPage
  if (!isWhole || !isPicture || second || picture.url !== path) return body
  return configText('correction.amount_reply_requested', { row: row as number })
}

/** The desk asks for a figure of a day, as a photo shows it. */
const dayQuestion: Say = (_, { configText, dayOf, of }, message) => {
  const target = correctionQuestion(message)?.target
  const day = dayOf(target?.businessDay)
  return (
    target &&
    day &&
    configText(message.metadata.message_key as string, { day, field: of(correctionNoticeTexts)[target.field] })
  )
}

export default {
  'correction.amount_reply_requested': amountRequest,
  'correction.day_source_reply_requested': dayQuestion,
  sale_date_confirmation_requested: dateConfirmation('correction.date_ask'),
  sale_date_confirmed_review_pending: dateConfirmation('correction.date_pending'),
} satisfies Notices
