/*
 * Opens the money pages on phones that still hold what an older app kept there, and checks that
 * nothing typed is lost and nothing sent is booked twice. The records come from the raw text file,
 * and the table at the end gives `olderPhones` a kind for each name. A kind’s `open` brings a page
 * to the point where it has read what was kept, and `shows` is the part of the result that
 * matters. `send` then works on what `open` returned, and `booked` counts in the backend’s world.
 */
import { expect, vi } from 'vitest'
import { CashCounts } from '#backend/cash/CashCounts.ts'
import { CashDeposits } from '#backend/cash/CashDeposits.ts'
import { CashRequests } from '#backend/cash/CashRequests.ts'
import { Chats } from '#backend/chat/Chats.ts'
import { Declarations } from '#backend/chat/Declarations.ts'
import { NightForms } from '#backend/corrections/NightForms.ts'
import { Expenses } from '#backend/expenses/Expenses.ts'
import { People } from '#backend/people/People.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import { newTipEntry, typedTip } from '#classic/features/money/tips/newTipEntry.ts'
import { FeeState } from '#classic/features/reports/excise/licences/FeeState.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { settle } from '#core/testApp.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { salesGroup } from '#data/chat/chat/testShop.ts'
import { dayReplyBindingFor } from '#data/desk/corrections/bindings.ts'
import { SourceCashExpenseClient } from '#data/desk/corrections/cashExpense/SourceCashExpenseClient.ts'
import { CorrectionDaySourceClient } from '#data/desk/corrections/daySource/CorrectionDaySourceClient.ts'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import { cashCountScope } from '#data/money/cash/count/CashCountScope.ts'
import { ExpenseHeaderProvider } from '#data/money/expenses/headings/ExpenseHeaderProvider.ts'
import { TipsState } from '#data/money/tips/TipsState.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { NightReviewState } from '#features/desk/day-close/night/NightReviewState.ts'
import { BankEntryState } from '#features/money/banks/BankEntryState.ts'
import { RequestFormState } from '#features/money/cash/RequestFormState.ts'
import { CashCountState } from '#features/money/cash-count/CashCountState.ts'
import { DayReportState } from '#features/money/day-accounts/DayReportState.ts'
import { JamaFormState } from '#features/money/deposits/JamaFormState.ts'
import { KharchState } from '#features/money/expenses/KharchState.ts'
import { BhugtaanState } from '#features/money/suppliers/BhugtaanState.ts'
import { typedForm } from '#kit/forms/useTyped.ts'
import records from './money.jsonl?raw'
import { kind, LOST, type OlderPhone, olderPhones, timesIn } from './testOlderPhone.ts'

const openDeposit = async ({ app, shopId }: OlderPhone) => {
  const form = new JamaFormState(app, { shopId })
  await form.load()
  return form
}
const DEPOSIT = { total: 1000, slipNumber: '4711', remark: 'Evening', problem: '' }

/**
 * Takes the day first and gives back a function of the phone, which is the shape that `open`
 * needs. That lets the 14th and the 15th share it.
 */
const openReport = (day: IsoDay) => async (phone: OlderPhone) => {
  const { app, shopId } = phone
  const form = new DayReportState(app, { shopId, shopName: '', role: 'salesman', day, existing: 'none' })
  form.start()
  await settle()
  return form
}
/**
 * The amounts are in paise: the 150_000 here is the `cash_received_paise` that is looked for once
 * the report is sent, which is ₹1,500. Of `digital` only the number of its entries is compared.
 */
const REPORT = {
  draft: {
    fields: {
      cashReceived: 150_000,
      digital: { size: 1 },
      expenses: [{ purpose: 'Ice', amount: 8000, method: 'cash' }],
    },
  },
}

/**
 * NIGHT stands below this function, which works because it is read only when a kind is opened. The
 * count of booked nights goes by the same constant.
 */
const openNight = async ({ app, world }: OlderPhone) => {
  const { id: groupId, form } = world.get(Chats).groups.find(({ form }) => form.profile === 'sales')!
  const scope = { groupId, shopId: form.shopId!, userId: app.session.getUserId()!, businessDay: NIGHT } as const
  const isTrue = () => true
  const state = new NightReviewState(app, { scope, stillCurrent: isTrue, isEnabled: isTrue, onRecorded: () => {} })
  state.start()
  await vi.waitUntil(() => !state.busy)
  return state
}
const NIGHT = '2026-01-14'

const openCount = async ({ app }: OlderPhone) => {
  const state = new CashCountState(app, cashCountScope(app.session, await salesGroup(app))!)
  state.start()
  await vi.waitUntil(() => !state.isLoading)
  return state
}

/**
 * The licences must be loaded before the first is taken. Both the form’s entry and the last fee
 * are returned, since one kind looks at what was lost and the other at what was paid.
 */
const openLicence = async ({ app }: OlderPhone) => {
  const excise = app.get(ExciseProvider)
  await excise.licenses.load()
  const [license] = excise.licenses.value!
  const form = new FeeState(app, license!)
  await form.entry.ready
  return { entry: form.entry, paid: await excise.lastFee(license!.id) }
}

/** The desk asks about the same night again, and has the same answer. */
const openNightExpenses = async ({ app, world, order, sent }: OlderPhone) => {
  const chats = world.get(Chats)
  const group = chats.groups.find(({ form }) => form.profile === 'sales')!
  const { id: userId, phone: sender_name } = world.get(People).known('9000000003')
  const read = (message: object) => readChatMessage(new JsonFields(message as JsonObject))
  await order('notice', { group_id: group.id, key: 'correction.day_source_reply_requested' })
  const question = group.messages.at(-1)!
  const answer = { kind: 'text', body: '300', sender_id: userId, sender_name, reply_to_id: question.id } as const
  // The new reply is given the id of the earlier one, taken as the sixth piece between the slashes
  // of the call that was sent: 'a/b/c/d/e/f' would give 'f'. This has to happen before the binding
  // is made from the reply, or the binding would carry a new id and the kept attempt would not
  // belong to it.
  const reply = Object.assign(chats.post(group, answer), { id: sent!.call.split('/')[5] })
  const binding = dayReplyBindingFor(read(reply), read(question), userId)!
  const isTrue = () => true
  const opening = { userId, groupId: group.id, shopId: group.form.shopId!, stillCurrent: isTrue }
  const source = await CorrectionDaySourceClient.open(app, { ...opening, isEnabled: isTrue })
  const view = await source.confirmReply(binding, await source.loadForReply(binding))
  return SourceCashExpenseClient.create(app, { ...opening, binding, view })
}

// Where something was only typed, a kind has neither `send` nor `booked`. Typed and sent pages of
// the same sort share their `open` and differ in what they show, mostly in whether saving is
// locked.
olderPhones(records, {
  expense: kind({
    // What was kept is in the form only after `ready`, so a form returned earlier could still look
    // empty.
    open: async ({ app, shopId }) => {
      const form = new KharchState(app, shopId)
      await form.entry.ready
      return form
    },
    shows: { amount: '250', note: 'Godown', headKey: 'rent', entry: { saving: { locked: true } } },
    tells: { entry: LOST },
    send: (form) => form.save(),
    booked: (world) => world.get(Expenses).all.filter(({ amount }) => amount === 250).length,
  }),
  'cash request': kind({
    open: async ({ app, shopId }) => {
      const form = new RequestFormState(app, { shopId })
      await form.entry.ready
      return form
    },
    shows: { amount: '777', reason: 'Change', entry: { saving: { locked: true } } },
    tells: { entry: LOST },
    send: (form) => form.send(),
    booked: (world) => world.get(CashRequests).all.filter(({ amount }) => amount === 777).length,
  }),
  'bank entry': kind({
    open: async ({ app }) => {
      const { list } = app.get(BankAccounts)
      await list.load()
      const form = new BankEntryState(app, { account: list.value![1]!, transactionType: 'deposit' })
      await form.entry.ready
      return form
    },
    shows: {
      ...{ amount: '250', description: 'Loan' },
      entry: { day: { day: '2026-01-12' }, saving: { locked: true } },
    },
    tells: { entry: LOST },
    // The booking is counted by its text. The quotes belong to what is searched, so a longer
    // description that merely contains the word Loan is not counted.
    send: (form) => form.save(),
    booked: timesIn('"Loan"'),
  }),
  tip: kind({
    open: async ({ app, shopId }) => {
      const tips = new TipsState(app, shopId)
      // `get` gives the typed values of the moment, so it is called after `ready`. Called before,
      // it would miss what the entry brings back through `ofEntry`.
      const { get, ofEntry } = typedForm(typedTip(tips))
      const entry = newTipEntry(app, tips, ofEntry)
      await entry.ready
      return { entry, typed: get() }
    },
    shows: { typed: { amount: '70', addToPool: true }, entry: { saving: { locked: true } } },
    tells: { entry: LOST },
    // The comma belongs to the text that is counted: it ends the number, so a tip of 700 would not
    // pass for one of 70.
    send: ({ entry }) => entry.save(),
    booked: timesIn('"amount":70,'),
  }),
  'payment to a supplier': kind({
    open: async ({ app, world }) => {
      // start() isn’t waited for, so the wait is for `isBusy` to end. A payment that had arrived
      // leaves an empty, open form with an error, while one whose fate is unknown stays filled in
      // and fixed.
      const form = new BhugtaanState(app, world.get(Suppliers).all[0]!.id)
      form.start()
      await vi.waitUntil(() => !form.isBusy)
      return form
    },
    shows: { typed: { amount: '77', reference: '5', note: 'For the rum' }, isFixed: true },
    showsWhenArrived: { typed: { amount: '' }, isFixed: false, error: 'This payment was already recorded.' },
    tells: { notice: expect.stringContaining('cannot be read'), isLocked: true },
    send: (form) => form.likho(),
    booked: (world) => world.get(Suppliers).entries.filter(({ amount }) => amount === 77).length,
  }),
  'deposit typed': kind({ open: openDeposit, shows: { ...DEPOSIT, saving: { locked: false } } }),
  'deposit sent': kind({
    open: openDeposit,
    shows: { ...DEPOSIT, saving: { locked: true } },
    send: (form) => form.send(),
    // Counts all deposits in the world and not just the one of 1000, so a second one of whatever
    // amount would show.
    booked: (world) => world.get(CashDeposits).all.length,
  }),
  'day report typed': kind({ open: openReport('2026-01-14'), shows: REPORT }),
  'day report sent': kind({
    open: openReport('2026-01-14'),
    shows: REPORT,
    send: (form) => form.submit(form.check()!),
    booked: (world) => world.get(Declarations).all.filter(({ body }) => body.cash_received_paise === 150_000).length,
  }),
  'night typed': kind({
    open: openNight,
    shows: { status: 'ready', sent: undefined, expenses: { entries: [{ label: 'Chai', amount: '60' }] } },
  }),
  'night sent': kind({
    open: openNight,
    shows: { status: 'ready', sent: 'repeat', expenses: { entries: [{ label: 'Chai', amount: '60' }] } },
    showsWhenArrived: { status: 'existing', sent: undefined },
    tells: { status: 'held' },
    // With a receipt at hand nothing is submitted again. Otherwise check() supplies what submit()
    // takes. The count below puts the texts of this night into a set, so two equal forms make 1
    // and a changed one makes 2.
    send: async (state) => state.receipt ?? state.submit(state.check()!),
    // The same form once more is another version of the same night.
    booked: (world) => new Set(world.get(NightForms).all.flatMap(({ day, text }) => (day === NIGHT ? text : []))).size,
  }),
  'notes counted': kind({ open: openCount, shows: { draft: { totalRupees: 1500 } }, isSoon: true }),
  'notes sent': kind({
    open: openCount,
    shows: { draft: { totalRupees: 1500 } },
    send: async (state) => {
      await state.review()
      await state.submit()
    },
    booked: (world) => world.get(CashCounts).receipts.length,
    isSoon: true,
  }),
  'notes recorded': kind({ open: openReport('2026-01-15'), shows: { fields: { countLink: { rupees: 1500 } } } }),
  // It has kept no more than that there was one.
  'licence fee': kind({ open: openLicence, shows: { entry: LOST } }),
  'licence fee paid': kind({
    open: openLicence,
    shows: { entry: { saving: { hasLostEarlier: false } }, paid: { day: '2026-01-15', amount: 50_000 } },
  }),
  'expenses of a night taken from the cash': kind({
    open: async (phone) => {
      const client = await openNightExpenses(phone)
      const attempt = (await client.readSavedAttempt())!
      // Counted after the question and reply are set up, so that the difference is the work of
      // consume() alone. It has to be 1: the attempt whose end was unknown books the expense once.
      const before = phone.world.get(Expenses).all.length
      await client.consume(attempt.category)
      return { ...attempt, booked: phone.world.get(Expenses).all.length - before }
    },
    shows: { end: 'unknown', category: { name: 'Rent' }, booked: 1 },
    isSoon: true,
  }),
  'headings of expenses': kind({
    // No load is waited for here: the kept heading has to be there as soon as the provider is, as
    // the last in its list.
    open: async ({ app }) => app.get(ExpenseHeaderProvider).headers.at(-1)!,
    shows: { name: 'Generator', isActive: true },
  }),
})
