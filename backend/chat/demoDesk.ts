/*
 * Tells one long afternoon in a group, message by message, through a teller that adds each one and
 * knows the id of the last. It starts with a photographed page, runs through the notices with
 * figures taken from the told sheets, and goes on to a second declaration, corrections, albums and
 * files. Order matters throughout, because replies point to whatever was told just before them.
 */
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { fullName, type Person } from '../people/People.ts'
import { productNamed } from '../stock/demoGoods.ts'
import type { Attachment } from './ChatMedia.ts'
import { DEMO_COUNT, DEMO_QUESTION } from './declarations.notices.ts'
import type { NewMessage } from './Group.ts'
import { type NoticeGround, noticeOf, notices } from './notices.ts'
import type { ToldSheet } from './toldSheets.ts'

/** Tells the story's next message. */
interface Teller {
  readonly day: IsoDay
  readonly sheets: readonly ToldSheet[]
  readonly add: (message: NewMessage) => void
  readonly say: (person: Person, body: string, more?: NewMessage) => void
  readonly album: (person: Person, count: number, caption: string, lost?: number) => void
  readonly file: (name: string, make: 'drawn' | 'typed') => Attachment
  /** The id of the message told last. */
  readonly last: () => string
  /**
   * The same name has to give the same id, or a review and its declaration would come apart.
   */
  readonly id: (name: string) => string
}

/** An afternoon on which everything happens that the desk can say, and all kinds of papers come. */
export function deskAfternoon(cast: Record<'owner' | 'manager' | 'salesman', Person>, teller: Teller): void {
  const { day, sheets, add, say, album, file, last, id } = teller
  const { owner, manager, salesman } = cast
  const page = file('page-1.png', 'drawn')
  say(salesman, 'Page 1', { kind: 'image', attachments: [page] })
  // Has to follow the page at once, since last() must still be that page's message. The notices
  // speak of the day before the afternoon.
  const about: NoticeGround = { day: addDays(day, -1), source: { messageId: last(), mediaId: page.media_id }, id }
  // What stands in `more` wins over the notice's own fields.
  const tell = (key: string, params?: Record<string, unknown>, more: NewMessage = {}) =>
    add({ ...noticeOf(key, about, params), ...more })

  // That day's sheet isn't approved yet: nothing can match it.
  const unmatched = { reconciliation_status: 'pending', pending_reason: 'sheet_pending_approval' }
  const figures = figuresOf(sheets, about.day)
  // Goes through the keys of the notices themselves, so a new one is told here without being
  // listed. Those at odd places, the second, the fourth and so on, get an actor's name, which
  // shows both forms; a key added in between shifts which ones.
  Object.keys(notices).forEach((key, at) => {
    const params = key.startsWith('daily_declaration_') ? unmatched : figures[key]
    tell(key, params, at % 2 ? { actor_name: 'Parkhi' } : {})
  })
  // Asked for a sheet's date, answered, and confirmed.
  tell('sale_date_needs_review')
  // Turns 2026-03-04 into 04/03/2026, as a person would write it. The reply is to the question
  // just told.
  say(salesman, about.day.split('-').reverse().join('/'), { reply_to_id: last() })
  // last() is read before this message is added, so it answers the date and not itself.
  say(salesman, 'Sahi hai', { reply_to_id: last() })
  // Gives the second version ids of its own, while day and source stay those of the first.
  const ofSecond = { ...about, id: (name: string) => id(`second ${name}`) }
  const second = { version: 2, ...unmatched }
  const counted = { ...second, counted_cash_paise: DEMO_COUNT }
  add({ ...noticeOf('daily_declaration_recorded', ofSecond, counted), actor_name: fullName(salesman) })
  const asked = { ...second, decision: 'questioned', review_state: 'questioned', note: DEMO_QUESTION }
  add({ ...noticeOf('daily_declaration_reviewed', ofSecond, asked), actor_name: fullName(manager) })
  correctionsOf(about).forEach(add)

  const held = { contract: 'paper-review-delivery-v1', mode: 'hold_only', reason: 'document_checks_pending' }
  const hold = { ...held, state: 'pending', financial_status: 'blocked', hold_id: id('hold') }
  say(salesman, '', { kind: 'image', attachments: [file('bill.png', 'drawn')], metadata: { paper_review: hold } })
  album(salesman, 2, '')
  album(salesman, 4, 'Aaj ke chaar panne', 2)
  album(manager, 7, '')
  // Reaches back to the first page of the afternoon, far above, instead of to the last message.
  say(salesman, 'Yeh photo dobara?', { reply_to_id: about.source.messageId })
  say(owner, '', { kind: 'file', attachments: [file('दैनिक बिक्री.pdf', 'typed')] })
  say(manager, 'Dekh liya', { reply_to_id: last() })
  // Takes the preview's address away, so that a file without one is told, too.
  const { thumb_url: _none, ...plain } = file('Rate list 2026.pdf', 'typed')
  say(owner, 'Nayi rate list', { kind: 'file', attachments: [plain] })
  tell('sale_sheet_approved', figures.sale_sheet_approved)
  say(salesman, 'Dhanyavaad', { reply_to_id: last() })
  say(owner, LONG_TEXT)
}

/** Of the day's own sheet, the last one that was approved, and the last one that was sent back. */
function figuresOf(sheets: readonly ToldSheet[], day: IsoDay): Readonly<Record<string, Record<string, unknown>>> {
  // Each find takes the first match, so the sheets must come newest first for these to be the
  // latest. All three must exist: a missing one ends in an error as soon as its amount is read.
  const [waiting, approved, rejected] = [
    sheets.find((sheet) => sheet.day === day)!,
    sheets.find(({ status }) => status === 'approved')!,
    sheets.find(({ status }) => status === 'rejected')!,
  ]
  // The notes have to add up to DEMO_COUNT: 14 × 500 + 100 + 50 = 7,150 rupees, or 715,000 paise.
  // Whoever changes the count must change them as well.
  return {
    sale_sheet_pending_approval: {
      amount: waiting.amount,
      bottles: waiting.bottles,
      review_count: 0,
      no_stock_count: 1,
    },
    sale_sheet_approved: { amount: approved.amount },
    sale_posted: { date: approved.day, items: approved.items, bottles: approved.bottles, amount: approved.amount },
    sale_rejected: { amount: rejected.amount, items: rejected.items, ...rejected.sentBack },
    // A bottle too many stood on it.
    sale_reverted: { amount: approved.amount, amount_before: approved.amount + productNamed('Mayurgarh 750').mrp! },
    cash_count_recorded: { total_rupees: DEMO_COUNT / 100, denominations: { 500: 14, 100: 1, 50: 1 } },
  }
}

/** The forms in which a sale comes back: many problems, what was read, and a missing bill. */
function correctionsOf(about: NoticeGround): readonly NewMessage[] {
  const problems = [
    { issue_code: 'row_unread', row_no: 3, params: { fields: ['sale', 'rate'] } },
    { issue_code: 'oversell', row_no: 9, product: 'Bluekite 650', expected: 12, found: 30 },
    { issue_code: 'not_in_list', row_no: 11, product: 'Old Fort 90' },
  ]
  const bill = { issue_code: 'enter_bill', params: { date: about.day, lines: 5, bottles: 1200 } }
  const read = { set: 'non_beer', size_ml: 180, lines: 32, bottles: 214, amount: 41_250, date: about.day }
  const notice = noticeOf('sale_needs_correction', about)
  const withRead = noticeOf('sale_needs_correction', about, { read, checking_count: 2, waits: true })
  // First all three problems with nothing read, then a single problem beside what was read, and
  // last the missing bill alone.
  return [
    { ...notice, metadata: { problems } },
    { ...withRead, metadata: { problems: problems.slice(0, 1) } },
    { ...withRead, metadata: { problems: [bill] } },
  ]
}

/**
 * The sentence has 88 characters with its closing space. 23 of them make 2,024, just enough to be
 * cut to exactly 2,000; 22 would fall short.
 */
const LONG_TEXT = 'Kal se dukaan subah 10 baje khulegi. Sab log time par aayein aur register saaf likhein. '
  .repeat(23)
  .slice(0, 2000)
