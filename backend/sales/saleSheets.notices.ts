/*
 * Gives each kind of chat notice about sale sheets a sample body and, where it has them, params.
 * An entry is a function, so that those tied to a day, a photo or a job can take these from the
 * caller, while the rest return fixed values. `satisfies` checks the entries against Notices and
 * still keeps their exact keys in the type.
 */
import type { Notices } from '../chat/notices.ts'

export default {
  sale_sheet_reading: () => ({
    params: { category: 'non_beer', category_guessed: true },
    body: 'Parcha padha ja raha hai',
  }),
  sale_sheet_failed: () => ({ params: { reason: 'photo_unreadable' }, body: 'Photo saaf nahi hai' }),
  // Both counts are 4 and so is the number of names: none of the rows read was known, hence
  // nothing is entered.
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
  // The amount is text with two decimals here, while the notices of waiting, approved, rejected
  // and reverted sheets give a number.
  sale_posted: ({ day }) => ({
    params: { date: day, items: 64, bottles: 214, amount: '41250.50' },
    body: 'Sale darj ho gayi',
  }),
  sale_page_no_sales: ({ day }) => ({ params: { date: day }, body: 'Is panne par koi bikri nahi' }),
  // The figures belong together: 8 sold at 150 make the expected 1200, while 1100 was found.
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
  // The first row at hand is 21, so rows 1 to 20 are the missing ones.
  page_set_incomplete: ({ day }) => ({
    params: { date: day, missing_from: 1, missing_to: 20, first_row_no: 21 },
    body: 'Pehla panna baaki hai',
  }),
  page_set_waiting: ({ day }) => ({
    params: { date: day, size_ml: 180, first_row_no: 1, last_row_no: 20 },
    body: 'Baaki panne bhejein',
  }),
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
  // The second page has an empty date and keeps the written one in date_text, as February has no
  // 31st.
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
  // The printed date is fixed and the expected one is the caller's day, so the two disagree for
  // any other day.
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
  // The second missing page has no size_ml, so whoever reads the list must cope without it.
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
} satisfies Notices
