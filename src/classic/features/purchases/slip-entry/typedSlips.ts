import type { App } from '#core/App.ts'
import { DraftBox, wholeHoursSince } from '#core/drafts/DraftBox.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import { type EntryId, keptEntryId } from '#core/pending/EntryId.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import type { Product } from '#data/stock/products/Product.ts'

const HOURS_KEPT = 24

/** What a line says of its product. */
export type SlipProduct = Pick<
  Product,
  'id' | 'name' | 'displayName' | 'boldStart' | 'boldLength' | 'size' | 'costPrice'
>
export type SlipVendor = Pick<Vendor, 'id' | 'name'>

/** A supplier's bill as far as somebody has typed it. */
export interface TypedBill {
  readonly id: EntryId
  readonly day: IsoDay
  readonly lines: readonly {
    readonly product: SlipProduct
    readonly cases: number
    readonly bottles: number
    readonly rate: number
  }[]
  readonly vendor: SlipVendor | undefined
  readonly invoiceNo: string
  readonly footer: number | undefined
  /** The ids of equal purchases that were there before it was sent. Until its end is known it stays as it was. */
  readonly before: readonly string[] | undefined
  readonly savedAt: Date
}

/** Nobody shall type a whole bill again because the phone has ended the app. */
export const typedSlips = (app: App) =>
  new DraftBox<TypedBill>(app, 'typed_slips', {
    read: (json) => ({
      id: keptEntryId(json.text('id') ?? json.required('text', 'savedAt')),
      day: json.required('text', 'day') as IsoDay,
      lines: json.list('lines', (line) => ({
        product: line.object('product', readProduct)!,
        cases: line.required('wholeNumber', 'cases'),
        bottles: line.required('wholeNumber', 'bottles'),
        rate: line.required('number', 'rate'),
      })),
      vendor: json.object('vendor', (one) => ({ id: one.required('text', 'id'), name: one.required('text', 'name') })),
      invoiceNo: json.text('invoiceNo') ?? '',
      footer: json.number('footer'),
      before: json.value('before') === undefined ? undefined : json.texts('before'),
      savedAt: json.required('dateTime', 'savedAt'),
    }),
    expired: ({ savedAt, before }, now) => !before && wholeHoursSince(savedAt, now) >= HOURS_KEPT,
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
