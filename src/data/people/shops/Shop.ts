/*
 * Reads a shop from JSON fields; the type follows from the reader, so both change together.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'

export type Shop = ReturnType<typeof readShop>

/**
 * A shop counts as active unless told otherwise. `SavedShops` revives dates by the key
 * `createdAt`, so renaming it would leave them as text.
 */
export const readShop = (shop: JsonFields) => ({
  id: shop.anyText('id') ?? '',
  name: shop.text('name') ?? '',
  address: shop.text('address') ?? '',
  phone: shop.text('phone') ?? '',
  email: shop.text('email'),
  licenseNumber: shop.text('license_number') ?? '',
  licenseFile: shop.text('license_file'),
  latitude: shop.number('latitude'),
  longitude: shop.number('longitude'),
  isActive: shop.flag('is_active') ?? true,
  language: shop.anyText('language', 'default_language'),
  createdAt: shop.anyDateTime('created_at'),
})
