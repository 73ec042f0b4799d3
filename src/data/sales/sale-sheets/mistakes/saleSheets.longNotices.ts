/*
 * Composes the long chat notices for a sale that needs correcting and for a set of pages with
 * differing dates. A correction starts with a heading, turns each listed problem into a line, and
 * then takes one of several layouts, depending on whether the page was read and what the problems
 * are. For a page that was read, flags in the params decide the closing instruction.
 */
import { readWholeNumber } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import type { Notices, Say } from '#data/chat/chat/notices/Notices.ts'
import { isWholeFrom, linesOf, type NoticeWords, objectOrEmpty } from '#data/chat/chat/notices/NoticeWords.ts'
import { correctionHeading, isAboutDates, listedProblems, onlyProblem } from '../notices/headings.ts'
import { named } from '../notices/reviewTexts.ts'
import { explainProblem } from './issueText.ts'
import { type MistakeWords, mistakeWords } from './MistakeWords.ts'
import { pagesDateSummary } from './wrongPages.ts'

/** What is wrong with a sale, and what to do about it. Always a text. */
const correctionText: Say = (params, words, message) => {
  const w = mistakeWords(words)
  const { metadata } = message
  const problems = listedProblems(metadata)
  const only = onlyProblem(metadata)
  const heading = correctionHeading(params, words, message)
  // A sole day mismatch has its own layout. It is tested first here and in correctionHeading; the
  // two must test in the same order, or heading and body would speak of different things.
  if (only.issue_code === 'date_business_day_mismatch') return linesOf(heading, dayMismatch(only, w))
  const lines = problems.map((problem) => explainProblem(problem, w))
  if (isJsonObject(params.read)) return linesOf(heading, whatToDo(lines, problems, params, w))
  // No heading is added, because the line from pagesDateSummary already begins with it.
  if (isAboutDates(params, only)) return linesOf(...lines)
  // An empty problem list still gives one bullet with the generic text, so the request to correct
  // "these" refers to something.
  const points = (lines.length ? lines : [w.generic]).map((line) => `• ${line}`)
  return linesOf(heading, ...points, w.mistakes.correctAndSendAgain)
}

export default {
  sale_needs_correction: correctionText,
  // The params may hold a list of pages or describe one page directly. A single page is wrapped in
  // a list, with the other params kept beside it, since burst_id decides the last line.
  date_set_mismatch: (params, w) =>
    pagesDateSummary(Array.isArray(params.pages) ? params : { ...params, pages: [params] }, mistakeWords(w)),
} satisfies Notices

function dayMismatch(problem: JsonObject, w: NoticeWords): string {
  const { expected_date = problem.expected, printed_date = problem.found, page } = objectOrEmpty(problem.params)
  return linesOf(
    w.configText('message.sale_date_review_day_mismatch'),
    named('expected', w.yearDayOf(expected_date), w),
    named('printed', w.yearDayOf(printed_date), w),
    isWholeFrom(page, 1, 1000) && w.notices.pageNumber(String(page)),
    w.configText('message.sale_date_review_original'),
  )
}

/** Of a page that was read: what is wrong with it, and whether it comes right by itself. */
function whatToDo(
  lines: readonly string[],
  problems: readonly unknown[],
  params: JsonObject,
  { mistakes }: MistakeWords,
): string {
  // A missing or unreadable count becomes 0, which leaves out the line about our own checking.
  const checking = readWholeNumber(params.checking_count) ?? 0
  const wantsBill = problems.some((problem) => isJsonObject(problem) && problem.issue_code === 'enter_bill')
  // Parts that are false or undefined add no line. With no problems, no count and no flags nothing
  // remains, and the message ends with its heading.
  return linesOf(
    lines.length > 0 && mistakes.whatToDo,
    ...lines.map((line) => `• ${line}`),
    checking > 0 && mistakes.linesWeCheck(checking),
    ending({ resend: params.resend === true, waits: params.waits === true, wantsBill, checking }, mistakes),
  )
}

interface Ending {
  readonly resend: boolean
  readonly waits: boolean
  readonly wantsBill: boolean
  readonly checking: number
}

function ending(
  { resend, waits, wantsBill, checking }: Ending,
  mistakes: MistakeWords['mistakes'],
): string | undefined {
  // The order is the rule: a page that must be sent again is never described as one that will be
  // checked by itself, even when waits is also set.
  if (resend) return mistakes.correctPageAndSend
  // A waiting page with a missing bill and a checking count of 1 depends on both, so the sentence
  // names both; with a count of 0 it names the bill alone.
  if (waits && wantsBill) return checking > 0 ? mistakes.checkedAfterBillAndUs : mistakes.checkedAfterBill
  if (waits) return mistakes.checkedAfterUs
  return wantsBill ? mistakes.sendPageAfterBill : undefined
}
