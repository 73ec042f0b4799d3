import type { JsonFields } from '#core/json/JsonFields.ts'
import type { OlderEntry } from '#core/pending/olderEntries.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import type { Product } from '#data/stock/products/Product.ts'

/** What a line says of its product. */
export type SlipProduct = Pick<
  Product,
  'id' | 'name' | 'displayName' | 'boldStart' | 'boldLength' | 'size' | 'costPrice'
>
export type SlipVendor = Pick<Vendor, 'id' | 'name'>

/** A supplier's bill as far as somebody has typed it. */
export type TypedBill = ReturnType<typeof readTypedBill>

export const readTypedBill = (json: JsonFields) => ({
  lines: json.list('lines', (line) => ({
    product: line.object('product', readProduct)!,
    cases: line.required('wholeNumber', 'cases'),
    bottles: line.required('wholeNumber', 'bottles'),
    rate: line.number('rate'),
  })),
  vendor: json.object(
    'vendor',
    (one): SlipVendor => ({ id: one.required('text', 'id'), name: one.required('text', 'name') }),
  ),
  invoiceNo: json.text('invoiceNo') ?? '',
  footer: json.number('footer'),
})

const readProduct = (json: JsonFields): SlipProduct => ({
  id: json.required('text', 'id'),
  name: json.required('text', 'name'),
  displayName: json.text('displayName') ?? '',
  boldStart: json.wholeNumber('boldStart'),
  boldLength: json.wholeNumber('boldLength'),
  size: json.text('size') ?? '',
  costPrice: json.number('costPrice'),
})

/** A supplier alone is no bill yet: chosen last evening, he would date today's back. */
export function hasBegun(typed: JsonFields): boolean {
  const { lines, invoiceNo, footer } = readTypedBill(typed)
  return lines.length > 0 || invoiceNo !== '' || footer !== undefined
}

/** As versions before `Entry` have left them. There a rate that nobody had said was 0. */
export const olderSlips = (shopId: string): OlderEntry<unknown> => ({
  box: 'typed_slips',
  name: shopId,
  typed: (draft: JsonFields) => {
    const lines = draft.list('lines', ({ json }: JsonFields) => ({ ...json, rate: json.rate || undefined }))
    return { ...draft.json, lines }
  },
})
