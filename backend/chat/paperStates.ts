import { businessToday } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import type { Attachment } from './ChatMedia.ts'
import type { Message } from './Group.ts'

type Fields = Readonly<Record<string, unknown>>

const identified = { identity_state: 'identified', processing_state: 'completed' }
const sheet = { document_kind: 'sale_sheet', roles: ['sale_sheet'], page_role: 'first' }

/** How far the desk can have come with a paper; one after the other, over and over. */
const STATES: readonly ((id: string, day: string) => Fields)[] = [
  (id, day) => ({
    ...identified,
    ...sheet,
    page_set: 'beer',
    size_ml: 650,
    business_date: day,
    business_state: 'sale_posted',
    record_id: id,
  }),
  (id, day) => ({
    ...identified,
    ...sheet,
    page_set: 'non_beer',
    page_role: 'continuation',
    business_date: day,
    business_state: 'sale_already_included',
    record_id: id,
  }),
  () => ({ identity_state: 'unclassified' }),
  (_id, day) => ({
    ...identified,
    document_kind: 'cash_summary',
    business_date: day,
    business_state: 'money_report_recorded',
  }),
  (id, day) => ({ identity_state: 'identified', ...sheet, observed_date_candidate: day, precheck_receipt_id: id }),
  (_id, day) => ({
    identity_state: 'identified',
    document_kind: 'cash_summary',
    business_date: day,
    business_period_start: `${day.slice(0, 8)}01`,
    business_period_end: day,
    money_review_state: 'declaration_recorded',
  }),
  (_id, day) => ({ identity_state: 'identified', ...sheet, business_date: day, processing_state: 'running' }),
]

/** What the server says of a photo that was sent to a shop's group. `place`: its number among the group's photos. */
export const paperOf = (message: Message, { media_id }: Attachment, place: number): Fields => ({
  message_id: message.id,
  media_id,
  message_seq: message.seq,
  receipt_state: 'received',
  ...STATES[place % STATES.length]!(demoId(`${media_id} record`), businessToday(new Date(message.created_at))),
})
