import type { JsonFields } from '#core/json/JsonFields.ts'
import type { OlderEntry } from '#core/pending/olderEntries.ts'

/** As versions before `Entry` have left them, a delivery for each day and kind. */
export const olderDeliveries = (shopId: string): OlderEntry<unknown> => ({
  box: 'counted_deliveries',
  name: `${shopId}:`,
  typed: (draft: JsonFields, rest: string) => {
    const [day = '', category = ''] = rest.split(':')
    const textsIn = (key: string) => (draft.value(key) === undefined ? [] : draft.texts(key))
    return { ...draft.json, day, category, photos: textsIn('photoPaths'), gatePass: textsIn('passPaths') }
  },
})
