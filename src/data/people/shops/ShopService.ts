/*
 * Carries the shops between the app and the server: reading goes to one path, while making,
 * changing and deleting go to the admin paths. `shopBody` turns the app's field names into those
 * of the server for both writing calls, and `readShop` turns answers back. Both writing calls also
 * carry the id of their entry in the body.
 */
import { InApp } from '#core/InApp.ts'
import { listOf, objectOf } from '#core/json/JsonFields.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { readShop, type Shop } from './Shop.ts'

export type NewShop = Pick<Shop, 'name' | 'address' | 'phone' | 'licenseNumber' | 'latitude' | 'longitude'>
export type ChangedShop = Pick<Shop, 'id'> & NewShop & MoreOfShop
type MoreOfShop = Pick<Shop, 'email' | 'licenseFile' | 'isActive'>

/**
 * Anything but a list counts as no shops instead of failing the read.
 */
const readShops = (json: unknown) => (Array.isArray(json) ? listOf(readShop)(json) : [])
const read = objectOf(readShop)

/** The tenant's shops on the server. */
export class ShopService extends InApp {
  private readonly server = this.app.get(ApiClient)

  async getShops(): Promise<ApiResponse<Shop[]>> {
    const answer = await this.server.get('/api/shops', { read: readShops })
    // A tenant without a shop may be told as "data": null.
    return answer.success && !answer.data ? new ApiResponse({ ...answer, data: [] }) : answer
  }

  createShop = (shop: NewShop, id: EntryId) =>
    this.server.post('/api/admin/shops', { body: withRequestId(shopBody(shop), id), read })

  /**
   * The shop's id goes into the path and is taken out of the body; `requestId` names the entry,
   * not the shop.
   */
  updateShop = ({ id, ...shop }: ChangedShop, requestId: EntryId) =>
    this.server.put(apiPath`/api/admin/shops/${id}`, { body: withRequestId(shopBody(shop), requestId), read })

  deleteShop = (id: string) => this.server.delete(apiPath`/api/admin/shops/${id}`)
}

/** What is undefined isn't sent. */
export const shopBody = (shop: NewShop & Partial<MoreOfShop>) => ({
  name: shop.name,
  address: shop.address,
  phone: shop.phone,
  email: shop.email,
  license_number: shop.licenseNumber,
  license_file: shop.licenseFile,
  latitude: shop.latitude,
  longitude: shop.longitude,
  is_active: shop.isActive,
})
