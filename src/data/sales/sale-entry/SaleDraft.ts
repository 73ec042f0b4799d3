import type { App } from '#core/App.ts'
import { asText } from '#core/json/convert.ts'
import { isJsonObject, type JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { keptEntryId } from '#core/pending/EntryId.ts'
import { type KeptEntry, readKeptEntry } from '#core/pending/KeptEntry.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { type IsoDay, phoneToday } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'
import { localMidnight, localTime } from '#core/time/wireTime.ts'
import { NOTHING_PAID, type SalePayment } from '#data/sales/sales/SalePayment.ts'
import { paidOf } from '#data/sales/smart-sale/saleMoney.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { paidAfterCorrection, totalOfItems } from './SaleRequest.ts'
import { olderSaleTexts } from './texts/index.ts'

export interface DraftProductItem {
  readonly productId: string
  readonly productName: string
  readonly brandName: string
  readonly categoryName: string
  readonly size: string
  readonly quantity: number
  /** In rupees. */
  readonly unitPrice: number
  readonly mrp: number
  readonly totalAmount: number
}

/** What is entered of one shop's day. */
export interface TypedSale {
  /** All that was typed, by product id; 0 is a number too. */
  readonly quantities: Readonly<Record<string, number>>
  /** Of those above 0. */
  readonly items: readonly DraftProductItem[]
  /** The prices that somebody has looked through, by product id. */
  readonly prices?: Readonly<Record<string, number>> | undefined
  /** How it was said to be paid, whatever its goods come to by now. */
  readonly said?: SalePayment | undefined
  readonly expenseAmount: number
  /** By heading, in rupees. */
  readonly expenses: Readonly<Record<string, number>>
  readonly notes: string
  /** Photos of the bill: files of this phone, and addresses of those that the server has. */
  readonly photoPaths: readonly string[]
  readonly imageUrls: readonly string[]
}

/** A sale on its way, as it goes to the server. */
export type SentSale = KeptEntry<JsonObject, readonly string[]>

/** An unfinished entry of one shop's day. */
export interface DailySalesDraft extends TypedSale {
  /** Of its entry. The server’s copy has none. */
  readonly id?: string | undefined
  readonly userId: string
  readonly shopId: string
  readonly day: IsoDay
  readonly paid: SalePayment
  readonly savedAt: Date
  /** It has left, and may have arrived. */
  readonly sent?: SentSale | undefined
  /** Ids of the sheets that are the same, as somebody has said: it isn't sent, and comes back only when he wants it to. */
  readonly there?: readonly string[] | undefined
  /** It was sent or thrown away. It stays until the server has forgotten it too. */
  readonly isGone?: boolean
  /** The server has had it, too. */
  readonly wasOnServer?: boolean
}

export const emptyDraft = (about: Pick<DailySalesDraft, 'userId' | 'shopId' | 'day' | 'savedAt'>): DailySalesDraft => ({
  ...about,
  quantities: {},
  items: [],
  paid: NOTHING_PAID,
  expenseAmount: 0,
  expenses: {},
  notes: '',
  photoPaths: [],
  imageUrls: [],
})

/** Nothing that a user would miss. Payments without a product are left over from another sale, as is five times too much. */
export function isWorthRestoring(draft: DailySalesDraft): boolean {
  const { quantities, items, paid, notes, expenseAmount, photoPaths, imageUrls, sent } = draft
  if (sent || photoPaths.length + imageUrls.length > 0) return true
  const [total, payments] = [totalOfItems(items), paidOf(paid)]
  const hasProducts = items.length > 0 || Object.keys(quantities).length > 0
  if (payments > 0 && (!hasProducts || (total > 0 && payments > 5 * total))) return false
  return hasProducts || expenseAmount > 0 || notes.trim() !== ''
}

export const typedDraftKey = ({ userId, shopId, day }: Pick<DailySalesDraft, 'userId' | 'shopId' | 'day'>) =>
  `${userId}:draft_${shopId}_${day}`

/** What stands in the form, as it is written to the disk. */
export const storedFields = (typed: Omit<TypedSale, 'items'>): JsonObject => ({
  productQuantities: typed.quantities,
  productPrices: typed.prices,
  ...(typed.said && { said: { ...typed.said } }),
  expenseAmount: typed.expenseAmount,
  expenses: typed.expenses,
  notes: typed.notes,
  photoPaths: typed.photoPaths,
  imageUrls: typed.imageUrls,
})

export const storedTypedDraft = (draft: DailySalesDraft): JsonObject => ({
  ...storedFields(draft),
  id: draft.id,
  productItems: draft.items,
  cashAmount: draft.paid.cash,
  cardAmount: draft.paid.card,
  upiAmount: draft.paid.upi,
  creditAmount: draft.paid.credit,
  recordDate: localMidnight(draft.day),
  shopId: draft.shopId,
  savedAt: localTime(draft.savedAt),
  version: 3,
  userId: draft.userId,
  ...(draft.sent && { entry: draft.sent }),
  ...(draft.there && { there: draft.there }),
  ...(draft.isGone && { isGone: true }),
  ...(draft.wasOnServer && { wasOnServer: true }),
})

export const readStoredForm = (json: JsonFields, now: Date): DailySalesDraft => {
  const day = dayOf(json.anyText('recordDate') ?? '') ?? phoneToday(now)
  const savedAt = json.anyDateTime('savedAt') ?? now
  const sent =
    json.object('entry', (entry) => readKeptEntry<JsonObject, readonly string[]>(entry)) ??
    olderSent(json, day, savedAt)
  return {
    ...readFields(json),
    id: sent?.id ?? json.text('id'),
    userId: json.anyText('userId') ?? '',
    shopId: json.required('text', 'shopId'),
    day,
    paid: {
      cash: json.anyNumber('cashAmount') ?? 0,
      card: json.anyNumber('cardAmount') ?? 0,
      upi: json.anyNumber('upiAmount') ?? 0,
      credit: json.anyNumber('creditAmount') ?? 0,
    },
    savedAt,
    sent,
    there: json.value('there') === undefined ? undefined : json.texts('there'),
    isGone: json.isTrue('isGone'),
    wasOnServer: json.isTrue('wasOnServer'),
  }
}

/** Versions before kept the body alone, and its id only there. Can be deleted in 2028. */
function olderSent(json: JsonFields, day: IsoDay, savedAt: Date): SentSale | undefined {
  const [body, known] =
    json.object('sent', (sent) => [sent.object('body', (one) => one.json), sent.texts('known')]) ?? []
  if (!body) return undefined
  const id = keptEntryId(asText(body.client_request_id) ?? json.text('id') ?? savedAt.toISOString())
  const [typed, kept] = [json.json, { begun: savedAt, chosen: day }]
  const tries = [{ typed, day: kept, request: body, before: known, since: savedAt }]
  return { id, typed, day: kept, tries, isInDoubt: true, savedAt }
}

export function readFields(json: JsonFields): TypedSale {
  return {
    quantities: numbersIn(json.value('productQuantities')),
    items: json.list('productItems', (item) => {
      const text = (key: string) => item.anyText(key) ?? ''
      const number = (key: string) => item.anyNumber(key) ?? 0
      return {
        productId: text('productId'),
        productName: text('productName'),
        brandName: text('brandName'),
        categoryName: text('categoryName'),
        size: text('size'),
        quantity: item.anyWhole('quantity') ?? 0,
        unitPrice: number('unitPrice'),
        mrp: number('mrp'),
        totalAmount: number('totalAmount'),
      }
    }),
    prices: numbersIn(json.value('productPrices')),
    said: json.object('said', (by) => ({
      cash: by.anyNumber('cash') ?? 0,
      card: by.anyNumber('card') ?? 0,
      upi: by.anyNumber('upi') ?? 0,
      credit: by.anyNumber('credit') ?? 0,
    })),
    expenseAmount: json.anyNumber('expenseAmount') ?? 0,
    expenses: numbersIn(json.value('expenses')),
    notes: json.anyText('notes') ?? '',
    photoPaths: json.texts('photoPaths'),
    imageUrls: json.texts('imageUrls'),
  }
}

const numbersIn = (json: unknown): Readonly<Record<string, number>> =>
  Object.fromEntries(
    Object.entries(isJsonObject(json) ? json : {}).filter((entry): entry is [string, number] =>
      Number.isFinite(entry[1]),
    ),
  )

/** As the server keeps it for the person's other phones. */
export function serverForm(draft: DailySalesDraft): JsonObject {
  const { items } = draft
  const total = totalOfItems(items)
  const paid = draft.said && isSaid(draft.said) ? paidAfterCorrection(total, draft.said) : draft.paid
  const shares = (amount: number) => ({
    cash_amount: total ? (amount / total) * paid.cash : 0,
    card_amount: total ? (amount / total) * paid.card : 0,
    upi_amount: total ? (amount / total) * paid.upi : 0,
    credit_amount: total ? (amount / total) * paid.credit : 0,
  })
  const nameless = { productName: '', brandName: '', categoryName: '', size: '', unitPrice: 0, mrp: 0, totalAmount: 0 }
  const typed = Object.entries(draft.quantities).map(([productId, quantity]) => ({ ...nameless, productId, quantity }))
  return {
    shop_id: draft.shopId,
    record_date: localMidnight(draft.day),
    draft_data: {
      total_sales_amount: total,
      total_cash_amount: paid.cash,
      total_card_amount: paid.card,
      total_upi_amount: paid.upi,
      total_credit_amount: paid.credit,
      total_expense_amount: draft.expenseAmount,
      notes: draft.notes,
      items: (items.length ? items : typed).map((item) => ({
        product_id: item.productId,
        product_name: item.productName,
        brand_name: item.brandName,
        category_name: item.categoryName,
        subcategory_name: '',
        size: item.size,
        quantity: item.quantity,
        unit_price: item.unitPrice,
        mrp: item.mrp,
        total_amount: item.totalAmount,
        ...shares(item.totalAmount),
      })),
      expenses: Object.entries(draft.expenses).map(([header_id, amount]) => ({ header_id, amount })),
      current_step: 0,
      search_query: '',
      last_saved_at: draft.savedAt.toISOString().replace(/\.\d+/, ''),
      version: 3,
    },
  }
}

/** Else all of it counts as cash. */
const isSaid = ({ card, upi, credit }: SalePayment) => card + upi + credit > 0

/** undefined when it doesn't say when it was saved: an old one would replace what is on the phone. */
export function readServerForm(
  answer: JsonFields,
  about: Pick<DailySalesDraft, 'userId' | 'shopId' | 'day'>,
): DailySalesDraft | undefined {
  const draft = answer.object('draft', (one) => one) ?? answer
  const data = draft.object('draft_data', (one) => one) ?? draft
  const savedAt = data.anyDateTime('last_saved_at')
  if (!savedAt) return undefined
  const amount = (of: string) => data.anyNumber(`total_${of}_amount`) ?? 0
  const items = data.list('items', (item) => {
    const unitPrice = item.anyNumber('unit_price') ?? 0
    return {
      productId: item.anyText('product_id') ?? '',
      productName: item.anyText('product_name') ?? '',
      brandName: item.anyText('brand_name') ?? '',
      categoryName: item.anyText('category_name') ?? '',
      size: item.anyText('size') ?? '',
      quantity: item.anyWhole('quantity') ?? 0,
      unitPrice,
      mrp: item.anyNumber('mrp') ?? unitPrice,
      totalAmount: item.anyNumber('total_amount') ?? 0,
    }
  })
  const expenses = data.list(
    'expenses',
    (one) => [one.anyText('header_id') ?? '', one.anyNumber('amount') ?? 0] as const,
  )
  const paid = { cash: amount('cash'), card: amount('card'), upi: amount('upi'), credit: amount('credit') }
  return {
    ...emptyDraft({ ...about, savedAt }),
    quantities: Object.fromEntries(items.map(({ productId, quantity }) => [productId, quantity])),
    items: items.filter(({ quantity }) => quantity > 0),
    paid,
    said: isSaid(paid) ? paid : undefined,
    expenseAmount: amount('expense'),
    expenses: Object.fromEntries(expenses),
    notes: data.anyText('notes') ?? '',
  }
}

/** What is told of a draft that came back. */
export function restoredWords(app: App, draft: DailySalesDraft): string {
  const t = app.get(Bhasha).of(olderSaleTexts)
  const [count, age] = [draft.items.length, draftAge(app, draft, app.get(ServerClock).now())]
  const total = formatWholeRupees(totalOfItems(draft.items))
  return count > 1 ? t.productsRestored(count, total, age) : t.draftRestored(age)
}

/** "5 mins ago" */
export function draftAge(app: App, { savedAt }: Pick<DailySalesDraft, 'savedAt'>, now: Date): string {
  const t = app.get(Bhasha).of(olderSaleTexts)
  const minutes = Math.floor((now.getTime() - savedAt.getTime()) / 60_000)
  if (minutes < 1) return t.justNow
  if (minutes < 60) return t.minutesAgo(minutes)
  return minutes < 1440 ? t.hoursAgo(Math.floor(minutes / 60)) : t.daysAgo(Math.floor(minutes / 1440))
}
