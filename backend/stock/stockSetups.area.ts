/*
 * Reports how far a shop's stock setup has come; `can_sell` is true only for "applied", the status
 * that the apply route sets.
 */
import { done } from '../answers.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'
import { StockSetups } from './StockSetups.ts'

export default area((api, world) => {
  const setups = world.get(StockSetups)
  const shops = world.get(Shops)
  api.get('/api/inventory/stocks/smart-setup/state', (c) => {
    const status = setups.of(shops.of(world.who(c), c.req.query('shop_id')).id)
    return done({ status, can_sell: status === 'applied', message: '' })
  })
})
