/*
 * Finds a further shop left in the older layout, a remembered list of shops plus a typed draft
 * under the user's key, and joins both into one entry. Its `forget` clears both places again.
 */
import type { App } from '#core/App.ts'
import { DraftBox } from '#core/drafts/DraftBox.ts'
import type { JsonObject } from '#core/json/JsonObject.ts'
import type { OlderEntry } from '#core/pending/olderEntries.ts'
import { OwnMemory } from '#core/preferences/OwnMemory.ts'
import type { NewShop } from '#data/people/shops/ShopService.ts'

const KNOWN = 'shop_before_try'

/** Versions before `Entry` kept apart which shops there were before a try: as long as they lie there, it may have arrived. */
export function olderFurtherShop(app: App): OlderEntry<NewShop> {
  const memory = app.get(OwnMemory)
  const drafts = new DraftBox<JsonObject>(app, 'typed_forms', { read: ({ json }) => json, expired: () => false })
  const key = `${app.session.getUserId()}:further_shop`
  return {
    sent: async () => {
      const known = memory.read(KNOWN)
      // Unless the memory holds an array, the draft is not even read and `sent` answers undefined.
      const draft = Array.isArray(known) ? await drafts.get(key) : undefined
      if (!draft) return undefined
      const { id, typed, savedAt } = draft
      // The empty phone stands before the typed fields, so a phone among them wins.
      return {
        json: { id: id || crypto.randomUUID(), entry: { phone: '', ...(typed as object) }, known, since: savedAt },
        forget: async () => {
          // The memory goes first: without it `sent` finds nothing, even if removing the draft
          // fails.
          memory.write(KNOWN, undefined)
          await drafts.remove(key)
        },
      }
    },
    typed: (shop: NewShop) => ({ ...shop }),
  }
}
