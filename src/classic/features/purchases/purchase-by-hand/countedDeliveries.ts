import type { App } from '#core/App.ts'
import { DraftBox, wholeHoursSince } from '#core/drafts/DraftBox.ts'
import { type EntryId, keptEntryId } from '#core/pending/EntryId.ts'

const HOURS_KEPT = 24

/** A delivery as far as somebody has counted it. */
interface CountedDelivery {
  readonly id: EntryId
  readonly rows: readonly { readonly productId: string; readonly quantity: number }[]
  /** Photos of its bill: their files on this phone. */
  readonly photoPaths: readonly string[]
  /** Of its gate pass. */
  readonly passPaths: readonly string[]
  readonly vendor: { readonly id: string; readonly name: string } | undefined
  /** Of the bill. */
  readonly number: string
  readonly notes: string
  /** The bill has the tax of 2 % on top. */
  readonly hasTcs: boolean
  /** It was on its way, and nobody knew whether it had arrived. */
  readonly isSent: boolean
  /** The purchases that equalled it before that: another delivery on a bill of the same number isn't this one. */
  readonly known: readonly string[] | undefined
  readonly savedAt: Date
}

/** Phones with little memory end the app while the camera is open: nobody shall count a whole delivery again for that. */
export const countedDeliveries = (app: App) =>
  new DraftBox<CountedDelivery>(app, 'counted_deliveries', {
    read: (json) => ({
      id: keptEntryId(json.text('id') ?? json.required('text', 'savedAt')),
      rows: json.list('rows', (row) => ({
        productId: row.required('text', 'productId'),
        quantity: row.required('wholeNumber', 'quantity'),
      })),
      photoPaths: json.texts('photoPaths'),
      passPaths: json.value('passPaths') === undefined ? [] : json.texts('passPaths'),
      vendor: json.object('vendor', (one) => ({ id: one.required('text', 'id'), name: one.required('text', 'name') })),
      number: json.text('number') ?? '',
      notes: json.text('notes') ?? '',
      hasTcs: json.value('hasTcs') !== false,
      isSent: json.isTrue('isSent'),
      known: json.value('known') === undefined ? undefined : json.texts('known'),
      savedAt: json.required('dateTime', 'savedAt'),
    }),
    expired: ({ savedAt, isSent }, now) => !isSent && wholeHoursSince(savedAt, now) >= HOURS_KEPT,
    files: ({ photoPaths, passPaths }) => [...photoPaths, ...passPaths],
  })
