import { done, fieldsOf, mayOnly, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { People } from '../people/People.ts'
import { type Shop, Shops } from './Shops.ts'

export default area((api, world) => {
  const shops = world.get(Shops)
  api.get('/api/shops', (c) => done(shops.seenBy(world.who(c)).map(shopJson)))
  api.post('/api/admin/shops', async (c) => {
    const me = world.who(c)
    mayOnly(me, ['admin', 'owner', 'manager'], 'create shop')
    const fields = await fieldsOf(c)
    const name = textOf(fields, 'name') || refuse(400, 'दुकान का नाम ज़रूरी है')
    const shop = {
      id: crypto.randomUUID(),
      tenantId: me.tenantId,
      name,
      address: textOf(fields, 'address'),
      phone: textOf(fields, 'phone'),
      licenseNumber: textOf(fields, 'license_number'),
    }
    // Whoever works everywhere also works here, and so belongs to its groups from the start.
    for (const person of world.get(People).teamOf(me.tenantId)) {
      if (!['executive', 'salesman'].includes(person.role)) person.shopIds = [...person.shopIds, shop.id]
    }
    return done(shopJson(shops.add(shop)), undefined, 201)
  })
})

const shopJson = (shop: Shop) => ({
  id: shop.id,
  name: shop.name,
  address: shop.address,
  phone: shop.phone,
  license_number: shop.licenseNumber,
  language: shop.language,
  is_active: true,
  created_at: shop.createdAt.toISOString(),
})
