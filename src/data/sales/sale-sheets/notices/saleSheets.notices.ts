/*
 * Maps each kind of sale sheet notice to the function that words it from the raw parameters and
 * the word helpers. Short texts are worded in place; those about pages, reviews, headings and
 * receipts come from the neighbouring modules. An entry gives undefined when a number its sentence
 * can't do without is unreadable. Two helpers at the end add what several entries share: the line
 * of things still to check, and the reason with the name behind a decision.
 */
import { readWholeNumber } from '#core/json/convert.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { formatAmountOrText, formatPlainRupees } from '#core/money/amountText.ts'
import type { Notices } from '#data/chat/chat/notices/Notices.ts'
import { dotted, linesOf, type NoticeWords, nonEmptyText } from '#data/chat/chat/notices/NoticeWords.ts'
import { correctionHeading, datesHeading } from './headings.ts'
import { missingRowsText, pageHeaderText, pagesMissingText } from './pageTexts.ts'
import { dateReviewText, qualityReviewText } from './reviewTexts.ts'
import { firstNames, needsChecking, receiptMismatch } from './rowTexts.ts'
import { saleSheetNoticeTexts } from './texts/index.ts'

export default {
  sale_sheet_reading: ({ category, category_guessed }, { of }) => {
    const t = of(saleSheetNoticeTexts)
    const names: Readonly<Record<string, string>> = { beer: t.beer, non_beer: t.notBeer }
    // The category is raw input, so only own keys count; an unknown one gets the general text
    // about a sale sheet.
    const name = Object.hasOwn(names, String(category)) ? names[String(category)] : undefined
    const text = name ? t.readingSheet(name) : t.readingSaleSheet
    return category_guessed === true ? t.typeIsGuess(text) : text
  },
  sale_sheet_failed: ({ reason }, { of }) => {
    const t = of(saleSheetNoticeTexts)
    const reasons: Readonly<Record<string, string>> = {
      not_image: t.photoNotReadable,
      photo_unreadable: t.photoNotOpened,
      timeout: t.tookTooLong,
      nothing_read: t.nothingRead,
    }
    // An unknown or missing reason still gets a text, so this notice is never without words.
    return Object.hasOwn(reasons, String(reason)) ? reasons[String(reason)] : t.notReadNow
  },
  sale_sheet_handover: (_, { configText }) => configText('message.sale_sheet_handover'),
  sale_sheet_handover_again: (_, { configText }) => configText('message.sale_sheet_handover_again'),
  parcha_template_ready: (_, { of }) => of(saleSheetNoticeTexts).sheetReadyToPrint,
  photo_not_sale_sheet: (_, { of }) => of(saleSheetNoticeTexts).notSaleSheet,
  photo_not_document: (_, { of }) => of(saleSheetNoticeTexts).hardlyAnyWriting,

  parcha_nothing_entered: (params, w) => {
    const count = readWholeNumber(params.read_count)
    // A count of 0 is a proper answer and goes on; only an unreadable one stops the notice.
    if (count === undefined) return undefined
    return linesOf(w.of(saleSheetNoticeTexts).itemsReadNoneEntered(String(count)), toLookAt(params, w))
  },
  sale_sheet_pending_approval: (params, w) => {
    const [amount, bottles] = [formatAmountOrText(params.amount), readWholeNumber(params.bottles)]
    if (!amount || bottles === undefined) return undefined
    return linesOf(w.of(saleSheetNoticeTexts).sheetRead(amount, bottles), toLookAt(params, w))
  },
  sale_sheet_approved: (params, { of }) => {
    const amount = formatAmountOrText(params.amount)
    return amount && of(saleSheetNoticeTexts).saleSheetApproved(amount)
  },
  sale_posted: ({ date, items, bottles, amount }, w) => {
    const [item, bottle, rupees] = [readWholeNumber(items), readWholeNumber(bottles), formatPlainRupees(amount)]
    if (item === undefined || bottle === undefined || !rupees) return undefined
    // A day that can't be read doesn't stop this notice, because dayOrUnknown stands in for it.
    // The rupee sign is put on here, as formatPlainRupees is asked for the bare amount.
    return w.of(saleSheetNoticeTexts).saleRecorded(w.dayOrUnknown(date), String(item), String(bottle), `₹${rupees}`)
  },
  sale_page_no_sales: ({ date }, w) => w.of(saleSheetNoticeTexts).noSalesWritten(w.dayOrUnknown(date)),
  sale_rejected: (params, w) => {
    const [amount, items] = [formatAmountOrText(params.amount), readWholeNumber(params.items)]
    if (!amount || items === undefined) return undefined
    return whyAndWho(w.of(saleSheetNoticeTexts).sentBack(amount, String(items)), params, w)
  },
  sale_reverted: (params, w) => {
    const t = w.of(saleSheetNoticeTexts)
    const [amount, before] = [formatAmountOrText(params.amount), formatAmountOrText(params.amount_before)]
    if (!amount) return undefined
    // The earlier amount is optional and only chooses between two sentences; the new amount is
    // required.
    return whyAndWho(before ? t.openedForCorrectionTo(before, amount) : t.openedForCorrection(amount), params, w)
  },
  sale_sheet_master_mrp_updated: (_, { configText }) => configText('message.sale_sheet_master_mrp_updated'),

  page_set_incomplete: missingRowsText,
  page_set_waiting: pageHeaderText,
  sale_pages_missing: pagesMissingText,
  sale_page_quality_review: qualityReviewText,
  sale_date_needs_review: dateReviewText,
  // Without a list of pages the parameters themselves are taken as the one page.
  date_set_mismatch: (params, w) => datesHeading(Array.isArray(params.pages) ? params.pages : [params], w),
  receipt_mismatch: (params, w) => {
    // receiptMismatch reads its fields from the problem and filled_receipt from problem.params, so
    // the same values are laid out on both levels.
    const problem = { params, ...params }
    return readWholeNumber(params.row_no) === undefined
      ? undefined
      : (receiptMismatch(problem, w) ?? needsChecking(problem, w))
  },
  sale_needs_correction: correctionHeading,
} satisfies Notices

/** What of a sheet still wants a look, in one line. */
function toLookAt(params: JsonObject, w: NoticeWords): string {
  const t = w.of(saleSheetNoticeTexts)
  // Unreadable counts become 0, which leaves their part out of the line.
  const count = (key: string) => readWholeNumber(params[key]) ?? 0
  const { unknown_products: products } = params
  const names = Array.isArray(products) ? products.flatMap((name) => nonEmptyText(name) ?? []) : []
  // The stated count wins when it is at least 1, since the list may name fewer: unknown_count 5
  // with two names tells 5. With unknown_count 0 and two names it tells 2. Without a single usable
  // name this part is left out, whatever the count says.
  const unknown = count('unknown_count') >= 1 ? count('unknown_count') : names.length
  return dotted(
    count('review_count') > 0 && t.toCheck(String(count('review_count'))),
    names.length > 0 && t.notInList(String(unknown), firstNames(names, w)),
    count('no_stock_count') > 0 && t.noStock(String(count('no_stock_count'))),
  )
}

/**
 * Both additions are optional: a blank reason or name adds nothing, and the main text stands
 * alone.
 */
function whyAndWho(text: string, { reason, by }: JsonObject, { of }: NoticeWords): string {
  const why = nonEmptyText(reason)
  return dotted(text, why && of(saleSheetNoticeTexts).reason(why), nonEmptyText(by))
}
