import { areUuids } from '#core/ids/uuid.ts'
import { readIsoDay } from '#core/time/businessDay.ts'
import type { Notices, Say } from '#data/chat/chat/notices/Notices.ts'
import { objectOrEmpty } from '#data/chat/chat/notices/NoticeWords.ts'
import { correctionQuestion } from '../correctionQuestion.ts'
import { noticeFromMessage } from '../saleCorrectionNotice.ts'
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
  const notice = noticeFromMessage(message)
  return notice ? configText('correction.amount_reply_requested', { row: notice.row }) : message.body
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
