import { done, refuse } from '../answers.ts'
import { area } from '../area.ts'
import type { World } from '../World.ts'
import { type DailySale, DailySales } from './DailySales.ts'

const USUAL_PAGE = 20

export default area((api, world) => {
  const sales = world.get(DailySales)
  const mine = (c: Parameters<World['who']>[0]) => {
    const { shopIds } = world.who(c)
    return sales.all.filter(({ shopId }) => shopIds.includes(shopId))
  }

  api.get('/api/sales/daily-sales', (c) => {
    const { status, shop_id: shopId, page = '1', page_size } = c.req.query()
    const found = mine(c).filter((sale) => (!status || sale.status === status) && (!shopId || sale.shopId === shopId))
    const size = Number(page_size) || USUAL_PAGE
    const from = (Number(page) - 1) * size
    return done({
      records: found.slice(from, from + size).map(saleJson),
      total_count: found.length,
      total_pages: Math.ceil(found.length / size),
    })
  })

  api.get('/api/sales/daily-sales/:id', (c) => {
    const sale = mine(c).find(({ id }) => id === c.req.param('id'))
    return done(saleJson(sale ?? refuse(404, 'No such sale')))
  })
})

const saleJson = (sale: DailySale) => ({
  id: sale.id,
  shop_id: sale.shopId,
  record_date: sale.day,
  status: sale.status,
  total_sales_amount: sale.amount,
  created_by_id: sale.createdById,
})
