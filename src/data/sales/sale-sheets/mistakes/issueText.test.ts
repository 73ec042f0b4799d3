/*
 * Checks the English sentences that problems on a sale sheet are turned into, using the loaded
 * English texts rather than stubs. A table of cases sends one problem at a time through
 * issueExplanation and compares the whole sentence, with the generic one expected where the values
 * can't carry anything more exact. The second test goes the longer way, from chat message metadata
 * through displayText, and looks at the last line, which tells the reader what to do next.
 */
import { expect, test } from 'vitest'
import { fillPlaceholders } from '#core/config/languages.ts'

import { JsonFields } from '#core/json/JsonFields.ts'
import { readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { displayText } from '#data/chat/chat/notices/displayText.ts'
import { noticeWords, type Speech } from '#data/chat/chat/notices/NoticeWords.ts'
import { textsIn } from '#l10n/LanguageTexts.ts'
import { issueExplanation } from './issueText.ts'
import { mistakeWords } from './MistakeWords.ts'

const texts = await textsIn('en').load()
/**
 * A key with no built-in text comes out as the key itself, so a missing text shows up in a failed
 * comparison instead of throwing.
 */
const speech: Speech = {
  of: (area) => texts.of(area),
  configText: (key, values) => fillPlaceholders(texts.builtIn(key) ?? key, values),
}
/**
 * The moment is fixed, so the expected sentences can't come to depend on the day the tests are
 * run.
 */
const words = mistakeWords(noticeWords(speech, new Date('2026-03-05T12:00:00')))
/**
 * Expected when an explanation gives up or the code is unknown. The cases that use it carry no row
 * number, so no row is named in front.
 */
const GENERIC = 'Something on this sheet needs checking'
const row = { row_no: 7, product: 'Rum' }

// Each case holds the issue code, the other fields of the problem and the full sentence. Large
// numbers are grouped the Indian way, 100000 as 1,00,000, while an unreadable figure such as
// "1,00,00?" is repeated as it was found. The code "constructor" proves that names inherited from
// Object.prototype don't count as explanations.
test.each<[string, object, string]>([
  [
    'amount_mismatch',
    { ...row, expected: 1200, found: 1100, params: { sale: 8, rate: '150' } },
    'Row 7 · Rum: 8 × 150 = 1,200, the sheet shows 1,100',
  ],
  [
    'amount_mismatch',
    { ...row, expected: 1200, params: {} },
    'Row 7 · Rum: Amount should be 1,200, no Amount is written on the sheet',
  ],
  [
    'amount_mismatch',
    { ...row, expected: 100000, found: '1,00,00?' },
    'Row 7 · Rum: Amount should be 1,00,000, the sheet shows 1,00,00?',
  ],
  ['amount_mismatch', { expected: 'x', found: 3 }, GENERIC],
  [
    'closing_mismatch',
    { ...row, expected: 4, found: 5, params: { total: 12, sale: 8 } },
    'Row 7 · Rum: 12 − 8 = 4, the sheet shows Closing 5',
  ],
  [
    'receipt_mismatch',
    { expected: '0', found: 1200 },
    'A row: the sheet shows 1,200 received, but no purchase bill, gate pass or transfer is entered for that day. Send the bill first.',
  ],
  [
    'receipt_mismatch',
    { expected: 0, found: 1200, params: { filled_receipt: 1000 } },
    'A row: 0 came in that day by bill, pass and transfer; the sheet shows Receipt 1,000',
  ],
  [
    'row_unread',
    { row_no: 3, params: { fields: ['sale', 'odd', 'Rate '] } },
    "Row 3: can't be read clearly — Sale and Rate",
  ],
  ['row_unread', { params: { fields: ['odd'] } }, GENERIC],
  ['wrong_set', { expected: 'beer', found: 'beer' }, GENERIC],
  [
    'oversell',
    { row_no: 2, expected: 12, params: { stock: null, filled_sale: 30 } },
    'Row 2: the sheet shows Sale 30, but the stock had only 12',
  ],
  [
    'oversell',
    { row_no: 2, params: { stock: 12, filled_sale: 30 } },
    'Row 2: the sheet shows Sale 30, but the stock had only 12',
  ],
  ['duplicate_row', { row_no: 2, params: { first_row_no: 1 } }, 'Row 2: this item is also written in row 1'],
  ['date_future', { found: '2031-01-02' }, 'The sheet is dated 2 January 2031, which has not come yet'],
  [
    'not_recorded',
    { params: { reason: 'page_set_incomplete', missing_from: 5, missing_to: 9, first_row_no: 10, repeat: true } },
    "This page starts at row 10 — this same page came again and no page was recorded in between. If this is the sheet's first page, talk to the owner; otherwise send the page with rows 5–9",
  ],
  ['constructor', {}, GENERIC],
])('%s of %j', (issue_code, problem, text) => expect(issueExplanation({ issue_code, ...problem }, words)).toBe(text))

test('what was read, and how it comes right, in the order of what one has to do', () => {
  const bill = { issue_code: 'enter_bill' }
  // Wraps the params and problems in a system message and returns the last line of the displayed
  // text. The date in read is null on purpose, which gives the "date not read" heading.
  const last = (params: object, problems: object[] = []) => {
    const read = { set: 'beer', lines: 1, bottles: 2, amount: 300, date: null }
    const metadata = { message_key: 'sale_needs_correction', params: { read, ...params }, problems }
    return displayText(readChatMessage(new JsonFields({ kind: 'system', metadata })), speech)
      .split('\n')
      .at(-1)
  }
  // With no problems and no flags nothing follows the heading, so the heading is itself the last
  // line.
  expect(last({})).toBe('Read the beer page (date not read): 1 line · 2 bottles · ₹300')
  // Both flags are set here to pin down that resend wins over waits.
  expect(last({ resend: true, waits: true })).toBe('Correct the things above on the page and send the same page again')
  expect(last({ waits: true, checking_count: 1 }, [bill])).toContain('Once the bill is entered and our check is done')
  expect(last({}, [bill])).toBe('Send this same page again after the bill is entered')
})
