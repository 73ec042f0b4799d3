/*
 * Opens the sale pages on phones that still hold what an older app kept, from a sheet half typed
 * to a day half closed, and checks that each goes on from where it stood. The small helpers at the
 * top open the pages that several kinds share. A typed sale and a sent one open alike and differ
 * in whether they are locked. After sending, `sheets` counts the sales in the backend’s world,
 * which shows whether a repeat was booked anew.
 */
import { vi } from 'vitest'
import { Chats } from '#backend/chat/Chats.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import type { World } from '#backend/World.ts'
import { AiEntryState } from '#classic/features/sales/ai-sales-entry/AiEntryState.ts'
import { ReceiptState } from '#classic/features/sales/quick-sale/ReceiptState.ts'
import { makeSummary } from '#classic/features/sales/sales-summary/makeSummary.ts'
import { SalesSummaryState } from '#classic/features/sales/sales-summary/SalesSummaryState.ts'
import { ResultState } from '#classic/features/sales/smart-sale/result/ResultState.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import { SaleDateConfirmationClient } from '#data/desk/corrections/saleDate/SaleDateConfirmationClient.ts'
import { SaleFinanceClient } from '#data/desk/day-close/SaleFinanceClient.ts'
import type { SaleDateReplyBinding } from '#data/desk/questions/saleDateBinding.ts'
import { DailySalesProvider } from '#data/sales/sale-entry/DailySalesProvider.ts'
import { SaleWorks } from '#data/sales/smart-sale/SaleWorks.ts'
import { readSmartSaleResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { CloseState } from '#features/desk/day-close/close/CloseState.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import records from './sales.jsonl?raw'
import { kind, LOST, type OlderPhone, olderPhones } from './testOlderPhone.ts'

const day = '2026-01-14' as BookingDay
const yes = async () => true
/**
 * Counts the sales of all shops and days, so an extra sheet shows wherever it was booked.
 */
const sheets = (world: World) => world.get(DailySales).all.length

/**
 * The draft is returned beside its provider because `shows` looks at both: the items in the one,
 * the lock in the other.
 */
const openSale = async ({ app, shopId }: OlderPhone) => {
  const entry = new DailySalesProvider(app, { shopId, day })
  return { entry, draft: await entry.restoreDraft() }
}

/**
 * The work is found by shop, day and category together, and has to hold a reading already, since
 * the page is built from its result.
 */
const openReadSale = async ({ app, world }: OlderPhone) => {
  const work = await app.get(SaleWorks).open({ shop: world.get(Shops).all[0]!, day, category: 'non_beer' })
  const state = new ResultState(app, work, work.result!)
  state.start()
  return state
}

const deskOf = ({ app, world }: OlderPhone) => {
  const { id: groupId, form } = world.get(Chats).groups.find(({ form }) => form.profile === 'sales')!
  return { groupId, shopId: form.shopId!, userId: app.session.getUserId()!, stillCurrent: () => true }
}

olderPhones(records, {
  'sale typed': kind({
    open: openSale,
    shows: { draft: { items: [{ quantity: 3 }, { quantity: 2 }] }, entry: { saving: { locked: false } } },
  }),
  'sale sent': kind({
    open: openSale,
    shows: { draft: { items: [{ quantity: 3 }, { quantity: 2 }] }, entry: { saving: { locked: true } } },
    send: ({ entry }) => entry.submit(),
    booked: sheets,
  }),
  'read sale typed': kind({
    open: openReadSale,
    shows: { payment: { notes: 'Mine', cash: 400 }, total: 400, isLocked: false },
  }),
  'read sale sent': kind({
    open: openReadSale,
    shows: { payment: { notes: 'Mine', cash: 400 }, total: 400, isLocked: true },
    send: (state) => state.submit({ warn: async () => {}, confirm: yes }),
    booked: sheets,
  }),
  'read register sent': kind({
    open: async ({ app, shopId }) => {
      // This reading has no items at all. The two rows of 3 that the page shows can therefore only
      // come from what the phone kept.
      const result = readSmartSaleResult(new JsonFields({ status: 'success', extracted_items: [] }))
      const sale = { shopId, shopName: '', day, category: 'non_beer', size: '750ML' } as const
      const summary = await makeSummary(app, { of: 'reading', ...sale, jobId: 'job 1', result })
      // makeSummary() may answer 'booked' in place of a summary. That would mean the kept sale was
      // taken for done, so the test stops here.
      if (summary === 'booked') throw new Error('Nobody has told that it is booked')
      const state = new SalesSummaryState(app, summary)
      await state.entry!.ready
      return state
    },
    shows: { items: [{ quantity: 3 }, { quantity: 3 }], remark: 'Late', isUnknown: true },
    tells: { entry: LOST, isLocked: false },
    send: (state) => state.submit(yes),
    booked: sheets,
  }),
  'register being read': kind({
    open: async ({ app }) => {
      // Asked for the 14th, it still has to show the reading of the 4th that the phone kept. The
      // page returned is not this one but the one on top of the stack, and waitUntil() hands it
      // over as soon as there is one.
      new AiEntryState(app, { category: 'Whisky', size: '750ML', date: day }, () => {}).start()
      // Its rows open by themselves.
      return vi.waitUntil(() => pageStack.top)
    },
    shows: {
      input: { source: { day: '2026-01-04', size: '750ML', result: { extractedItems: { length: 3 } } } },
    },
  }),
  'receipt sent': kind({
    open: async ({ app, shopId }) => {
      const receipt = new ReceiptState(app, shopId)
      await receipt.entry.ready
      return receipt
    },
    shows: {
      items: [{ parsedQuantity: 1 }, { parsedQuantity: 2 }, { parsedQuantity: 3 }],
      entry: { saving: { locked: true } },
    },
    send: (receipt) => receipt.createSale(),
    booked: sheets,
    hasNoId: true,
  }),
  'date of a sale confirmed': kind({
    open: async ({ app, about }) => {
      // The binding comes with the record itself. The cast checks nothing, so a record without the
      // right fields fails only later, in the client.
      const binding = about as unknown as SaleDateReplyBinding
      return (await SaleDateConfirmationClient.open(app, binding, () => true)).load()
    },
    shows: { stage: 'confirm_pending', preview: { original_ocr_date: '2026-01-02' } },
  }),
  'day being closed': kind({
    open: async (phone) => {
      // The page gets no messages, no days and no earlier question. The day is typed in, and
      // lookUp() then has to find the step that was reached.
      const nothing = () => []
      const state = new CloseState(phone.app, {
        ...{ ...deskOf(phone), mayClose: true, messages: nothing, days: nothing },
        ...{ older: () => undefined, findQuestion: async () => undefined },
      })
      state.typeDay(day)
      await state.lookUp()
      return state
    },
    shows: { step: 'execute' },
  }),
  'payment of a closed sale': kind({
    open: async (phone) => {
      // The manifest’s id is known only from the box, as the last piece of its first key: 'a/b/m1'
      // would give 'm1'. It is read before the client is opened, which needs it. The total below
      // is in hundredths, so 3_937_000 is 39,370.
      const [key = ''] = await phone.platform.boxes.open(PENDING_WRITES_BOX).keys()
      const manifestId = key.split('/').at(-1)!
      return (await SaleFinanceClient.open(phone.app, { ...deskOf(phone), businessDay: day, manifestId })).load()
    },
    shows: { stage: 'settle_pending', enrollment: { total_cents: 3_937_000 } },
  }),
})
