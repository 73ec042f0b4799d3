import type { JsonFields } from '#core/json/JsonFields.ts'
import type { OlderEntry } from '#core/pending/olderEntries.ts'
import type { Note } from '#data/money/cash/count/CountedNotes.ts'

export type TypedCounts = Readonly<Partial<Record<Note, string>>>

/** As versions before `Entry` have left it. `rest`: "shop" or "shop:form", and for a rejected deposit also that one's id. */
export const olderDeposits: OlderEntry<unknown> = {
  box: 'deposits',
  name: '',
  typed: (draft: JsonFields, rest: string) => {
    const [shopId = '', ...kind] = rest.split(':')
    const photo = draft.text('photoPath')
    return { ...draft.json, shopId: draft.text('shopId') ?? shopId, kind: kind.join(':'), photos: photo ? [photo] : [] }
  },
}
