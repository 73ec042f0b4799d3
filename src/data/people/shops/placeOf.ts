import type { Shop } from './Shop.ts'

type PlacedShop = Pick<Shop, 'id' | 'name' | 'address' | 'licenseNumber'>

/** What tells a shop from others of the same name; undefined when its name does, or nothing can. */
export function placeOf(id: string, shops: readonly PlacedShop[]): string | undefined {
  const shop = shops.find((one) => one.id === id)
  const namesakes = shops.filter((one) => one.id !== id && isSame(one.name, shop?.name))
  if (!shop || namesakes.length === 0) return undefined
  const tells = (what: 'address' | 'licenseNumber') => !namesakes.some((one) => isSame(one[what], shop[what]))
  return [tells('address') && shop.address, tells('licenseNumber') && shop.licenseNumber].find(Boolean) || undefined
}

const isSame = (one: string, other = '') => one.trim().toLowerCase() === other.trim().toLowerCase()
