/*
 * Builds two notices with fixed sample content: a question about a photographed page and a message
 * that a report is ready. The question has two forms, chosen by one param: which day a cash sheet
 * belongs to, or whether row 7 says 12 or 17. The row question also carries a card whose versions
 * offer the same two choices in three forms of language, while the day question leaves the answer
 * to be written.
 */
import { addDays } from '#core/time/businessDay.ts'
import type { Notice, Notices } from '../chat/notices.ts'

/** As in a build without settings of its own: the app opens reports of no other host. */
const REPORT_HOST = 'app.brevanto.example'

/**
 * Reads each triple by position, so the order must stay id, label, reply: the reply is the longer
 * text that names the row.
 */
const choices = (words: readonly (readonly [id: string, label: string, reply: string])[]) =>
  words.map(([id, label, reply]) => ({ id, label, reply }))

/** The same in every language, or the app shows nothing of it. */
const card = {
  contract: 'source-question-card-v1',
  state: 'open',
  versions: {
    hi: {
      text: 'पंक्ति 7 में 12 बोतल बिकीं या 17?',
      choices: choices([
        ['fewer', '12 बोतल', 'पंक्ति 7: 12 बोतल'],
        ['more', '17 बोतल', 'पंक्ति 7: 17 बोतल'],
      ]),
    },
    'hi-Latn': {
      text: 'Pankti 7 mein 12 botal biki ya 17?',
      choices: choices([
        ['fewer', '12 botal', 'Pankti 7: 12 botal'],
        ['more', '17 botal', 'Pankti 7: 17 botal'],
      ]),
    },
    en: {
      text: 'Row 7: were 12 bottles sold, or 17?',
      choices: choices([
        ['fewer', '12 bottles', 'Row 7: 12 bottles'],
        ['more', '17 bottles', 'Row 7: 17 bottles'],
      ]),
    },
  },
}

export default {
  /** With `confirmation_kind` "cash_business_date" among the params it asks of which day a cash sheet is. */
  source_confirmation_question: ({ day, source }, { confirmation_kind: kind }): Notice => {
    // Another kind, or none at all, leads to the row question.
    const asksDay = kind === 'cash_business_date'
    const mediaId = source.mediaId
    const photo = { media_id: mediaId, url: `/api/chat/media/${mediaId}`, kind: 'image', mime: 'image/jpeg' }
    // For the day 2025-03-31 the observed date is 2025-04-01, one day later; the row question has
    // no such params.
    return {
      params: asksDay ? { sale_date: day, observed_written_date: addDays(day, 1) } : {},
      metadata: {
        ops_private_review: true,
        evidence: { contract: 'source-question-photo-v1', source_sha256: 'c'.repeat(64) },
        needs_input: true,
        ...(!asksDay && { source_question_card: card }),
      },
      attachments: [{ ...photo, name: 'page-1.png', size: 180_000 }],
      body: asksDay
        ? 'Cash parchi ki taareekh\nYeh hisaab kis din ka hai?'
        : 'Parcha · Pankti 7\nPankti 7 mein 12 botal biki ya 17?',
    }
  },
  extraction_review_report: ({ id }) => ({
    params: {
      report_id: id('report'),
      web_url: `https://${REPORT_HOST}/day-reports/?report=${id('report')}`,
    },
    metadata: { generated: true },
    body: 'Panne kaise padhe gaye: report taiyaar hai',
  }),
} satisfies Notices
