/*
 * Checks what the chat's notices say to a reader. The backend's `noticeOf` builds a notice,
 * `readChatMessage` reads it as it would a server's answer, and `displayText` or `lastWords` puts
 * it into words. The tests change single params or message fields and expect one of three
 * outcomes: the whole text, the generic sentence, or the body as it was posted. The English texts
 * are loaded before the first test, because `say` uses them without waiting.
 */
import { expect, test } from 'vitest'
import { type NoticeGround, noticeOf, notices } from '#backend/chat/notices.ts'
import { fillPlaceholders, type Language, languages } from '#core/config/languages.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { cashSumConfirmedNote } from '#data/money/cash/notices/cashSummary.ts'
import { textsIn } from '#l10n/LanguageTexts.ts'
import type { ChatMessage } from '../ChatMessage.ts'
import { readChatMessage } from '../ChatMessage.ts'
import { displayText } from './displayText.ts'
import { lastWords } from './lastWords.ts'
import type { Speech } from './NoticeWords.ts'

/**
 * The number fills the last twelve digits: 7 ends in 000000000007.
 */
const uuid = (end: number) => `3f2b8c10-1111-4a2b-8c3d-${String(end).padStart(12, '0')}`
const about: NoticeGround = {
  day: '2026-03-05',
  source: { messageId: uuid(1), mediaId: uuid(2) },
  // The id depends only on the length of the name, so two names of equal length get the same one.
  id: (name) => uuid(1000 + name.length),
}

/**
 * A key that has no built-in text comes out as the key itself, so that a missing text shows in the
 * notice instead of vanishing.
 */
async function speak(language: Language): Promise<Speech> {
  const texts = await textsIn(language).load()
  return {
    of: (area) => texts.of(area),
    configText: (key, values) => fillPlaceholders(texts.builtIn(key) ?? key, values),
  }
}
const english = await speak('en')

/**
 * `fields` come last and may replace each default. Notices tell their days in relation to
 * `created_at`, which is why it lies on the day of `about`.
 */
const read = (fields: object): ChatMessage =>
  readChatMessage(
    new JsonFields({ id: uuid(7), group_id: uuid(8), seq: 5, created_at: '2026-03-05T15:00:00Z', ...fields }),
  )
/**
 * `more` changes the message around the notice, such as its sender, while `params` change what it
 * tells.
 */
const notice = (key: string, params?: object, more: object = {}) =>
  read({ ...noticeOf(key, about, params as Record<string, unknown>), ...more })
const say = (key: string, params?: object, more?: object) => displayText(notice(key, params, more), english)
const GENERIC = 'Message details are incomplete. Please refresh.'

/** The server words these itself: what they ask or announce stands in a card or a button. */
const inServersWords = ['source_confirmation_question', 'extraction_review_report']

test('every notice is said whole in every language', async () => {
  // Faults are gathered rather than thrown, so that one run names each language and key that
  // fails.
  const faults: string[] = []
  for (const language of languages) {
    const speech = await speak(language)
    // "x" is no day, so this notice falls back to the generic sentence, whatever it is in the
    // language at hand.
    const generic = displayText(notice('sale_pages_missing', { date: 'x' }), speech)
    for (const key of Object.keys(notices).filter((key) => !inServersWords.includes(key))) {
      const text = displayText(notice(key), speech)
      // Catches placeholders that were left unfilled, raw keys, values that were missing and a
      // rupee sign set twice. Below, a text equal to the server's body counts as a fault too,
      // since it was not translated.
      const isWhole = text.trim() && !/undefined|NaN|\{\w+\}|message\.|null|₹₹/.test(text)
      if (!isWhole || text.includes(generic) || text === notices[key]!(about, {}).body)
        faults.push(`${language} ${key}: ${text}`)
    }
  }
  expect(faults).toEqual([])
})

test('a day of last year is told with its year: in January many pages still bear it', () => {
  // The message is of March 2026: the expected day is told without its year, the printed one with
  // it.
  const dates = { expected_date: '2026-03-05', printed_date: '2025-03-05' }
  expect(say('sale_posted', { date: '2025-03-05' })).toContain('for 5 March 2025')
  expect(say('sale_date_needs_review', { ...noticeOf('sale_date_needs_review', about).params, ...dates })).toMatch(
    /: 5 March\n.*: 5 March 2025\n/,
  )
})

// `displayText` may take a longer wording from the long notices, while a list shows `lastWords`.
// The short text must be the beginning of the long one, or the two would tell different things.
test('a notice begins with its last words', () => {
  const beginnings = Object.keys(notices).filter((key) => {
    const whole = notice(key)
    return !displayText(whole, english).startsWith(lastWords(whole, english))
  })
  expect(beginnings).toEqual([])
  const { metadata } = notice('sale_needs_correction')
  // Only the kind and the metadata are given, so the sentence can't come from a body.
  const inList = read({ kind: 'system', metadata })
  expect(lastWords(inList, english)).toBe('The sale sheet for 5 March was not recorded — it has these mistakes:')
})

test('amounts, days and lists stand where they belong', () => {
  expect(say('sale_posted')).toBe('Sale recorded for 5 March: 64 items · 214 bottles · ₹41,250.50')
  expect(say('sale_sheet_pending_approval')).toBe(
    'Sale sheet read · ₹41,250 · 214 bottles — awaiting approval\nto check: 2 · no stock: 1',
  )
  expect(say('munim_cash_summary')).toBe('5 March\nCash ₹27,450 · UPI ₹18,200.50\nMatched by the total')
  // The notes must add up to the sum: 2 × 500 + 3 × 100 = 1300.
  expect(say('cash_count_recorded')).toMatch(/count for 5 March: ₹1,300. .*\n₹500 × 2 · ₹100 × 3$/)
  expect(say('sale_pages_missing')).toContain('5 March 2026: these pages are missing — 650 mL · Page 2; Page 3.')
  // The name starts with a character that reverses the direction of writing; it must be gone from
  // the text.
  expect(say('sale_reverted', { by: '\u202eVikram Rao' })).toBe(
    '↺ Opened for correction · ₹9,200 to ₹9,000 · Vikram Rao',
  )
  expect(say('correction.day_source_reply_requested')).toMatch(/^For 4 March, .* with the Expense total shown/)
  const summary = { cash_summary: { date: '2026-03-05', cash: 1, upi: 2, state: 'waiting' } }
  // The same notice has a single line without a cash summary.
  expect(say('sale_posted', summary).split('\n')).toHaveLength(4)
})

// Each row spoils one thing in a notice that is otherwise complete: a total of 1200 against notes
// that make 1300, a 30 February, a page listed twice, a field too many, 201 pages, or a sender
// where there should be none. One such fault costs the whole notice, not just the part that it
// touches.
test.each<[string, object, object?]>([
  ['cash_count_recorded', { total_rupees: 1200 }],
  ['cash_count_recorded', { denominations: { '1000': 1 }, total_rupees: 1000 }],
  ['sale_pages_missing', { date: '2025-02-30' }],
  ['sale_pages_missing', { missing_pages: [{ page_no: 2 }, { page_no: 2 }] }],
  ['sale_pages_missing', { missing_pages: [{ page_no: 2, extra: 1 }] }],
  ['sale_pages_missing', { missing_pages: Array.from({ length: 201 }, (_, at) => ({ page_no: at + 1 })) }],
  ['munim_cash_summary_date_hold', { state: 'open' }],
  ['sale_page_quality_review', { page_no: 0 }],
  ['sale_page_quality_review', {}, { reply_to_id: uuid(9) }],
  ['sale_page_quality_review', {}, { sender_id: uuid(3) }],
  ['sale_sheet_approved', { amount: null }],
  ['daily_declaration_recorded', { version: 0 }],
  ['stock_setup_questions', { questions: [] }],
  ['page_set_waiting', { date: '2026-02-30' }],
])('$0 with $1 says nothing half', (key, params, more) => expect(say(key, params, more)).toBe(GENERIC))

test('what nobody knows here, or a person has written, stays as it was posted', () => {
  const asPosted = (fields: object) => displayText(read({ body: 'As posted', ...fields }), english)
  expect(asPosted({ kind: 'system', message_key: 'new_in_2030', params: {} })).toBe('As posted')
  expect(asPosted({})).toBe('As posted')
  // With a sender the same notice counts as a person's words, so the posted body stands
  // untranslated.
  const from = { sender_id: uuid(3) }
  expect(say('sale_date_confirmation_requested', {}, from)).toBe('Tareekh sahi hai?')
  expect(say('correction.amount_reply_requested', {}, { attachments: [] })).toBe('Pankti 7 ki rakam batayein')
})

test('only the desk says that cash matches its total', () => {
  const summary = { cash_summary: notice('munim_cash_summary').metadata.params }
  // The note hangs on who speaks, not only on the params: with a sender the same summary yields
  // nothing.
  const noteUnder = (more?: object) => cashSumConfirmedNote(notice('sale_posted', summary, more), english)
  expect(noteUnder()).toBe('Matched by the total')
  expect(noteUnder({ sender_id: uuid(3) })).toBeUndefined()
})

test('a date review tells no details that can’t be trusted', () => {
  // Leaves out the first and the last line, so a notice reduced to one or two lines gives an empty
  // list.
  const lines = (params: object) => say('sale_date_needs_review', params).split('\n').slice(1, -1)
  expect(lines({})).toEqual([
    'The date on the page is not the day being recorded.',
    'Expected date: 5 March',
    'Date on the page: 2 January',
    'Page 1 / 3',
  ])
  // Page 3 of 2 costs only the line with the page. An overlong job id or another reason takes away
  // all the details.
  expect(lines({ page: 3, pages: 2 })).toHaveLength(3)
  expect(lines({ job_id: 'x'.repeat(257) })).toEqual([])
  expect(lines({ reason: 'date_future' })).toEqual([])
})
