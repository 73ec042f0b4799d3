/*
 * Answers the calls that list, create, change and delete shops. The caller comes from world.who,
 * and calls that change something also ask for his role. Sent fields pass through `written`, which
 * checks them and gives them the names that Shop uses; shopJson turns a shop back for the answer.
 * Who sees a shop hangs on each person's shopIds, so creating and deleting must keep those lists
 * in step with Shops.
 */
import type { Context } from 'hono'
import { done, fieldsOf, mayOnly, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { People } from '../people/People.ts'
import { DailySales } from '../sales/DailySales.ts'
import { Shelves } from '../stock/Shelves.ts'
import { type Shop, Shops } from './Shops.ts'

type Fields = Record<string, unknown>

export default area((api, world) => {
  const shops = world.get(Shops)
  const team = (tenantId: string) => world.get(People).all.filter((person) => person.tenantId === tenantId)
  const changing = (c: Context, action: string) => {
    const me = world.who(c)
    mayOnly(me, ['admin', 'owner', 'manager'], action)
    return me
  }

  api.get('/api/shops', (c) => done(shops.seenBy(world.who(c)).map(shopJson)))
  api.post('/api/admin/shops', async (c) => {
    const me = changing(c, 'create shop')
    const shop = { ...written(await fieldsOf(c), ['name']), id: crypto.randomUUID(), tenantId: me.tenantId }
    // Whoever works everywhere also works here, and so belongs to its groups from the start.
    for (const person of team(me.tenantId)) {
      // The id is made above, not left to shops.add, because it must be in these lists before add
      // calls the followers. Executives and salesmen don't get the new shop by themselves.
      if (!['executive', 'salesman'].includes(person.role)) person.shopIds = [...person.shopIds, shop.id]
    }
    return done(shopJson(shops.add(shop)), undefined, 201)
  })
  api.put('/api/admin/shops/:id', async (c) => {
    const shop = shops.of(changing(c, 'update shop'), c.req.param('id'))
    // Changes the very object that Shops holds. `written` refuses before Object.assign starts, so
    // a refused call changes nothing.
    return done(shopJson(Object.assign(shop, written(await fieldsOf(c)))))
  })
  api.delete('/api/admin/shops/:id', (c) => {
    const me = changing(c, 'delete shop')
    // Looked up in the whole tenant, not among the caller's own shops. A shop deleted before is
    // left out by ofTenant, so a second delete gets 404.
    const shop = shops.ofTenant(me.tenantId).find(({ id }) => id === c.req.param('id')) ?? refuse(404, 'No such shop')
    const hasSheets = world.get(DailySales).all.some(({ shopId }) => shopId === shop.id)
    if (hasSheets || world.get(Shelves).of(shop.id).length) {
      refuse(409, { message: 'This shop has sheets or stock: deactivate it instead' })
    }
    shop.isDeleted = true
    // Needed beside the flag: seenBy goes by shopIds alone and doesn't look at isDeleted.
    for (const person of team(me.tenantId)) person.shopIds = person.shopIds.filter((id) => id !== shop.id)
    return done(null, 'Shop deleted')
  })
})

const TEXTS = {
  name: 'name',
  address: 'address',
  phone: 'phone',
  email: 'email',
  license_number: 'licenseNumber',
  license_file: 'licenseFile',
} as const

/** What was sent of a shop; the rest stays as it is. */
function written(fields: Fields, needed: readonly string[] = []): Pick<Shop, 'name'> & Partial<Shop> {
  // A needed key counts as sent: creating without a name is refused, while an update without one
  // keeps the old name.
  const has = (key: string) => key in fields || needed.includes(key)
  if (has('name') && !textOf(fields, 'name')) refuse(400, wrongField('name', 'दुकान का नाम ज़रूरी है'))
  const phone = textOf(fields, 'phone')
  // An empty phone passes, so it can be cleared; "98765" is refused for having 5 digits.
  if (phone && !/^\d{10}$/.test(phone)) refuse(400, wrongField('phone', ['सिर्फ़ अंक लिखें', '', 'पूरे 10 अंक चाहिए']))
  const texts = Object.entries(TEXTS).flatMap(([key, name]) => (has(key) ? [[name, textOf(fields, key)]] : []))
  // Whatever isn't a number, null too, is left out and keeps the old place.
  const places = ['latitude', 'longitude'].flatMap((key) =>
    typeof fields[key] === 'number' ? [[key, fields[key]]] : [],
  )
  const isActive = typeof fields.is_active === 'boolean' && { isActive: fields.is_active }
  return { ...Object.fromEntries([...texts, ...places]), ...isActive }
}

/** Some calls name several faults of one field. */
const wrongField = (field: string, message: string | readonly string[]) => ({
  error: [message].flat().find(Boolean),
  errors: { [field]: message },
})

const shopJson = (shop: Shop) => ({
  id: shop.id,
  name: shop.name,
  address: shop.address,
  phone: shop.phone,
  email: shop.email || null,
  license_number: shop.licenseNumber,
  license_file: shop.licenseFile || null,
  latitude: shop.latitude ?? null,
  longitude: shop.longitude ?? null,
  language: shop.language,
  is_active: shop.isActive,
  created_at: shop.createdAt.toISOString(),
})
