/*
 * Lets a manager enter money at random while his phone meets trouble, and checks that what he was
 * told agrees with the books. The steps at the end are drawn by fast-check and run as methods of
 * Keeper. Those that fill in a form go through #enter(), which notes each entry as saved, refused
 * or in doubt; forms in doubt stay open in #left, where tapAgain() and clearUp() pick them up.
 * close() matches the entries with the backend's records row by row, and then the cash in his
 * pocket.
 */
import fc from 'fast-check'
import { expect } from 'vitest'
import { BankAccounts as Banks } from '#backend/banks/BankAccounts.ts'
import { CashBook } from '#backend/cash/CashBook.ts'
import { CashDeposits } from '#backend/cash/CashDeposits.ts'
import { type CashHandover, CashHandovers } from '#backend/cash/CashHandovers.ts'
import { CashRequests } from '#backend/cash/CashRequests.ts'
import { Expenses } from '#backend/expenses/Expenses.ts'
import { png } from '#backend/media/png.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import type { App } from '#core/App.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import type { EntryInDoubt } from '#core/pending/EntryInDoubt.ts'
import { Handset, type Trouble, tries, troubles } from '#core/randomDays/Handset.ts'
import { walk } from '#core/randomDays/walk.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import { testHand } from '#kit/stack/testHand.ts'
import { CashLists } from '#unopened/money/cash/CashLists.ts'
import { KhateState } from './accounts/KhateState.ts'
import { BankEntryState } from './banks/BankEntryState.ts'
import { HandoverState } from './cash/HandoverState.ts'
import { RequestFormState } from './cash/RequestFormState.ts'
import { JamaFormState } from './deposits/JamaFormState.ts'
import { KharchState } from './expenses/KharchState.ts'
import { BhugtaanState } from './suppliers/BhugtaanState.ts'

const [OWNER, MANAGER, ASSISTANT] = ['9000000001', '9000000003', '9000000004'] as const
const HOUR_MS = 3_600_000
/**
 * One picture serves for every deposit; the path and the slip number tell them apart.
 */
const slip = await png({ width: 2, height: 2, data: new Uint8ClampedArray(12) })

/** Money that he has entered: what the form said, and what he was told of it. */
interface Entry {
  /**
   * Compared as text with what the form shows and with the rows that close() words from the books,
   * so all three need the same format, such as "120 Cash" after a supplier's name.
   */
  what: string
  /** Before he corrected it: one of them may have arrived. */
  earlier?: readonly string[]
  /**
   * Saved demands a row in the books, doubt allows one, and refused rules it out unless the entry
   * is also late.
   */
  end: 'saved' | 'refused' | 'doubt'
  /** One try was on its way when the next was refused: if the cash is there by the time it arrives, it is booked. */
  isLate?: boolean
}

/** A form as he uses it. */
interface Form {
  /**
   * Method and path of the request that the trouble is meant for.
   */
  readonly call: string
  /**
   * True while the form holds an entry whose end isn't known. Such a form is sent again as it
   * stands, never filled anew.
   */
  readonly isLocked: () => boolean
  /** What stands in it. */
  readonly shown: () => string
  readonly fill: () => void
  readonly send: () => Promise<unknown>
  /**
   * Asked only while the app that the form belongs to still runs; after a restart the entry counts
   * as in doubt.
   */
  readonly end: () => Entry['end']
  /** The ways out of a doubt, where there are more than to send it again. */
  readonly doubt?: EntryInDoubt
  /**
   * Takes the new amount after a correction. Deposits and payments don't have it, so clearUp()
   * passes them by.
   */
  readonly retype?: (rupees: number) => void
  /** Whether it says that the payment which the phone has kept was recorded: one of another window, perhaps. */
  readonly hasSettled?: () => boolean
}

/**
 * These are the keys both of what he entered and of what close() finds booked.
 */
type Kind = 'asked' | 'spent' | 'deposited' | 'paid' | 'banked'

/** A manager with a shop's cash in his pocket: he asks for it, hands it over, spends it, and takes it to the bank. */
class Keeper {
  readonly phone: Handset
  readonly shop: { readonly id: string; readonly name: string }
  /**
   * Kept in the order of entering, on which #isSavedAnew() relies.
   */
  readonly entries: Record<Kind, Entry[]> = { asked: [], spent: [], deposited: [], paid: [], banked: [] }
  /** What he was told of requests that others have sent him. */
  readonly answers = new Map<string, 'approved' | 'rejected'>()
  /**
   * The very objects that the backend holds, so a change of status there shows here too.
   */
  readonly handovers: CashHandover[] = []
  /** What was in the books before he came. */
  readonly #known: ReadonlySet<string>
  readonly #start: number
  /** Forms whose end he doesn't know, and left open: he goes on in another window. */
  #left: { readonly form: Form; readonly entry: Entry; readonly place: string }[] = []
  #window: App | undefined
  #slips = 0

  constructor(phone: Handset) {
    this.phone = phone
    this.shop = phone.world.get(Shops).all[0]!
    // Records and cash that are there before the first step must not be taken for his, so both are
    // noted now.
    this.#known = new Set(this.#records.map(({ id }) => id))
    this.#start = this.#balance
    // A restart closes the other windows and the forms in them. The entries stay, so close() still
    // reckons with those in doubt.
    phone.onRestart = () => {
      this.#window = undefined
      this.#left = []
    }
  }

  async spend(rupees: number, note: string, mode: 'cash' | 'upi', isOverMidnight: boolean, tries: readonly Trouble[]) {
    const { phone, shop } = this
    const form = new KharchState(this.#app, shop.id)
    // Taken before the form is filled: if he sends it only after midnight, it still has to carry
    // the day of this evening.
    const day = this.#evening
    const shown = () => `${form.entry.day.day}: ${form.amount} ${form.mode} ${form.note}`
    // Once the entry is ready, the form may hold one from an earlier time, and #enter() needs to
    // know that before it fills anything in.
    await phone.until(Promise.all([form.categories.load(), form.entry.ready]))
    answerWritten(this.#app, false)
    const leave = form.entry.keepOnLeaving()
    const isOpen = await this.#enter('spent', `${day}: ${rupees} ${mode} ${note}`, isOverMidnight, tries, {
      call: 'POST /api/finance/expenses',
      isLocked: () => form.saving.locked,
      shown,
      fill: () => form.change({ amount: `${rupees}`, note, mode, headKey: 'tea_snacks' }),
      doubt: form.entry,
      retype: (rupees) => form.change({ amount: `${rupees}` }),
      send: () => form.save(),
      end: () => endOf(form.saving.state),
    })
    // A form in doubt is not left, because tapAgain() and clearUp() go on using it.
    if (!isOpen) leave()
  }

  async ask(whom: string, rupees: number, tries: readonly Trouble[]) {
    const { phone, shop } = this
    const form = new RequestFormState(this.#app, { shopId: shop.id, shopName: shop.name })
    await phone.until(Promise.all([form.people.load(), form.entry.ready]))
    const personId = phone.world.get(People).known(whom).id
    const leave = form.entry.keepOnLeaving()
    const isOpen = await this.#enter('asked', `${rupees} from ${personId}`, false, tries, {
      call: 'POST /api/finance/cash/request',
      isLocked: () => form.saving.locked,
      shown: () => `${form.amount} from ${form.personId}`,
      fill: () => form.change({ personId, amount: `${rupees}`, reason: 'Change' }),
      doubt: form.entry,
      retype: (rupees) => form.change({ amount: `${rupees}` }),
      send: () => form.send(),
      end: () => endOf(form.saving.state),
    })
    if (!isOpen) leave()
  }

  async deposit(notes: number, isOverMidnight: boolean, tries: readonly Trouble[]) {
    const { phone, shop } = this
    const form = new JamaFormState(this.#app, { shopId: shop.id, shopName: shop.name })
    const day = this.#evening
    const leave = form.entry.keepOnLeaving()
    await phone.until(form.load())
    answerWritten(this.#app, false)
    this.#slips += 1
    const path = `picked/slip-${this.#slips}.png`
    const photo = new Blob([slip], { type: 'image/png' })
    await phone.until(this.#app.platform.files.write(path, photo))
    const slipNumber = `S${this.#slips}`
    // Only notes of 500 are counted, so three of them give 1500. The slip number makes each
    // deposit one of a kind, which lets close() tell equal amounts apart.
    const isOpen = await this.#enter('deposited', `${day}: ${notes * 500} ${slipNumber}`, isOverMidnight, tries, {
      call: 'POST /api/finance/cash/submit',
      isLocked: () => form.saving.locked,
      shown: () => `${form.day}: ${form.total} ${form.slipNumber}`,
      fill: () => {
        form.countAll(new Map([[500, notes]]))
        form.change({ slipNumber, photo: { path, photo }, day })
      },
      send: () => form.send(),
      end: () => endOf(form.saving.state),
    })
    if (!isOpen) leave()
    await phone.pass(1000)
  }

  async pay(which: number, rupees: number, method: 'Cash' | 'UPI', tries: readonly Trouble[]) {
    const { phone } = this
    const { id, name } = phone.world.get(Suppliers).all[which]!
    const form = new BhugtaanState(this.#app, id)
    answerWritten(this.#app, false)
    const leave = form.payment.keepOnLeaving()
    form.start()
    // start() isn't awaited; time has to pass on the test clock for the form to get ready.
    while (form.isBusy) await phone.pass(1000)
    // Recognized by the words on the form. It means that a payment kept by the phone has turned
    // out to be booked, so the entry in doubt becomes a saved one.
    const hasSettled = () => form.error === 'This payment was already recorded.'
    if (hasSettled()) this.#settle(name)
    // This form has no state that names the outcome, so the last send leaves it here for end() to
    // read.
    let end: Entry['end'] = 'doubt'
    const isOpen = await this.#enter(
      'paid',
      `${name} ${rupees} ${method}`,
      false,
      tries,
      {
        call: 'POST /api/finance/vendors/transactions',
        isLocked: () => form.attempt !== undefined,
        // Goes through Number so that the typed text and the drawn amount are written the same
        // way.
        shown: () => `${name} ${Number(form.typed.amount)} ${form.typed.method}`,
        fill: () => form.change({ amount: `${rupees}`, method }),
        send: async () => {
          const told = await form.likho()
          // Nothing told but an attempt still held means that the payment may have arrived; with
          // no attempt left it was refused.
          end = told ? 'saved' : form.attempt ? 'doubt' : 'refused'
        },
        end: () => end,
        hasSettled,
      },
      name,
    )
    if (!isOpen) leave()
  }

  /** What the bank's own book says of the main account. */
  async bank(transactionType: string, rupees: number, isOverMidnight: boolean, tries: readonly Trouble[]) {
    const { phone } = this
    // Only its time tells it from an equal one, once a restart has taken the form's list away: nobody enters two within seconds.
    await phone.pass(5000)
    const list = this.#app.get(BankAccounts).list
    await phone.until(list.load())
    const account = list.value!.find(({ isDefault }) => isDefault)!
    const form = new BankEntryState(this.#app, { account, transactionType })
    const day = this.#evening
    await phone.until(form.entry.ready)
    answerWritten(this.#app, false)
    const call = `POST /api/finance/bank-accounts/${account.id}/transactions`
    // The prefix by which #enter() looks for an older doubt: one about a withdrawal has no bearing
    // on a deposit.
    const place = transactionType
    const leave = form.entry.keepOnLeaving()
    const isOpen = await this.#enter(
      'banked',
      `${place} ${day}: ${rupees}`,
      isOverMidnight,
      tries,
      {
        call,
        isLocked: () => form.saving.locked,
        shown: () => `${place} ${form.entry.day.day}: ${form.rupees}`,
        fill: () => form.change({ amount: `${rupees}` }),
        doubt: form.entry,
        retype: (rupees) => form.change({ amount: `${rupees}` }),
        send: () => form.save(),
        end: () => endOf(form.saving.state),
      },
      place,
    )
    if (!isOpen) leave()
  }

  /** A colleague has handed him cash, and he says that he has it. */
  async take(rupees: number, tries: readonly Trouble[]) {
    const { phone, shop } = this
    const { world, app } = phone
    const [from, to] = [ASSISTANT, MANAGER].map((one) => world.get(People).known(one))
    // A colleague can't hand over more than he has, so the step does nothing then.
    if (world.get(CashBook).balance(from!, shop.id) < rupees) return
    const createdAt = phone.clock.now()
    const handover: CashHandover = {
      ...{ id: crypto.randomUUID(), from: from!, to: to!, shopId: shop.id, amount: rupees, notes: '', createdAt },
      expiresAt: new Date(createdAt.getTime() + 24 * HOUR_MS),
      status: 'pending',
    }
    world.get(CashHandovers).all.push(handover)
    // Put into both lists as one object: accepting it changes the status that close() reads when
    // it adds up the cash.
    this.handovers.push(handover)
    const accounts = new KhateState(app, shop.id)
    await phone.until(accounts.cash.load())
    const waiting = accounts.cash.value?.waiting?.find(({ id }) => id === handover.id)
    if (!waiting) expect.fail(`₹${rupees} were handed to him, and he isn't asked`)
    for (const trouble of tries) {
      const call = `POST /api/finance/cash/collections/${handover.id}`
      const end = await phone.during(trouble, call, () => accounts.accept(waiting))
      if (end === 'saved') expect(handover.status).toBe('approved')
      // After a restart these accounts belong to an app that is gone, so the remaining tries are
      // dropped.
      if (end === 'saved' || phone.app !== app) return
    }
  }

  /** A colleague's deposit waits for his yes. */
  async approve(which: number, reason: string | undefined, tries: readonly Trouble[]) {
    const { phone, shop } = this
    const { app } = phone
    const lists = app.get(CashLists)
    const waiting = lists.pendingSubmissions(shop.id)
    await phone.until(waiting.load())
    // His own deposits are not his to approve. An index beyond the list is normal for a random
    // step, and ends it.
    const one = waiting.value?.filter(({ createdById }) => createdById !== app.session.getUserId())[which]
    if (!one) return
    // One answer serves for all tries, so a repeat goes through the same object as the try whose
    // end was unclear.
    const answer = lists.answerTo(one)
    for (const trouble of tries) {
      const call = `POST /api/finance/cash/submissions/${one.id}`
      const end = await phone.during(trouble, call, () => answer.give(reason))
      // Whatever he is told, approved or rejected, must be the status in the backend at that
      // moment.
      if (end) expect(phone.world.get(CashDeposits).all.find(({ id }) => id === one.id)?.status).toBe(end)
      if (end || phone.app !== app) return
    }
  }

  /** Somebody asks him for cash. */
  beAsked(rupees: number) {
    const { world } = this.phone
    const [requester, requestedFrom] = [ASSISTANT, MANAGER].map((phone) => world.get(People).known(phone))
    if (this.#balance < rupees) return
    world.get(CashRequests).add({
      requester: requester!,
      requestedFrom: requestedFrom!,
      shopId: this.shop.id,
      amount: rupees,
      reason: 'Change',
    })
  }

  async answer(which: number, refusals: (string | undefined)[], tries: readonly Trouble[]) {
    const { phone } = this
    const { app } = phone
    const list = new HandoverState(app)
    await phone.until(list.refresh())
    const request = list.waiting.value?.[which]
    if (!request) return
    for (const [at, trouble] of tries.entries()) {
      // What was told before is dropped, so that the words read after the try belong to it.
      testHand.read()
      // Goes round the list, so he may change his mind between tries: with two answers, three
      // tries use the first, the second and the first again.
      const refusal = refusals[at % refusals.length]
      const call = `POST /api/finance/cash/requests/${request.id}`
      await phone.during(trouble, call, () => list.answer(request, refusal))
      const told = testHand.read()
      // Other words leave the end open, and the next try follows.
      const end = told.startsWith('Handed over') ? 'approved' : told === 'Refused' ? 'rejected' : undefined
      // Kept for close() as well, which checks that no later step has turned the answer round.
      if (end) this.answers.set(request.id, end)
      if (end) expect(this.#requests.find(({ id }) => id === request.id)?.status).toBe(end)
      if (end || !list.answerTo(request) || phone.app !== app) return
    }
  }

  /** A colleague has entered the same, and means his own money. */
  alsoSpent(rupees: number, note: string) {
    const { world } = this.phone
    const { categories } = world.get(Expenses)
    const colleague = world.get(People).known(ASSISTANT)
    const [expense] = world.get(Expenses).all
    // The row has the same amount, note and day as one of his might have, but another creator. If
    // a form took it for his own and said saved, close() would find no row of his to match.
    world.get(Expenses).all = [
      {
        ...expense!,
        id: crypto.randomUUID(),
        created_by: colleague.id,
        created_at: this.phone.clock.now().toISOString(),
        shop_id: this.shop.id,
        category_id: categories.find(({ name }) => name.startsWith('Tea'))?.id ?? categories[0]!.id,
        amount: rupees,
        description: note,
        notes: note,
        expense_date: `${this.#evening}T00:00:00.000Z`,
        payment_method: 'cash',
      },
      ...world.get(Expenses).all,
    ]
  }

  /** In a form that he had left open; he may have cleared it up elsewhere since. */
  async tapAgain(which: number, trouble: Trouble) {
    const left = this.#left[which]
    if (!left) return
    const { form } = left
    // A form that was refused takes up what another window has left in doubt, and shows it.
    const taken = form.isLocked()
      ? this.entries.paid.find((one) => one.end === 'doubt' && one.what === form.shown())
      : undefined
    const entry = taken ?? left.entry
    const { app } = this.phone
    // Read before the send, which may unlock the form.
    const wasLocked = form.isLocked()
    // Once a try may arrive late, that stays true for the entry whatever later tries bring.
    entry.isLate ||= trouble.endsWith('arrives late')
    await this.phone.during(trouble, form.call, form.send)
    const end = this.phone.app === app ? form.end() : 'doubt'
    // What was refused here is sent anew by the next tap; a form that is still locked knows nothing of an end elsewhere.
    const isNews = entry.end === 'doubt' || (entry.end === 'refused' && !wasLocked)
    // What was refused here, and is there since by another form, may be taken for the same.
    const isSame = entry.end === 'refused' && this.#isSavedAnew(entry)
    // The other entry already claims the one row in the books. Marking this one as saved would
    // demand a second, while late merely allows it.
    if (isSame && end === 'saved') entry.isLate = true
    else if (isNews || end === 'saved') entry.end = end
    // After a correction, either amount may be the one that arrived, and the form says which.
    if (end === 'saved' && entry.earlier) entry.what = form.shown()
    await this.phone.pass(1000)
    if (form.hasSettled?.()) this.#settle(left.place)
  }

  /** What didn't arrive he corrects, or throws away, in a form that he had left open. */
  async clearUp(which: number, rupees: number | undefined, trouble: Trouble) {
    const { form, entry } = this.#left[which] ?? {}
    const { doubt, retype } = form ?? {}
    // Goes on only with a form that can be corrected, whose entry is in doubt both by his notes
    // and by the form itself.
    if (!form || !doubt || !retype || entry?.end !== 'doubt' || !form.isLocked()) return
    const { app } = this.phone
    let isThere: boolean | undefined
    await this.phone.until(doubt.look().then((seen) => (isThere = seen)))
    // Only a clear no allows a correction. If the entry is there, or the look gave no answer, the
    // doubt stays as it is.
    if (isThere !== false) return
    if (rupees === undefined) {
      await this.phone.until(doubt.drop())
      // Nothing is left in there that could be sent again.
      this.#left.splice(which, 1)
      // He was told that it may still arrive.
      Object.assign(entry, { end: 'refused', isLate: true })
      return
    }
    await this.phone.until(doubt.correct())
    retype(rupees)
    // The earlier wording is kept because that send may still arrive. When 120 is corrected to
    // 500, close() accepts a row with either amount for this entry.
    entry.earlier = [entry.what, ...(entry.earlier ?? [])]
    entry.what = form.shown()
    await this.phone.during(trouble, form.call, form.send)
    entry.end = this.phone.app === app ? form.end() : 'doubt'
    // Even if the corrected amount is refused, the first one may still reach the books.
    entry.isLate = true
    if (entry.end === 'saved') entry.what = form.shown()
  }

  #isSavedAnew(entry: Entry): boolean {
    const all = Object.values(this.entries).find((of) => of.includes(entry)) ?? []
    // Looks only at entries made after this one. Equal amounts are common here, and an earlier
    // saved one has a row of its own.
    return all.slice(all.indexOf(entry) + 1).some(({ what, end }) => end === 'saved' && what === entry.what)
  }

  /** The phone keeps one payment to each supplier at most. */
  #settle(supplier: string) {
    // The prefix works because the text of a payment begins with the supplier's name.
    const doubt = this.entries.paid.find(({ what, end }) => end === 'doubt' && what.startsWith(supplier))
    if (doubt) doubt.end = 'saved'
  }

  /** Those whom he has asked answer, and the owner looks at his deposits. */
  decide(isYes: boolean) {
    const { world } = this.phone
    const reason = isYes ? undefined : 'No'
    const owner = world.get(People).known(OWNER)
    for (const { id, status, requester, requestedFrom, expiresAt } of this.#requests) {
      const isOpen = status === 'pending' && expiresAt > this.phone.clock.now()
      // Only his own requests are decided here; those that others sent to him are for answer().
      if (requester.phone !== MANAGER || !isOpen) continue
      // 500 is the largest amount that the walk asks for, so whoever has that much can pay any
      // request.
      if (isYes && world.get(CashBook).balance(requestedFrom, this.shop.id) < 500) continue
      world.get(CashRequests).decide(requestedFrom, id, reason)
    }
    for (const one of this.#deposits) {
      // The balance is read anew for each deposit, since one that was approved just before has
      // already lowered it.
      if (one.status !== 'pending' || (isYes && this.#balance < one.amount)) continue
      world.get(CashDeposits).decide(one, owner, reason)
    }
  }

  restart = (isWarned: boolean) => this.phone.restart(isWarned)
  pass = () => this.phone.pass()
  sleep = (time: string) => this.phone.sleepUntil(time)

  /** What he enters is there once, for as much as the form said; and his pocket holds what is left. */
  async close() {
    await this.phone.pass()
    // Each row is worded just as shown() words the form for its kind, because the two are compared
    // as text.
    const booked: Record<Kind, string[]> = {
      spent: this.#expenses.map((one) => {
        return `${one.expense_date.slice(0, 10)}: ${one.amount} ${one.payment_method} ${one.notes}`
      }),
      asked: this.#requests
        .filter(({ id, requester }) => !this.#known.has(id) && requester.phone === MANAGER)
        .map(({ amount, requestedFrom }) => `${amount} from ${requestedFrom.id}`),
      deposited: this.#deposits.map(({ date, amount, slipNumber }) => `${date.slice(0, 10)}: ${amount} ${slipNumber}`),
      banked: this.#bankEntries.map((one) => `${one.type} ${this.#dayOf(one.date!)}: ${one.amount}`),
      paid: this.#payments.map((one) => `${this.#supplier(one.vendor_id)} ${one.amount} ${one.payment_method}`),
    }
    for (const kind of Object.keys(booked) as Kind[]) {
      const left = [...booked[kind]]
      const all = this.entries[kind]
      const of = (wanted: Entry['end']) => all.filter(({ end }) => end === wanted).map(({ what }) => what)
      for (const what of of('saved')) {
        if (!left.includes(what)) expect.fail(`${kind} ${what}: told as saved, and not in the books: ${booked[kind]}`)
        // Takes out one row only, so two equal entries that were both told as saved need two rows.
        left.splice(left.indexOf(what), 1)
      }
      // What is left over must belong to an entry that he couldn't be sure of. One that was
      // refused without a late try doesn't excuse a row.
      const doubts = all.filter(({ end, isLate }) => end === 'doubt' || (end === 'refused' && isLate))
      for (const what of left) {
        const at = doubts.findIndex((one) => one.what === what || one.earlier?.includes(what))
        if (at < 0) expect.fail(`${kind} ${what}: in the books, and nobody was told so, or only once`)
        // Each doubt explains one row at most, so an entry that was booked twice is found out.
        doubts.splice(at, 1)
      }
    }
    for (const [id, end] of this.answers) expect(this.#requests.find((one) => one.id === id)?.status).toBe(end)
    // Cash that came in counts as plus and cash that went out as minus; UPI payments and bank
    // entries leave his pocket alone. From 1000, a handover of 500 and 120 spent in cash give
    // 1380.
    const moved = [
      ...this.handovers.filter(({ status }) => status === 'approved').map(({ amount }) => amount),
      ...this.#expenses.filter((one) => one.payment_method === 'cash').map(({ amount }) => -amount),
      ...this.#payments.filter((one) => one.payment_method === 'Cash').map(({ amount }) => -amount),
      ...this.#deposits.filter(({ status }) => status === 'approved').map(({ amount }) => -amount),
      ...this.#requests
        .filter(({ status, requester }) => status === 'approved' && requester.phone === MANAGER)
        .map(({ amount }) => amount),
      ...this.#requests
        .filter(({ status, requestedFrom }) => status === 'approved' && requestedFrom.phone === MANAGER)
        .map(({ amount }) => -amount),
    ]
    // The amounts drawn are whole or end in .5, which binary fractions hold exactly, so the sum
    // can be compared without a tolerance.
    expect(this.#balance).toBe(moved.reduce((sum, one) => sum + one, this.#start))
  }

  /** Sends what he means, until it is clear or he goes away. What comes back of an earlier time goes first. */
  async #enter(kind: Kind, what: string, isOverMidnight: boolean, tries: readonly Trouble[], form: Form, place = '') {
    const { phone } = this
    const all = this.entries[kind]
    // An empty place fits every text, so for kinds without one the first doubt counts.
    const doubt = all.find((one) => one.end === 'doubt' && one.what.startsWith(place))
    const { app } = phone
    // A form that opens locked must show the entry in doubt, in its present or an earlier wording.
    // One that opens empty in spite of a doubt would invite him to enter the same money twice.
    if (form.isLocked()) expect([doubt?.what, ...(doubt?.earlier ?? [])]).toContain(form.shown())
    else if (doubt) expect.fail(`${kind} ${doubt.what} may be in the books, and the form begins without it`)
    else {
      form.fill()
      expect(form.shown()).toBe(what)
      // He sleeps after filling the form in and before sending it, so the day has to survive
      // midnight.
      if (isOverMidnight) await phone.sleepUntil('00:10')
    }
    // With an older doubt, the tries go to that entry, and what this step meant to enter isn't
    // entered at all.
    const entry: Entry = doubt ?? { what, end: 'doubt' }
    // Listed before the first try, as in doubt, so a restart in the middle can't lose sight of it.
    if (!doubt) all.push(entry)
    for (const trouble of tries) {
      entry.isLate ||= trouble.endsWith('arrives late')
      await phone.during(trouble, form.call, form.send)
      entry.end = phone.app === app ? form.end() : 'doubt'
      // The form went with the old app, so there is nothing to keep open, though the entry stays
      // in doubt.
      if (phone.app !== app) return false
      if (entry.end === 'saved' && entry.earlier) entry.what = form.shown()
      if (entry.end === 'saved') break
    }
    const isOpen = entry.end === 'doubt'
    if (isOpen) {
      this.#left.push({ form, entry, place })
      // He leaves the doubtful form standing and enters the next thing in another window, which
      // #app then returns.
      this.#window = phone.openWindow()
    }
    return isOpen
  }

  get #app() {
    return this.#window ?? this.phone.app
  }

  /** Until four in the morning it is the one before. */
  get #evening(): IsoDay {
    // India is 5.5 hours ahead of UTC, and 1.5 is that less four hours. At 03:00 there it is 21:30
    // UTC, which gives 23:00 and the day before; at 04:30 it gives 00:30 and the new day.
    return this.#dayOf(this.phone.clock.now(), 1.5)
  }
  /**
   * Shifts the time and then reads the UTC date from it, which keeps the time zone of the machine
   * out of the result.
   */
  #dayOf = (time: Date, ahead = 5.5) => new Date(time.getTime() + ahead * HOUR_MS).toISOString().slice(0, 10) as IsoDay

  get #balance(): number {
    const { world } = this.phone
    return world.get(CashBook).balance(world.get(People).known(MANAGER))
  }

  get #requests() {
    return this.phone.world.get(CashRequests).all
  }
  get #deposits() {
    // The backend also holds deposits of colleagues, which approve() answers; they are neither his
    // entries nor his cash.
    return this.phone.world.get(CashDeposits).all.filter((one) => this.#isNew(one) && one.person.phone === MANAGER)
  }
  get #expenses() {
    const me = this.phone.world.get(People).known(MANAGER).id
    return this.phone.world.get(Expenses).all.filter((one) => this.#isNew(one) && one.created_by === me)
  }
  /** Those that he has entered himself: deposits and payments bring their own. */
  get #bankEntries() {
    return this.phone.world.get(Banks).entries.filter((one) => this.#isNew(one) && !one.about)
  }
  get #payments() {
    return this.phone.world.get(Suppliers).entries.filter((one) => this.#isNew(one))
  }
  get #records(): readonly { readonly id: string }[] {
    const { world } = this.phone
    return [
      ...world.get(CashRequests).all,
      ...world.get(CashDeposits).all,
      ...world.get(Expenses).all,
      ...world.get(Suppliers).entries,
      ...world.get(Banks).entries,
    ]
  }
  /** Empty while its first set is made. */
  #isNew = ({ id }: { readonly id: string }) => !this.#known.has(id)
  #supplier = (id: string) => this.phone.world.get(Suppliers).all.find((one) => one.id === id)?.name
}

/**
 * Every other state counts as doubt, the careful reading: close() then allows a row but doesn't
 * demand it.
 */
const endOf = (state: string): Entry['end'] => (state === 'saved' || state === 'refused' ? state : 'doubt')

/** Few, so that equal ones come often. */
const rupees = fc.constantFrom(120, 500, 92.5)
const note = fc.constantFrom('Ice', 'Tea')

// Each step is named after a method of Keeper, and its list draws the arguments in their order.
// Indexes such as fc.nat(2), which gives 0 to 2, may point past what is there, and those steps
// then do nothing.
walk('cash and deposits', {
  shop: fc.constant(0),
  // Each walk begins with a phone and a Keeper of its own, so no entries carry over.
  begin: async () => new Keeper(await Handset.of(MANAGER)),
  steps: {
    spend: [rupees, note, fc.constantFrom('cash', 'upi'), fc.boolean(), tries],
    ask: [fc.constantFrom(OWNER, ASSISTANT), rupees, tries],
    deposit: [fc.integer({ min: 1, max: 3 }), fc.boolean(), tries],
    pay: [fc.nat(1), rupees, fc.constantFrom('Cash', 'UPI'), tries],
    bank: [fc.constantFrom('deposit', 'withdrawal'), rupees, fc.boolean(), tries],
    take: [rupees, tries],
    approve: [fc.nat(1), fc.constantFrom(undefined, 'No'), tries],
    beAsked: [rupees],
    answer: [fc.nat(1), fc.array(fc.constantFrom(undefined, 'No'), { minLength: 1 }), tries],
    alsoSpent: [rupees, note],
    decide: [fc.boolean()],
    tapAgain: [fc.nat(2), troubles],
    clearUp: [fc.nat(2), fc.option(rupees, { nil: undefined }), troubles],
    restart: [fc.boolean()],
    pass: [],
    sleep: [fc.constantFrom('02:00', '11:00')],
  },
  often: { spend: 3, deposit: 3, pay: 2, ask: 2, answer: 2, tapAgain: 2, clearUp: 2 },
})
