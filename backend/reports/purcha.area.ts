import { businessToday, readIsoDay } from '#core/time/businessDay.ts'
import { utcMidnight } from '#core/time/wireTime.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'
import { done, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'
import { DayRegister, type RegisterLine, registerName } from './DayRegister.ts'

const KEG_ML = 1_000_000
const isKeg = (size: string) => /keg|bulk/i.test(size)
const volumeOf = (size: string) => (isKeg(size) ? KEG_ML : sizeMl(size))

/** However somebody has typed it: "750ml" and "750 ML" stand on one page. */
function sizeLabel(size: string): string {
  const ml = sizeMl(size)
  if (isKeg(size) || ml === 0) return size.trim().toUpperCase() || 'OTHER'
  return ml < 1000 ? `${ml} ML` : `${ml / 1000} L`
}

/** For which a bottle was sold on that day; where none was, its price of now. */
const rateOf = ({ product, sale, amount }: RegisterLine) => (sale > 0 ? amount / sale : (product.mrp ?? 0))

function totals(prefix: string, lines: readonly RegisterLine[]) {
  const sumOf = (value: (line: RegisterLine) => number) => lines.reduce((sum, line) => sum + value(line), 0)
  return {
    [`${prefix}_opening`]: sumOf(({ opening }) => opening),
    [`${prefix}_receipt`]: sumOf(({ receipt }) => receipt),
    [`${prefix}_total`]: sumOf(({ total }) => total),
    [`${prefix}_sale`]: sumOf(({ sale }) => sale),
    [`${prefix}_amount`]: sumOf(({ amount }) => amount),
    [`${prefix}_closing`]: sumOf(({ closing }) => closing),
  }
}

const itemOf = (line: RegisterLine, at: number) => ({
  serial_no: at + 1,
  product_id: line.product.id,
  brand_name: registerName(line.product),
  product_name: line.product.name,
  display_name: line.product.displayName ?? '',
  size: line.product.size,
  category_name: line.product.category,
  opening_stock: line.opening,
  receipt: line.receipt,
  total: line.total,
  sale: line.sale,
  rate: rateOf(line),
  amount: line.amount,
  closing_stock: line.closing,
})

/** A day's sheet of the register: a page for each size of bottle, the largest first. */
export default area((api, world) => {
  api.get('/api/reports/purcha/preview', (c) => {
    const { shop_id, date, view_mode = 'category', category_filter, show_opening } = c.req.query()
    const shop = world.get(Shops).of(world.who(c), shop_id)
    const now = world.clock.now()
    const day = readIsoDay(date) ?? refuse(400, 'date is missing')
    if (day > businessToday(now)) refuse(422, 'This day is still to come')
    const lines = world.get(DayRegister).of(shop.id, day)
    const sizes = Map.groupBy(lines, ({ product }) => sizeLabel(product.size))
    const pages = [...sizes].toSorted(([a], [b]) => volumeOf(b) - volumeOf(a))
    const isAllBeer = lines.length > 0 && lines.every(({ product }) => isBeer(product.category))
    return done({
      shop_id: shop.id,
      shop_name: shop.name,
      report_date: utcMidnight(day),
      generated_at: now.toISOString(),
      category_filter: isAllBeer ? 'beer' : category_filter,
      view_mode,
      show_opening: show_opening !== 'false',
      pages: pages.map(([size, own]) => ({
        size,
        categories: [...Map.groupBy(own, ({ product }) => product.category)].map(([category_name, some], at) => ({
          category_name,
          sort_order: at + 1,
          items: some.map(itemOf),
          ...totals('total', some),
        })),
        ...totals('grand', own),
      })),
      ...totals('total', lines),
    })
  })
})
