import type { JsonFields } from '#core/json/JsonFields.ts'
import { type BookingDay, readBookingDay } from '#core/pending/FormDay.ts'
import type { SaleCategory } from '#data/sales/smart-sale/SmartSaleService.ts'

/** The sale whose pages are read. It stays with them, whatever is chosen meanwhile. */
export interface ReadSale {
  readonly shopId: string
  readonly shopName: string
  readonly day: BookingDay
  readonly category: SaleCategory
  readonly size: string | undefined
}

/** undefined: nobody can tell any more which sale it was. */
export function readSaleOf(json: JsonFields): ReadSale | undefined {
  const [shopId, day] = [json.text('shopId'), readBookingDay(json.value('day'))]
  const category = json.text('category') === 'beer' ? 'beer' : 'non_beer'
  if (!shopId || !day) return undefined
  return { shopId, shopName: json.text('shopName') ?? '', day, category, size: json.text('size') }
}
