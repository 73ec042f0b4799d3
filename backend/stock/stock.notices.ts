/*
 * Gives the text, and where needed the parameters and actions, of chat notices about a shop's
 * stock, each under the key by which it is asked for.
 */
import type { Notices } from '../chat/notices.ts'

export default {
  shop_stock_not_ready: ({ source }) => ({
    params: { setup: 'missing', media_id: source.mediaId },
    metadata: { actions: ['register', 'bill', 'ignore'] },
    body: 'Stock set nahi hai',
  }),
  stock_applied: () => ({ body: 'Aapka stock taiyaar hai' }),
  // The first question's figures hold together: 24 + 12 - 20 makes the expected 16, against 14
  // found.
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
} satisfies Notices
