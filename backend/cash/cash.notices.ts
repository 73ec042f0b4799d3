/*
 * Sample contents for the cash messages of the chat, each built from the day and ids that the
 * caller supplies.
 */
import type { Notices } from '../chat/notices.ts'
import { REPORTED } from '../sales/demoSales.ts'

export default {
  // The total has to agree with the notes: 2 × 500 + 3 × 100 = 1300.
  cash_count_recorded: ({ day, id }) => ({
    params: {
      receipt_id: id('receipt'),
      purpose: 'night',
      business_date: day,
      total_rupees: 1300,
      denominations: { '500': 2, '100': 3 },
    },
    metadata: { cash_count_receipt_id: id('receipt') },
    body: 'Raat ki ginti darj hui',
  }),
  munim_cash_summary: ({ day }) => ({
    params: { date: day, cash: REPORTED.cash, upi: REPORTED.upi, basis: 'sum_confirmed', state: 'confirmed' },
    body: 'Cash ka hisaab',
  }),
  munim_cash_summary_date_hold: () => ({
    params: { state: 'date_held', reason: 'date_unread' },
    body: 'Cash ki tareekh saaf nahi',
  }),
} satisfies Notices
