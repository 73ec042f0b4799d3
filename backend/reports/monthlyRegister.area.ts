import { addDays, businessToday, readIsoDay } from '#core/time/businessDay.ts'
import { done, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'
import { DayRegister, registerName } from './DayRegister.ts'

interface DaySums {
  readonly qty: readonly number[]
  readonly amount: readonly number[]
}

const sumOf = (numbers: readonly number[]) => numbers.reduce((sum, number) => sum + number, 0)
const ofDays = ({ qty, amount }: DaySums) => ({ total_qty: sumOf(qty), total_amount: sumOf(amount) })

function together(some: readonly DaySums[], days: number) {
  const eachDay = (read: (one: DaySums) => readonly number[]) =>
    Array.from({ length: days }, (_, at) => some.reduce((sum, one) => sum + read(one)[at]!, 0))
  const [qty, amount] = [eachDay((one) => one.qty), eachDay((one) => one.amount)]
  return { day_qty: qty, day_amount: amount, ...ofDays({ qty, amount }) }
}

/** A shop's month like its register: a row for each product, a column for each day. */
export default area((api, world) => {
  api.get('/api/sales/reports/monthly-register', (c) => {
    const { shop_id, month = '' } = c.req.query()
    const shop = world.get(Shops).of(world.who(c), shop_id)
    const first = readIsoDay(`${month}-01`) ?? refuse(400, 'month is missing')
    if (first > businessToday(world.clock.now())) refuse(422, 'This month is still to come')
    const days = Array.from({ length: 31 }, (_, at) => addDays(first, at)).filter((day) => day.startsWith(month))
    const rows = world
      .get(DayRegister)
      .sales(shop.id, days)
      .map(({ product, days }) => ({
        product,
        qty: days.map(({ bottles }) => bottles),
        amount: days.map(({ amount }) => amount),
      }))
    return done({
      month,
      shop_id: shop.id,
      shop_name: shop.name,
      days_in_month: days.length,
      categories: [...Map.groupBy(rows, ({ product }) => product.category)].map(([category_name, some]) => ({
        category_name,
        products: some.map(({ product, ...sums }) => ({
          product_id: product.id,
          brand_name: registerName(product),
          product_name: product.name,
          size: product.size,
          ...sums,
          ...ofDays(sums),
        })),
        ...together(some, days.length),
      })),
      ...together(rows, days.length),
    })
  })
})
