/*
 * Holds the figures of one told report and the two notices that speak of it, one for the recording
 * and one for the review. The chat's story and the stored demo declarations both draw on these
 * constants, so a change here reaches both and keeps them in agreement.
 */
import { toPaise } from '#core/money/rupees.ts'
import { REPORTED } from '../sales/demoSales.ts'
import type { Notices } from './notices.ts'

/** What the story's salesman says of a day, in paise. */
export const demoReport = {
  cash_received_paise: toPaise(REPORTED.cash),
  digital_total_paise: toPaise(REPORTED.upi),
  cash_expense_paise: 30_000,
  non_cash_expense_paise: 0,
  handed_over_paise: 2_000_000,
  net_reported_cash_paise: 715_000,
}
/** What he has counted before his second version. */
export const DEMO_COUNT = 715_000
/** And what the manager asks about it. */
export const DEMO_QUESTION = 'Kharch ka bill kahan hai?'

export default {
  // The one digital entry repeats the digital total, so the parts add up to the sum.
  daily_declaration_recorded: ({ day, id }) => ({
    params: {
      declaration_id: id('declaration'),
      business_date: day,
      version: 1,
      actor_role: 'salesman',
      ...demoReport,
      digital: [{ provider: 'upi', amount_paise: demoReport.digital_total_paise }],
      reconciliation_status: 'match',
      review_state: 'submitted',
      financial_effect: 'none',
    },
    metadata: { daily_declaration_id: id('declaration') },
    body: 'Din ki report',
  }),
  // Asks for the same 'declaration' id as the notice above; that is what ties the review to its
  // report.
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
} satisfies Notices
