import type { IsoDay } from '#core/time/businessDay.ts'
import type { NewMessage } from './Group.ts'

type Fields = Readonly<Record<string, unknown>>

/** What a notice is about. */
export interface NoticeGround {
  readonly day: IsoDay
  /** The photographed page, a message with one photo. */
  readonly source: { readonly messageId: string; readonly mediaId: string }
  /** The same id for the same name. */
  readonly id: (name: string) => string
}

interface Notice {
  readonly params?: Fields
  readonly metadata?: Fields
  /** What an app that doesn't know the key shows. */
  readonly body?: string
  readonly attachments?: readonly Fields[]
  /** It answers the page that it is about. */
  readonly isReply?: boolean
}

/** One whole notice of each key, with exactly the fields that the server sends. */
export const notices: Readonly<Record<string, (about: NoticeGround) => Notice>> = {
  sale_sheet_reading: () => ({
    params: { category: 'non_beer', category_guessed: true },
    body: 'Parcha padha ja raha hai',
  }),
  sale_sheet_failed: () => ({ params: { reason: 'photo_unreadable' }, body: 'Photo saaf nahi hai' }),
  parcha_nothing_entered: () => ({
    params: {
      read_count: 4,
      unknown_count: 4,
      unknown_products: ['Old Fort 90', 'Blue Hill 375', 'Golden Crown 750', 'White Pearl'],
    },
    body: 'Parche se kuch darj nahi hua',
  }),
  sale_sheet_pending_approval: () => ({
    params: { amount: 41_250, bottles: 214, review_count: 2, no_stock_count: 1 },
    body: 'Sale manzoori ke liye taiyaar hai',
  }),
  sale_posted: ({ day }) => ({
    params: { date: day, items: 64, bottles: 214, amount: '41250.50' },
    body: 'Sale darj ho gayi',
  }),
  sale_page_no_sales: ({ day }) => ({ params: { date: day }, body: 'Is panne par koi bikri nahi' }),
  sale_needs_correction: ({ day }) => ({
    params: { date: day },
    metadata: {
      problems: [
        {
          issue_code: 'amount_mismatch',
          row_no: 7,
          product: 'Mayurgarh 180',
          expected: 1200,
          found: 1100,
          params: { sale: 8, rate: 150 },
        },
      ],
    },
    body: 'Parche mein galti hai',
  }),
  page_set_incomplete: ({ day }) => ({
    params: { date: day, missing_from: 1, missing_to: 20, first_row_no: 21 },
    body: 'Pehla panna baaki hai',
  }),
  page_set_waiting: ({ day }) => ({
    params: { date: day, size_ml: 180, first_row_no: 1, last_row_no: 20 },
    body: 'Baaki panne bhejein',
  }),
  shop_stock_not_ready: ({ source }) => ({
    params: { setup: 'missing', media_id: source.mediaId },
    metadata: { actions: ['register', 'bill', 'ignore'] },
    body: 'Stock set nahi hai',
  }),
  stock_applied: () => ({ body: 'Aapka stock taiyaar hai' }),
  parcha_template_ready: () => ({ body: 'Parcha taiyaar hai' }),
  sale_sheet_approved: () => ({ params: { amount: 41_250 }, body: 'Sale manzoor ho gayi' }),
  sale_rejected: () => ({
    params: { amount: 9200, items: 12, reason: 'Galat tareekh', by: 'Vikram Rao' },
    body: 'Sale radd hui',
  }),
  sale_reverted: () => ({
    params: { amount: 9000, amount_before: 9200, by: 'Vikram Rao' },
    body: 'Sale dobara kholi gayi',
  }),
  stock_setup_questions: () => ({
    params: {
      questions: [
        {
          issue_code: 'closing_mismatch',
          page_no: 2,
          row_no: 5,
          product: 'Bluekite 650',
          opening: 24,
          receipt: 12,
          sale: 20,
          expected: 16,
          found: 14,
        },
        { issue_code: 'photo_unclear', page_no: 3, note: 'neeche ka hissa' },
      ],
    },
    body: 'Stock ke sawaal',
  }),
  munim_cash_summary: ({ day }) => ({
    params: { date: day, cash: 27_450, upi: 18_200.5, basis: 'sum_confirmed', state: 'confirmed' },
    body: 'Cash ka hisaab',
  }),
  munim_cash_summary_date_hold: () => ({
    params: { state: 'date_held', reason: 'date_unread' },
    body: 'Cash ki tareekh saaf nahi',
  }),
  date_set_mismatch: ({ day }) => ({
    params: {
      pages: [
        { page_number: 1, size_ml: 180, date: day, posted: true },
        { page_number: 2, size_ml: 180, date: '', date_text: '31/2' },
      ],
      burst_id: 'burst-1',
    },
    body: 'Panno ki tareekh alag hai',
  }),
  receipt_mismatch: () => ({
    params: { row_no: 4, product: 'Golden Crown 750', expected: 0, found: 24 },
    body: 'Maal ka bill nahi mila',
  }),
  photo_not_sale_sheet: ({ source }) => ({
    params: { media_id: source.mediaId },
    metadata: { actions: ['register', 'bill', 'ignore'] },
    body: 'Yeh photo sale sheet nahi hai',
  }),
  photo_not_document: () => ({ body: 'Is photo mein kuch likha nahi hai' }),
  sale_sheet_handover: () => ({ body: 'Team padh rahi hai' }),
  sale_sheet_handover_again: () => ({ body: 'Team dobara padh rahi hai' }),
  sale_date_needs_review: ({ day, source, id }) => ({
    params: {
      source_message_id: source.messageId,
      job_id: id('job'),
      reason: 'date_business_day_mismatch',
      expected_date: day,
      printed_date: '2026-01-02',
      page: 1,
      pages: 3,
    },
    metadata: { job_id: id('job') },
    body: 'Tareekh jaanchni hai',
    isReply: true,
  }),
  sale_sheet_master_mrp_updated: () => ({ body: 'MRP badla gaya' }),
  cash_count_recorded: ({ day }) => ({
    params: { purpose: 'night', business_date: day, total_rupees: 1300, denominations: { '500': 2, '100': 3 } },
    body: 'Raat ki ginti darj hui',
  }),
  daily_declaration_recorded: ({ day, id }) => ({
    params: {
      declaration_id: id('declaration'),
      business_date: day,
      version: 1,
      actor_role: 'salesman',
      cash_received_paise: 2_745_000,
      digital_total_paise: 1_820_050,
      cash_expense_paise: 30_000,
      non_cash_expense_paise: 0,
      handed_over_paise: 2_000_000,
      net_reported_cash_paise: 715_000,
      reconciliation_status: 'match',
      review_state: 'submitted',
      financial_effect: 'none',
    },
    metadata: { daily_declaration_id: id('declaration') },
    body: 'Din ki report',
  }),
  daily_declaration_reviewed: ({ day, id }) => ({
    params: {
      declaration_id: id('declaration'),
      review_id: id('review'),
      business_date: day,
      version: 1,
      actor_role: 'manager',
      reconciliation_status: 'match',
      decision: 'acknowledged',
      review_state: 'acknowledged',
      note: 'Theek hai',
    },
    metadata: { daily_declaration_id: id('declaration'), daily_declaration_review_id: id('review') },
    body: 'Report dekhi gayi',
  }),
  'correction.day_source_reply_requested': () => ({ body: 'Is din ki rakam batayein' }),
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
  sale_pages_missing: ({ day }) => ({
    params: { date: day, missing_pages: [{ page_no: 2, size_ml: 650 }, { page_no: 3 }] },
    body: 'Do panne baaki hain',
  }),
  sale_page_quality_review: ({ day, source, id }) => ({
    params: { reason: 'quality_retake', date: day, page_no: 2, size_ml: 180 },
    metadata: {
      kind: 'sale_page_quality_review',
      job_id: id('job'),
      media_id: source.mediaId,
      source_message_id: source.messageId,
      source_sha256: '0'.repeat(64),
    },
    body: 'Panna 2 dobara bhejein',
    isReply: true,
  }),
  sale_date_confirmation_requested: ({ day, id }) => ({
    params: { date: day },
    metadata: { financial_status: 'blocked', job_id: id('job') },
    body: 'Tareekh sahi hai?',
    isReply: true,
  }),
  sale_date_confirmed_review_pending: ({ day, id }) => ({
    params: { date: day },
    metadata: { financial_status: 'blocked', job_id: id('job') },
    body: 'Tareekh mil gayi',
    isReply: true,
  }),
}

/** As the desk posts it. `over` is laid over its params. */
export function noticeOf(key: string, about: NoticeGround, over: Fields = {}): NewMessage {
  const { params = {}, metadata = {}, body = key, attachments = [], isReply } = notices[key]!(about)
  return {
    kind: 'system',
    message_key: key,
    params: { ...params, ...over },
    metadata,
    body,
    attachments: attachments as never,
    reply_to_id: isReply ? about.source.messageId : null,
  }
}
