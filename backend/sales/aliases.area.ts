/*
 * Lists, adds and removes the short names that stand for products, either for a whole tenant or
 * for one shop. An alias without a shop id belongs to the tenant; that one field sorts the lists,
 * sets the scope of a new alias and decides who may remove it. Each handler first finds out who
 * asks and stays within that person's tenant.
 */
import { fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { Shops } from '../shops/Shops.ts'
import { BrandAliases } from './BrandAliases.ts'

export default area((api, world) => {
  const aliases = world.get(BrandAliases)
  const shops = world.get(Shops)

  api.get('/api/sales/aliases', (c) => {
    const me = world.who(c)
    const shopId = c.req.query('shop_id')
    // Without a shop in the query `shop_aliases` stays empty, while the tenant's own are still
    // told.
    const shop = shopId ? shops.of(me, shopId) : undefined
    const ofTenant = aliases.all.filter((one) => one.tenantId === me.tenantId)
    return c.json({
      tenant_aliases: ofTenant.filter((one) => !one.shopId).map(aliasJson),
      shop_aliases: ofTenant.filter((one) => one.shopId && one.shopId === shop?.id).map(aliasJson),
    })
  })

  api.post('/api/sales/aliases', async (c) => {
    const me = world.who(c)
    const fields = await fieldsOf(c)
    const text = textOf(fields, 'ocr_text') || refuse(400, 'ocr_text is required')
    // The shop id is looked at only for the scope `shop`; with another scope or none the alias is
    // for the tenant.
    const shopId = textOf(fields, 'scope') === 'shop' ? shops.of(me, fields.shop_id).id : undefined
    const added = aliases.add({ text, productId: textOf(fields, 'product_id'), tenantId: me.tenantId, shopId })
    // A string is the reason why nothing was added. That is answered as a normal result with
    // `created: false`, along with the alias that already has this text, if there is one.
    if (typeof added === 'string') {
      const there = aliases.taken(me.tenantId, shopId, text)
      return c.json({ created: false, message: added, ...(there && { alias: aliasJson(there) }) })
    }
    return c.json({ created: true, alias: aliasJson(added) }, 201)
  })

  api.delete('/api/sales/aliases/:id', (c) => {
    const me = world.who(c)
    // One for the whole tenant may be removed by anyone in it, one of a shop only by those who
    // have that shop.
    const isMine = ({ tenantId, shopId }: { tenantId: string; shopId: string | undefined }) =>
      tenantId === me.tenantId && (!shopId || me.shopIds.includes(shopId))
    const alias = aliases.all.find((one) => one.id === c.req.param('id') && isMine(one))
    // An alias of others gets the same 404 as one that doesn't exist.
    aliases.remove(alias ?? refuse(404, 'No such shortcut'))
    return c.json({ message: 'Shortcut removed' })
  })
})

/**
 * Missing values become null, since JSON would leave out undefined ones together with their keys.
 */
const aliasJson = (alias: BrandAliases['all'][number]) => ({
  id: alias.id,
  alias_name: alias.text,
  canonical_brand_name: alias.brand,
  product_id: alias.productId ?? null,
  shop_id: alias.shopId ?? null,
  source: alias.source,
  occurrence_count: alias.used,
  last_used_at: alias.lastUsedAt ?? null,
})
