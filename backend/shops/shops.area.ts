import { done } from '../answers.ts'
import { area } from '../area.ts'
import { type Shop, Shops } from './Shops.ts'

export default area((api, world) => {
  const shops = world.get(Shops)
  api.get('/api/shops', (c) => done(shops.seenBy(world.who(c)).map(shopJson)))
})

export const shopJson = (shop: Shop) => ({
  id: shop.id,
  name: shop.name,
  address: shop.address,
  phone: shop.phone,
  license_number: shop.licenseNumber,
  language: shop.language,
  is_active: true,
  created_at: shop.createdAt.toISOString(),
})
