/*
 * Finds the text for a notice from its key and `params`, using a table with one builder for each
 * key. A builder checks the values it needs and picks a sentence, or hands over to the modules for
 * pages, cash, dates and problems. Undefined from `keyText` tells the caller that the notice can't
 * be said from these values. `isKnownKey` answers a different question and is true also for keys
 * that have no builder here.
 */
import { readWholeNumber } from '#core/json/convert.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { formatAmountOrText, formatPlainRupees } from '#core/money/amountText.ts'
import { dayReportTexts } from '#data/day-reports/texts/index.ts'
import { purchaseTexts } from '#data/purchases/texts/index.ts'
import { salesTexts } from '#data/sales/texts/index.ts'
import { stockTexts } from '#data/stock/texts/index.ts'
import { cashCountText } from './cashCount.ts'
import { cashSummaryLines, dateHoldLines } from './cashSummary.ts'
import { firstNames, issueExplanation, reasonLine, rowIssueText } from './issueText.ts'
import { dotted, isWholeFrom, linesOf, listOfObjects, type NoticeWords, nonEmptyText } from './NoticeWords.ts'
import { missingRowsText, pageHeaderText, pagesDateSummary, pagesMissingText } from './pageTexts.ts'
import { dateReviewText } from './reviewTexts.ts'

/**
 * Undefined means that the sentence would have gaps. A builder may instead answer with a more
 * general text, as `sale_posted` does with `w.generic`.
 */
type Builder = (params: JsonObject, words: NoticeWords) => string | undefined

/** The text of a notice from its key; nothing when it can't be said whole, or isn't known here. */
export const keyText = (key: string, params: JsonObject, words: NoticeWords): string | undefined =>
  Object.hasOwn(builders, key) ? builders[key]!(params, words) : undefined

/**
 * A key added here is accepted by `isKnownKey` at once. Entries that name a function directly rely
 * on it taking `params` and the words in this order.
 */
const builders: Readonly<Record<string, Builder>> = {
  sale_pages_missing: pagesMissingText,
  cash_count_recorded: cashCountText,
  daily_declaration_recorded: ({ version }, w) => {
    const t = w.of(dayReportTexts)
    return isWholeFrom(version, 1) ? dotted(t.dayReport, t.sentVersion(version)) : undefined
  },
  // Only the two states named here can be told. Any other leaves `seen` false, and the result is
  // undefined even with a good version.
  daily_declaration_reviewed: ({ version, review_state: state }, w) => {
    const t = w.of(dayReportTexts)
    const seen = state === 'acknowledged' ? t.seenByManager : state === 'questioned' && t.managerAsked
    return isWholeFrom(version, 1) && seen ? dotted(t.reviewed, seen) : undefined
  },
  sale_sheet_master_mrp_updated: (_, w) => w.configText('message.sale_sheet_master_mrp_updated'),
  sale_date_needs_review: dateReviewText,
  sale_sheet_handover: (_, w) => w.configText('message.sale_sheet_handover'),
  sale_sheet_handover_again: (_, w) => w.configText('message.sale_sheet_handover_again'),
  // A notice about a single page carries the page's values directly in `params`. It is wrapped as
  // a list of one, while the spread keeps `burst_id`, which decides the last line of the summary.
  date_set_mismatch: (params, w) =>
    pagesDateSummary(Array.isArray(params.pages) ? params : { ...params, pages: [params] }, w),
  // `issueExplanation` reads the row, `expected` and `found` from the problem itself but
  // `filled_receipt` from its `params`, so the same values are given in both places. `issue_code`
  // comes last so that nothing in `params` can replace it.
  receipt_mismatch: (params, w) =>
    readWholeNumber(params.row_no) === undefined
      ? undefined
      : issueExplanation({ params, ...params, issue_code: 'receipt_mismatch' }, w),
  munim_cash_summary: cashSummaryLines,
  munim_cash_summary_date_hold: dateHoldLines,
  sale_posted: ({ date, items, bottles, amount }, w) => {
    const [item, bottle, rupees] = [readWholeNumber(items), readWholeNumber(bottles), formatPlainRupees(amount)]
    // Zero items or bottles are valid and kept; a missing number leads to the general text instead
    // of undefined.
    if (item === undefined || bottle === undefined || !rupees) return w.generic
    return w.sheets.saleRecorded(w.dayOrUnknown(date), String(item), String(bottle), `₹${rupees}`)
  },
  sale_page_no_sales: ({ date }, w) => w.sheets.noSalesWritten(w.dayOrUnknown(date)),
  // A category other than the two listed, or none, gives the sentence without a kind. The remark
  // about guessing is wrapped around either sentence, and only for a literal true.
  sale_sheet_reading: ({ category, category_guessed }, w) => {
    const names: Readonly<Record<string, string>> = { beer: w.of(purchaseTexts).beer, non_beer: w.notices.notBeer }
    const name = Object.hasOwn(names, String(category)) ? names[String(category)] : undefined
    const text = name ? w.sheets.readingSheet(name) : w.notices.readingSaleSheet
    return category_guessed === true ? w.sheets.typeIsGuess(text) : text
  },
  // The amount and the number of bottles are both required. What still needs a look is added as a
  // line of its own by `reviewSummary`.
  sale_sheet_pending_approval: (params, w) => {
    const [amount, bottles] = [formatAmountOrText(params.amount), readWholeNumber(params.bottles)]
    if (!amount || bottles === undefined) return undefined
    return linesOf(w.of(salesTexts).sheetRead(amount, bottles), reviewSummary(params, w))
  },
  sale_sheet_approved: (params, w) => {
    const amount = formatAmountOrText(params.amount)
    return amount && w.notices.saleSheetApproved(amount)
  },
  sale_sheet_failed: ({ reason }, { sheets }) => {
    const reasons: Readonly<Record<string, string>> = {
      not_image: sheets.photoNotReadable,
      photo_unreadable: sheets.photoNotOpened,
      timeout: sheets.tookTooLong,
    }
    // An unknown or missing reason still gives a sentence: that nothing was read.
    return Object.hasOwn(reasons, String(reason)) ? reasons[String(reason)] : sheets.nothingRead
  },
  parcha_nothing_entered: (params, w) => {
    const count = readWholeNumber(params.read_count)
    return count === undefined
      ? undefined
      : linesOf(w.sheets.itemsReadNoneEntered(String(count)), reviewSummary(params, w))
  },
  page_set_incomplete: missingRowsText,
  // Only 'submitted' says that the pages are with the team; every other value, also a missing one,
  // says that the sheets aren't read yet.
  shop_stock_not_ready: ({ setup }, w) =>
    setup === 'submitted' ? w.sheets.pagesAreWithTeam : w.of(stockTexts).sheetsNotReadYet,
  parcha_template_ready: (_, w) => w.sheets.sheetReadyToPrint,
  // `reasonLine` gets the whole `params` because it takes `reason` and `by` from there. An item
  // count of 0 is told like any other.
  sale_rejected: (params, w) => {
    const [amount, items] = [formatAmountOrText(params.amount), readWholeNumber(params.items)]
    return amount && items !== undefined ? reasonLine(w.sheets.sentBack(amount, String(items)), params, w) : undefined
  },
  sale_reverted: (params, w) => {
    const [amount, before] = [formatAmountOrText(params.amount), formatAmountOrText(params.amount_before)]
    if (!amount) return undefined
    // The earlier amount is optional: with it the sentence shows the change from one to the other,
    // without it only the current amount.
    const text = before ? w.sheets.openedForCorrectionTo(before, amount) : w.sheets.openedForCorrection(amount)
    return reasonLine(text, params, w)
  },
  stock_setup_questions: ({ questions }, w) => {
    // Questions for which `rowIssueText` gives nothing are dropped. If none remains the notice is
    // given up, since its heading and the request for answers would stand around an empty list.
    const lines = listOfObjects(questions).flatMap((question) => rowIssueText(question, w) ?? [])
    if (!lines.length) return undefined
    return linesOf(w.sheets.stockNotConfirmed, ...lines.map((line) => `• ${line}`), w.sheets.sendAnswers)
  },
  photo_not_sale_sheet: (_, w) => w.sheets.notSaleSheet,
  photo_not_document: (_, w) => w.sheets.hardlyAnyWriting,
  stock_applied: (_, w) => w.of(stockTexts).stockIsSetUp,
  page_set_waiting: pageHeaderText,
}

/** What of a sheet still wants a look, in one line. */
function reviewSummary(params: JsonObject, { sheets, ...w }: NoticeWords): string {
  // A count that is missing or unreadable is taken as 0, and its part is left out.
  const count = (key: string) => readWholeNumber(params[key]) ?? 0
  const { unknown_products: products } = params
  const names = Array.isArray(products) ? products.flatMap((name) => nonEmptyText(name) ?? []) : []
  // A stated count wins over the length of the list: with `unknown_count` 7 and four names, the
  // text says 7 while `firstNames` shows three names and one more. Without a count it says 4. If
  // no name has text, the part is left out even when a count is given.
  const unknown = count('unknown_count') >= 1 ? count('unknown_count') : names.length
  return dotted(
    count('review_count') > 0 && sheets.toCheck(String(count('review_count'))),
    names.length > 0 && sheets.notInList(String(unknown), firstNames(names, { sheets, ...w })),
    count('no_stock_count') > 0 && sheets.noStock(String(count('no_stock_count'))),
  )
}

/** The keys that this app can say. For any other one the server's own words are shown. */
export const isKnownKey = (key: string): boolean => Object.hasOwn(builders, key) || OTHERS.includes(key)

/**
 * `keyText` gives undefined for these, so a caller must not take a true from `isKnownKey` as a
 * promise of text from there.
 */
const OTHERS = ['sale_needs_correction', 'correction.day_source_reply_requested', 'sale_page_quality_review']
