import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { keyOfRow } from './buildReview.ts'
import type { ManualEntry, SaidOfGoods } from './ManualEntry.ts'
import type { ReadRegister } from './ReadRegister.ts'
import type { ReadRow, ReviewProduct, SaidOfRow } from './ReviewProduct.ts'

interface ReviewWork {
  readonly register: ReadRegister
  readonly rows: readonly ReviewProduct[]
  readonly added: readonly ManualEntry[]
  readonly note: string
}

/** No photo lies there. */
const NO_PAGE = ' '

type ReadPart<T> = (values: JsonFields, id: string) => T | undefined
const text: ReadPart<string> = (values, id) => values.anyText(id)
const number: ReadPart<number> = (values, id) => values.anyNumber(id)
const flag: ReadPart<boolean> = (values, id) => (values.value(id) === undefined ? undefined : values.isTrue(id))
const check: ReadPart<SaidOfRow['frontCheck']> = (values, id) =>
  values.object(
    id,
    (json) => ({ hasAgreed: json.isTrue('hasAgreed'), confidence: json.anyNumber('confidence') ?? 0 }),
    'skip',
  )

/** Under which name a draft has each part, by row. A part that is missing here doesn't compile: the next start would have forgotten it. */
const PARTS: {
  readonly [Part in keyof SaidOfRow]-?: readonly [key: string, read: ReadPart<SaidOfRow[Part]>]
} = {
  quantity: ['qty_by_id', text],
  mrp: ['mrp_by_id', number],
  mrpOf: ['mrp_of_by_id', text],
  name: ['name_by_id', text],
  isIn: ['is_in_by_id', flag],
  shortcut: ['shortcut_by_id', text],
  front: ['front_url_by_id', text],
  back: ['back_url_by_id', text],
  frontCheck: ['front_check_by_id', check],
  backMrp: ['back_mrp_by_id', number],
  nameBeforePhoto: ['name_before_photo_by_id', text],
}
const parts = Object.entries(PARTS) as readonly [keyof SaidOfRow, (typeof PARTS)[keyof SaidOfRow]][]

/** What a draft keeps of a review: all that isn't in the reading itself. */
export function writeReview({ register, rows, added, note }: ReviewWork): JsonObject {
  const said = rows.map((row) => ({ id: row.key, ...row.said, mrp: row.keptMrp }))
  const valuesOf = (part: keyof SaidOfRow) =>
    Object.fromEntries(said.flatMap((one) => (one[part] === undefined ? [] : [[one.id, one[part]]])))
  return {
    ...Object.fromEntries(parts.map(([part, [key]]) => [key, valuesOf(part)])),
    saved_mrp_by_id: Object.fromEntries(register.savedMrps),
    gone_ids: [...register.goods.gone],
    manual_entries: added
      .filter(({ isBlank }) => !isBlank)
      .map(({ said: { name, quantity: qty, size, price, priceOf, picked } }) => ({
        ...{ name, qty, price: price ?? picked?.price ?? '', size, price_of: priceOf },
        picked_size: picked?.size ?? '',
        picked_price: picked?.price ?? '',
        picked_saas_brand_id: picked?.brandId ?? '',
        picked_saas_variant_id: picked?.variantId ?? '',
      })),
    page_by_id: Object.fromEntries(
      rows.flatMap(({ key, item, said }) => (isSaid(said) ? [[key, item.pageNumber]] : [])),
    ),
    stock_column: register.column,
    note,
  }
}

const isSaid = (said: SaidOfRow) => Object.values(said).some((part) => part !== undefined)

const valuesIn = (json: JsonFields, key: string): JsonFields => {
  const value = json.value(key)
  return new JsonFields(isJsonObject(value) ? value : {})
}

/**
 * Under which key the draft has a row of these pages, of which one was taken away since, or added. undefined: it isn't in
 * it, and another row's count would become its own.
 */
function earlierKeys(json: JsonFields, pages: readonly string[]): (row: ReadRow) => string | undefined {
  const before = json.texts('page_paths')
  const pageOf = valuesIn(json, 'page_by_id')
  return ({ key, item }) => {
    if (!item.productId) {
      const pageNumber = before.indexOf(pages[item.pageNumber - 1] ?? NO_PAGE) + 1
      return pageNumber > 0 ? keyOfRow({ ...item, pageNumber }) : undefined
    }
    if (item.status !== 'missing') return key
    // It may have stood on the page that he has thrown away.
    const page = pageOf.anyWhole(key)
    return page === 0 || (page && pages.includes(before[page - 1] ?? NO_PAGE)) ? key : undefined
  }
}

/** What a draft has kept, for rows that were read anew. `pages`: where their photos lie, unless they are the draft's own. */
export function readReview(snapshot: JsonObject, pages?: readonly string[]) {
  const json = new JsonFields(snapshot)
  const keyIn = pages ? earlierKeys(json, pages) : ({ key }: ReadRow) => key
  const valuesOf = (key: string) => valuesIn(json, key)
  const idsOf = (key: string): ReadonlySet<string> => {
    const value = json.value(key)
    return new Set(Array.isArray(value) ? value.map(String) : [])
  }
  const kept = parts.map(([part, [key, read]]) => [part, valuesOf(key), read] as const)
  // Older drafts name the rows instead.
  const [removed, chosen] = [idsOf('removed_ids'), idsOf('chosen_ids')]
  const [fronts, backs] = [idsOf('verified_front_ids'), idsOf('verified_back_ids')]
  const older = (id: string): SaidOfRow => ({
    isIn: removed.has(id) ? false : chosen.has(id) || undefined,
    front: fronts.has(id) ? '' : undefined,
    back: backs.has(id) ? '' : undefined,
  })
  const savedMrps = valuesOf('saved_mrp_by_id')
  return {
    saidOf: (row: ReadRow): SaidOfRow => {
      const id = keyIn(row)
      if (id === undefined) return {}
      const said = kept.flatMap(([part, values, read]) => {
        const value = read(values, id)
        return value === undefined ? [] : [[part, value]]
      })
      return { ...older(id), ...Object.fromEntries(said) }
    },
    savedMrps: new Map(Object.keys(savedMrps.json).map((id) => [id, savedMrps.anyNumber(id) ?? 0])),
    gone: idsOf('gone_ids'),
    added: json.list('manual_entries', readGoods, 'skip'),
    note: json.anyText('note') ?? '',
    column: json.anyText('stock_column'),
  }
}

function readGoods(entry: JsonFields): SaidOfGoods {
  const textOf = (key: string) => entry.anyText(key) ?? ''
  const picked = {
    brandId: textOf('picked_saas_brand_id'),
    variantId: textOf('picked_saas_variant_id'),
    size: textOf('picked_size'),
    price: textOf('picked_price'),
  }
  const price = textOf('price')
  return {
    name: textOf('name'),
    quantity: textOf('qty'),
    size: textOf('size'),
    // Nobody has typed what came from the catalogue.
    price: price === picked.price ? undefined : price,
    priceOf: entry.anyText('price_of'),
    picked: Object.values(picked).some(Boolean) ? picked : undefined,
  }
}

/** How much of it is his own work. */
export function countChanges(snapshot: JsonObject): number {
  const { manual_entries: entries } = snapshot
  const count = (key: string) => {
    const value = snapshot[key]
    return isJsonObject(value) ? Object.keys(value).length : 0
  }
  return count('qty_by_id') + count('mrp_by_id') + (Array.isArray(entries) ? entries.length : 0)
}
