/*
 * Gives metadata and text for four kinds of notice, made from the day, the source message and the
 * id maker that are passed in. The first carries the whole target of a night's expense total,
 * which DaySources reads back from the metadata when somebody replies.
 */
import { addDays } from '#core/time/businessDay.ts'
import type { Notices } from '../chat/notices.ts'
import { LAST_NIGHT } from './NightForms.ts'

/**
 * The names here are message keys: DaySources.reply takes a question only when its key is the
 * first of them.
 */
export default {
  'correction.day_source_reply_requested': ({ day, source, id }) => ({
    metadata: {
      kind: 'correction_day_source',
      financial_status: 'not_changed',
      notice_id: id('notice'),
      media_id: source.mediaId,
      source_message_id: source.messageId,
      // That of the night which the demo world has written down.
      business_day: addDays(day, -1),
      record_kind: 'night',
      record_id: LAST_NIGHT,
      field: 'expense_total',
    },
    body: 'Is din ki rakam batayein',
    isReply: true,
  }),
  'correction.amount_reply_requested': ({ source, id }) => ({
    metadata: {
      kind: 'correction_issue',
      financial_status: 'not_applied',
      issue_code: 'amount_mismatch',
      source_message_id: source.messageId,
      media_id: source.mediaId,
      job_id: id('job'),
      notice_id: id('notice'),
      context_revision: 'a'.repeat(64),
      row: 7,
    },
    attachments: [
      {
        media_id: id('marked page'),
        url: `/api/sales/smart-sale/correction-source-issues/${id('job')}/notices/${id('notice')}/review.png`,
        kind: 'image',
        name: 'source-issue-review.png',
        mime: 'image/png',
        size: 40_000,
      },
    ],
    body: 'Pankti 7 ki rakam batayein',
    isReply: true,
  }),
  sale_date_confirmation_requested: ({ day, id }) => ({
    params: { date: day },
    metadata: { financial_status: 'blocked', job_id: id('job') },
    body: 'Tareekh sahi hai?',
    isReply: true,
  }),
  // Has the same metadata as the question before it: with the date confirmed, the financial status
  // is still blocked.
  sale_date_confirmed_review_pending: ({ day, id }) => ({
    params: { date: day },
    metadata: { financial_status: 'blocked', job_id: id('job') },
    body: 'Tareekh mil gayi',
    isReply: true,
  }),
} satisfies Notices
