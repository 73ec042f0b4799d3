/*
 * Turns the work done on a review into plain JSON, and puts such JSON back into rows that were
 * read again. Both directions meet in the key with which a row was read: writing prefers the row's
 * first key, while restoring looks things up by the key of the fresh row. So the rows given to the
 * restoring side must not have been renamed yet. Restoring changes those rows in place and returns
 * the manual entries, the note and the column. Counting the changes needs the JSON alone, no rows.
 */
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { ManualEntry } from './ManualEntry.ts'
import type { ReviewProduct } from './ReviewProduct.ts'

/** What a draft keeps of a review: all that isn't in the reading itself. */
interface ReviewWork {
  readonly rows: readonly ReviewProduct[]
  /**
   * Blank ones are dropped on writing, so fewer may come back than were there.
   */
  readonly added: readonly ManualEntry[]
  readonly note: string
  readonly column: string
}

/** Under the key with which it was read, whatever it is called by now. */
const idOf = ({ firstKey, key }: ReviewProduct) => firstKey ?? key

export function writeReview({ rows, added, note, column }: ReviewWork): JsonObject {
  // A row without a value gets no entry, so a missing entry means that nothing differs from the
  // reading. The test is for undefined alone: a 0 would be kept, which is why some callers below
  // turn falsy values into undefined first. With a read price of 120, a row still at 120 writes
  // nothing and a row at 130 writes 130.
  const byId = <T>(value: (row: ReviewProduct) => T | undefined): Readonly<Record<string, T>> =>
    Object.fromEntries(
      rows.flatMap((row) => {
        const kept = value(row)
        return kept === undefined ? [] : [[idOf(row), kept] as const]
      }),
    )
  // Flags are written as a list of the ids that have them; an id that isn't listed counts as false
  // when it is restored.
  const idsOf = (isSo: (row: ReviewProduct) => boolean) => rows.filter(isSo).map(idOf)
  return {
    qty_by_id: byId(({ typed }) => typed),
    // A later reading may no longer know a deleted product, nor its price.
    mrp_by_id: byId(({ mrp, readMrp, isGone }) => (mrp === readMrp && !isGone ? undefined : mrp)),
    saved_mrp_by_id: byId(({ savedMrp }) => savedMrp),
    name_by_id: byId(({ name, readName }) => (name === readName ? undefined : name)),
    renamed_ids: idsOf(({ firstKey }) => firstKey !== undefined),
    was_corrected_ids: idsOf(({ isEdited }) => isEdited),
    removed_ids: idsOf(({ isRemoved }) => isRemoved),
    gone_ids: idsOf(({ isGone }) => isGone),
    chosen_ids: idsOf(({ isChosen }) => isChosen),
    shortcut_by_id: byId(({ shortcut }) => shortcut || undefined),
    manual_entries: added
      .filter(({ isBlank }) => !isBlank)
      .map(({ name, quantity: qty, price, picked, size, pickedSize, pickedPrice }) => ({
        name,
        qty,
        price,
        size,
        picked_size: pickedSize,
        picked_price: pickedPrice,
        picked_saas_brand_id: picked?.brandId ?? '',
        picked_saas_variant_id: picked?.variantId ?? '',
      })),
    front_url_by_id: byId(({ front }) => front.url || undefined),
    back_url_by_id: byId(({ back }) => back.url || undefined),
    verified_front_ids: idsOf(({ front }) => front.isVerified),
    verified_back_ids: idsOf(({ back }) => back.isVerified),
    front_check_by_id: byId(({ frontCheck }) => frontCheck),
    back_mrp_by_id: byId(({ backMrp }) => backMrp || undefined),
    name_before_photo_by_id: byId(({ nameBeforePhoto }) => nameBeforePhoto),
    stock_column: column,
    note,
  }
}

/** Puts it back into rows that were read anew. Answers what doesn't belong to a row. */
export function restoreReview(rows: readonly ReviewProduct[], snapshot: JsonObject, madeAt: Date) {
  const json = new JsonFields(snapshot)
  // A missing key, or one that holds something else than an object, gives empty fields, so the
  // rows keep their read name and price instead of the restore failing.
  const valuesOf = (key: string): JsonFields => {
    const value = json.value(key)
    return new JsonFields(isJsonObject(value) ? value : {})
  }
  // The ids come from stored JSON and aren't checked. One of a wrong type just matches no row.
  const idsOf = (key: string): ReadonlySet<unknown> => {
    const value = json.value(key)
    return new Set(Array.isArray(value) ? value : [])
  }
  const [quantities, mrps, names] = [valuesOf('qty_by_id'), valuesOf('mrp_by_id'), valuesOf('name_by_id')]
  const [renamed, edited, removed, gone, chosen] = [
    idsOf('renamed_ids'),
    idsOf('was_corrected_ids'),
    idsOf('removed_ids'),
    idsOf('gone_ids'),
    idsOf('chosen_ids'),
  ]
  const [frontUrls, backUrls, backMrps] = [
    valuesOf('front_url_by_id'),
    valuesOf('back_url_by_id'),
    valuesOf('back_mrp_by_id'),
  ]
  const [fronts, backs, checks] = [
    idsOf('verified_front_ids'),
    idsOf('verified_back_ids'),
    valuesOf('front_check_by_id'),
  ]
  const savedMrps = valuesOf('saved_mrp_by_id')
  const [shortcuts, before] = [valuesOf('shortcut_by_id'), valuesOf('name_before_photo_by_id')]
  for (const [at, row] of rows.entries()) {
    // Taken before the rename below, so that the lookups after it still use the key under which
    // the snapshot was written.
    const id = row.key
    const name = names.anyText(id)
    // The row's place is added as milliseconds, so that no two rows are renamed at the same time:
    // with a snapshot made at 5000, the rows at 0 and 3 get 5000 and 5003.
    if (name !== undefined && renamed.has(id)) row.rename(name, new Date(madeAt.getTime() + at))
    // This overwrites what the row had: a quantity or flag that the snapshot lacks is cleared,
    // while name, price and rate fall back to the row's own. Price and rate treat a stored 0
    // differently: for a row read at 120, the price becomes 0 but the rate stays as it was.
    Object.assign(row, {
      name: name ?? row.name,
      mrp: mrps.anyNumber(id) ?? row.mrp,
      rate: mrps.anyNumber(id) || row.rate,
      typed: quantities.anyText(id),
      savedMrp: savedMrps.anyNumber(id),
      isEdited: edited.has(id),
      isRemoved: removed.has(id),
      isGone: gone.has(id),
      isChosen: chosen.has(id),
      shortcut: shortcuts.anyText(id) ?? '',
      backMrp: backMrps.anyNumber(id) ?? 0,
      nameBeforePhoto: before.anyText(id),
      frontCheck: checks.object(
        id,
        (check) => ({ hasAgreed: check.isTrue('hasAgreed'), confidence: check.anyNumber('confidence') ?? 0 }),
        'skip',
      ),
    })
    // The photo objects of the row stay the same ones; their fields alone are replaced.
    Object.assign(row.front, { url: frontUrls.anyText(id) ?? '', isVerified: fronts.has(id) })
    Object.assign(row.back, { url: backUrls.anyText(id) ?? '', isVerified: backs.has(id) })
  }
  const added = json.list(
    'manual_entries',
    (entry) => {
      // The brand decides whether something was picked. An entry with a variant but no brand comes
      // back without a pick.
      const [brandId, variantId] = [entry.anyText('picked_saas_brand_id'), entry.anyText('picked_saas_variant_id')]
      return new ManualEntry({
        name: entry.anyText('name') ?? '',
        quantity: entry.anyText('qty') ?? '',
        price: entry.anyText('price') ?? '',
        size: entry.anyText('size') ?? '',
        pickedSize: entry.anyText('picked_size') ?? '',
        pickedPrice: entry.anyText('picked_price') ?? '',
        picked: brandId ? { brandId, variantId: variantId ?? '' } : undefined,
      })
    },
    'skip',
  )
  // The column may be undefined, unlike the note, so the caller has to cope with a snapshot that
  // names none.
  return { added, note: json.anyText('note') ?? '', column: json.anyText('stock_column') }
}

/** How much of it is his own work. */
export function countChanges(snapshot: JsonObject): number {
  const { manual_entries: entries } = snapshot
  // Counts entries, not rows: two typed quantities, one changed price and one manual entry make 4,
  // even if the price belongs to one of the two typed rows. Names, photos and removals don't
  // count.
  const count = (key: string) => {
    const value = snapshot[key]
    return isJsonObject(value) ? Object.keys(value).length : 0
  }
  return count('qty_by_id') + count('mrp_by_id') + (Array.isArray(entries) ? entries.length : 0)
}
