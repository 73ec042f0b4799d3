/*
 * Puts together the guides and answers of the help screen from two sets of texts: the sentences,
 * and the labels of the tools they mention. Both exports are functions of those texts, so a change
 * of language takes effect when they are called again.
 */
import type { toolTexts } from '#features/tools/screens.ts'
import { AssessmentIcon, SaleIcon, ShopIcon, StockIcon } from '#kit/icons.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { supportTexts } from '../texts/index.ts'

type Help = TextsOf<typeof supportTexts>
/** The list of tools as the reader sees it: help that names another button sends him looking for it. */
type Tools = TextsOf<typeof toolTexts>

/**
 * The order of the arguments is the numbering: steps('a', 'b') gives "1. a" and "2. b" on two
 * lines. The texts must not carry numbers of their own.
 */
const steps = (...all: readonly string[]) => all.map((step, at) => `${at + 1}. ${step}`).join('\n')

export const howTo = (t: Help, tools: Tools) => [
  {
    Icon: SaleIcon,
    question: t.howSale,
    title: t.makingSale,
    text: steps(
      t.openList(tools.moreTools),
      t.chooseShopOnTop,
      t.tap(tools.sale),
      t.chooseDayAndWay,
      t.tapKindAndSize,
      t.enterSold,
      t.checkAndSubmit,
    ),
  },
  {
    Icon: StockIcon,
    question: t.howProducts,
    title: t.addingProducts,
    text: steps(
      t.openList(tools.moreTools),
      t.chooseShopOnTop,
      t.tap(tools.brands),
      t.tapKindAndSize,
      t.tickBrands,
      t.tapToAdd,
    ),
  },
  {
    Icon: ShopIcon,
    question: t.howShops,
    title: t.managingShops,
    text: `${steps(t.openList(tools.moreTools), t.tap(tools.shops), t.tapToAddShop, t.tapDots)}\n\n${t.onlyThoseAbove}`,
  },
  {
    Icon: AssessmentIcon,
    question: t.howReports,
    title: t.viewingReports,
    text: `${steps(
      t.openList(tools.moreTools),
      t.goDownTo(tools.reports),
      t.tapReport(tools.register),
      t.chooseDays,
    )}\n\n${t.reportsByRole}`,
  },
]

/**
 * Pairs of question and answer. The labels are passed by position, so their order must match what
 * each text function expects.
 */
export const questions = (t: Help, { moreTools, password, shops, products, value, register }: Tools) => [
  [t.howPassword, t.passwordAnswer(moreTools, password)],
  [t.howManyShops, t.shopsAnswer(moreTools, shops)],
  [t.howStock, t.stockAnswer(moreTools, products, value)],
  [t.howExport, t.exportAnswer(moreTools, register)],
  [t.howSecure, t.secureAnswer],
]
