/*
 * Turns a sale into the fields that answers carry, in two sizes: saleJson has the figures and
 * names for lists, wholeSaleJson adds the rows. Rows come from itemsOf, which puts them in order
 * and adds their photo page; withStock then adds the shelf's figures, which depend on the other
 * sheets of the same shop and day. Nothing here changes the sale.
 */
import { sheetsOf } from '../finance/matrixFigures.ts'
import { fullName, People } from '../people/People.ts'
import { DayRegister } from '../reports/DayRegister.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { type DailySale, paidOf, priceFor, productOf, rowIdOf, type SaleLine } from './DailySales.ts'
import { totalsOf } from './sheetLines.ts'

/** As lists name it, without its rows. */
export function saleJson(world: World, sale: DailySale) {
  const person = world.get(People).all.find(({ id }) => id === sale.createdById)
  const name = person ? fullName(person) : ''
  const shop = world.get(Shops).withId(sale.shopId)
  return { ...figuresOf(sale), shop_name: shop?.name, salesman_name: name, created_by_name: name }
}

export const wholeSaleJson = (world: World, sale: DailySale) => ({
  ...saleJson(world, sale),
  items: withStock(world, sale),
})

/** With what stood on the shelf before it, as the day's register has it: other sheets of the day have sold, too. */
function withStock(world: World, sale: DailySale) {
  const { shopId, day } = sale
  const stocks = new Map(
    world
      .get(DayRegister)
      .of(shopId, day)
      .map(({ product, total }) => [product.id, total]),
  )
  // Only sheets written before this one lower its opening stock; a row's own bottles come off in
  // closing_stock. With 30 in the register, 4 sold earlier and 6 here, the row shows 26 and 20.
  const earlier = sheetsOf(world, [shopId], { from: day, to: day }).filter((one) => one.createdAt < sale.createdAt)
  for (const line of earlier.flatMap(({ lines }) => lines)) {
    stocks.set(productOf(line), (stocks.get(productOf(line)) ?? 0) - line.qty)
  }
  return itemsOf(sale).map((item) => {
    const stock = stocks.get(item.product_id) ?? 0
    return { ...item, opening_stock: stock, closing_stock: stock - item.quantity }
  })
}

/**
 * An amount that is missing or isn't a number counts as 0, so one bad entry doesn't turn the sum
 * into NaN.
 */
const spentOn = (expenses: readonly unknown[]) =>
  (expenses as readonly { amount?: unknown }[]).reduce((sum, { amount }) => sum + (Number(amount) || 0), 0)

/**
 * Spreading an unset value adds nothing, so a key such as notes or rejection_reason is absent
 * rather than null when the sale has none.
 */
const figuresOf = (sale: DailySale) => ({
  id: sale.id,
  shop_id: sale.shopId,
  record_date: `${sale.day}T00:00:00.000Z`,
  created_at: sale.createdAt,
  status: sale.status,
  total_sales_amount: sale.amount,
  total_cash_amount: paidOf(sale).cash,
  total_upi_amount: paidOf(sale).upi,
  total_credit_amount: sale.credit,
  ...(sale.paid && { total_card_amount: sale.paid.card }),
  ...(sale.expenses && { expenses: sale.expenses, total_expense_amount: spentOn(sale.expenses) }),
  ...(sale.notes && { notes: sale.notes }),
  ...sale.place,
  ...(sale.ocrSessionId && { ocr_session_id: sale.ocrSessionId }),
  ...(sale.approval && { approved_by_name: sale.approval.by, approved_at: sale.approval.at }),
  ...(sale.resubmission && {
    resubmitted_by_name: sale.resubmission.by,
    resubmitted_at: sale.resubmission.at,
    resubmit_count: sale.resubmission.count,
  }),
  ...(sale.rejection && {
    rejection_reason: sale.rejection.reason,
    rejected_by_name: sale.rejection.by,
    rejected_at: sale.rejection.at,
  }),
  total_items: sale.lines.length,
  image_urls: sale.pages.map(({ url }) => url),
  created_by_id: sale.createdById,
  ...(sale.check && { validation_status: sale.check.status, validation_result: sale.check.result }),
  ...(sale.isCounted && { sold_items: sale.lines.length, bottles: totalsOf(sale.lines).qty }),
})

export function itemsOf(sale: DailySale) {
  const { lines, pages, wrongLine, order = [] } = sale
  // A stored order holds good only while it has as many rows as the sale and each is one of the
  // sale's own line objects. Once a line is added, removed or replaced, the order of `lines` shows
  // again.
  const isInOrder = order.length === lines.length && order.every((line) => lines.includes(line))
  return (isInOrder ? order : lines).map((line) => {
    // Pages count from 1 in the answer. A row that stands on no page gives -1 here and gets
    // neither photo field.
    const page = pages.findIndex((one) => one.lines.includes(line))
    return {
      id: rowIdOf(sale, line),
      ...lineJson(line),
      ...(page >= 0 && { photo_page: page + 1, photo_math_ok: line !== wrongLine }),
    }
  })
}

const lineJson = (line: SaleLine) => {
  const { name, brand, size, category, qty, amount, rate, doubt, reviewedAt } = line
  // Without a rate the price is worked out and rounded: 185 for 2 bottles is 92.5, shown as 93.
  return {
    product_id: productOf(line),
    product_name: name,
    brand_name: brand,
    size,
    category_name: category,
    quantity: qty,
    unit_price: rate === undefined ? Math.round(amount / qty) : priceFor(rate),
    total_amount: amount,
    needs_review: doubt !== undefined,
    reviewed_at: reviewedAt ?? null,
    ...(doubt && {
      review_code: doubt.code ?? null,
      review_reason: doubt.reason ?? null,
      suggested_quantity: doubt.suggested ?? null,
    }),
  }
}
