import type { App } from '#core/App.ts'
import { DraftBox, wholeHoursSince } from '#core/drafts/DraftBox.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import { NOTES } from '#core/money/notes.ts'
import { type EntryId, keptEntryId } from '#core/pending/EntryId.ts'
import { type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import type { Note } from '#data/money/cash/count/CountedNotes.ts'

const HOURS_KEPT = 24

export type TypedCounts = Readonly<Partial<Record<Note, string>>>

/** The fields of a deposit as somebody has left them. */
interface TypedDeposit {
  readonly id: EntryId
  /** Missing in those of older versions, which have it in their key alone. */
  readonly shopId: string | undefined
  readonly source: 'counted' | 'receipt'
  readonly counts: TypedCounts
  readonly amount: string
  readonly slipNumber: string
  readonly remark: string
  /** The version before kept only one that somebody had chosen. */
  readonly day: IsoDay | undefined
  readonly accountId: string | undefined
  /** The slip's photo: its file on this phone, and its address once the server has it. */
  readonly photoPath: string | undefined
  readonly photoUrl: string | undefined
  /** The deposit was sent, and nobody knows yet whether it has arrived. */
  readonly isSent: boolean
  readonly savedAt: Date
}

/** Deposits that are half typed or being sent: phones with little memory end the app while the camera is open. */
export const typedDeposits = (app: App) =>
  new DraftBox<TypedDeposit>(app, 'deposits', {
    read: (json) => ({
      id: keptEntryId(json.text('id') ?? json.required('text', 'savedAt')),
      shopId: json.text('shopId'),
      source: json.text('source') === 'receipt' ? 'receipt' : 'counted',
      counts: json.object('counts', readCounts) ?? {},
      amount: json.required('text', 'amount'),
      slipNumber: json.required('text', 'slipNumber'),
      remark: json.required('text', 'remark'),
      day: readIsoDay(json.value('day')),
      accountId: json.text('accountId'),
      photoPath: json.text('photoPath'),
      photoUrl: json.text('photoUrl'),
      isSent: json.isTrue('isSent'),
      savedAt: json.required('dateTime', 'savedAt'),
    }),
    expired: ({ savedAt, isSent }, now) => !isSent && wholeHoursSince(savedAt, now) >= HOURS_KEPT,
    files: ({ photoPath }) => (photoPath ? [photoPath] : []),
  })

/** `key`: under which it is kept. */
export const shopIdOf = (key: string, { shopId }: Pick<TypedDeposit, 'shopId'>): string =>
  shopId ?? key.split(':')[1] ?? ''

const readCounts = (json: JsonFields): TypedCounts =>
  Object.fromEntries(NOTES.map((note) => [note, json.text(`${note}`) ?? '']))
