import fc from 'fast-check'
import { when } from 'mobx'
import { expect } from 'vitest'
import { CashBook } from '#backend/cash/CashBook.ts'
import { ChatMedia } from '#backend/chat/ChatMedia.ts'
import { Chats } from '#backend/chat/Chats.ts'
import type { Message } from '#backend/chat/Group.ts'
import { NightForms } from '#backend/corrections/NightForms.ts'
import { bookExpense } from '#backend/expenses/bookExpense.ts'
import { Expenses } from '#backend/expenses/Expenses.ts'
import { People } from '#backend/people/People.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { WrittenEntry } from '#core/pending/AlreadyWritten.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { Handset, type Trouble, tries, troubles } from '#core/randomDays/Handset.ts'
import { walk } from '#core/randomDays/walk.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { dayReplyBindingFor } from '#data/desk/corrections/bindings.ts'
import { CorrectionDaySourceClient } from '#data/desk/corrections/daySource/CorrectionDaySourceClient.ts'
import { CashExpenseReview } from '#features/desk/corrections/cash-expense/CashExpenseReview.ts'
import { writeExpensesFirst } from '#features/desk/day-close/close/writeExpensesFirst.tsx'
import { EvidenceState } from '#features/desk/day-close/evidence/EvidenceState.ts'
import { NightReviewState } from '#features/desk/day-close/night/NightReviewState.ts'
import { KharchState } from '#features/money/expenses/KharchState.ts'
import type { ExpenseInput } from '#features/money/expenses/screens.ts'
import { pageStack } from '#kit/stack/PageStack.ts'

const [ASSISTANT, MANAGER] = ['9000000004', '9000000003'] as const
const MINUTE_MS = 60_000
const isTrue = () => true

/** A manager who pays this and that from the till, writes some of it at once, and the rest with the night's form. */
class Closer {
  readonly #phones: readonly Handset[]
  /** Which of his two he has in his hand. */
  #at = 0
  readonly day: IsoDay
  readonly #start: number
  /** All that he has paid on that day. */
  spent = 0
  #notes = 0
  /** Whether a try to book the night may still be on its way. */
  #mayCome = false

  constructor(phones: readonly Handset[]) {
    this.#phones = phones
    this.day = this.#evening
    this.#start = this.#balance
  }

  get phone(): Handset {
    return this.#phones[this.#at]!
  }

  takeOther() {
    this.#at = 1 - this.#at
  }

  /** Without a word to anybody: the night's form will have it. */
  pay(rupees: number) {
    this.spent += rupees
  }

  async payAndWrite(rupees: number, tries: readonly Trouble[]) {
    if (this.#evening !== this.day) return
    await this.#clearUp()
    const form = await this.#sheet()
    this.#notes += 1
    form.change({ amount: `${rupees}`, note: `Ice ${this.#notes}`, headKey: 'tea_snacks' })
    this.spent += rupees
    await this.#save(form, tries)
    // What was refused, or never sent, he leaves for the night's form.
  }

  /** A colleague has paid the rent out of his own cash: it is none of the night's. */
  payRent() {
    const { world } = this.phone
    if (this.#hasRent) return
    this.#hasRent = true
    const { categories } = world.get(Expenses)
    bookExpense(world, world.get(People).known(ASSISTANT), {
      shop_id: this.#scope.shopId,
      category_id: categories[0]!.id,
      amount: 50,
      description: 'Rent',
      expense_date: `${this.day}T00:00:00.000Z`,
      payment_method: 'cash',
      notes: '',
    })
  }
  #hasRent = false

  /** Counts the till, and says what the day has cost. */
  async count(tries: readonly Trouble[]) {
    const { phone, day, spent } = this
    const { app } = phone
    const state = new NightReviewState(app, {
      scope: this.#scope,
      stillCurrent: isTrue,
      isEnabled: isTrue,
      onRecorded: () => {},
    })
    const close = state.start()
    await this.#rest(() => state.busy)
    for (const trouble of tries) {
      if (phone.app !== app) return
      if (state.sent === 'unknown') await phone.until(state.recover())
      if (state.receipt && this.#told === spent) break
      if (state.receipt) state.edit()
      if (state.sent !== 'repeat') {
        state.typeNote(500, '3')
        state.upi.fill([], true)
        state.expenses.fill(spent ? [{ label: 'Kharcha', amount: `${spent}` }] : [], spent === 0)
        state.tickCounted(true)
      }
      const draft = state.check()
      if (!draft) expect.fail(`The night's form takes nothing: ${state.status}`)
      await phone.during(trouble, 'POST /api/sales/day-close/item', () => state.submit(draft))
      if (phone.app === app && state.status === 'received') {
        const sum = Object.values(state.receipt!.formValues.expenses as object).reduce((all, one) => all + one, 0)
        expect(sum, `the night of ${day}`).toBe(this.#told)
      }
    }
    close()
    await phone.pass(1000)
  }

  /** Proves what the night has cost, and has it taken out of his cash. */
  async record(tries: readonly Trouble[]): Promise<void> {
    if (!this.#told) await this.count(['none'])
    const { phone, day } = this
    const told = this.#told
    if (!told) return
    await this.#clearUp()
    const opened = await this.#prove(told)
    if (!opened) return
    const { app } = phone
    answerWritten(app, this.#isOfNight)
    const review = new CashExpenseReview(app, { ...opened, stillCurrent: isTrue })
    await this.#rest(() => review.run.busy)
    for (const trouble of tries) {
      if (this.#isWaiting) {
        await this.#wait()
        return this.record(tries)
      }
      if (phone.app !== app || !review.loaded || review.isWhole) return
      if (review.rest > 0) {
        await this.#writeRest(review.rest, trouble)
        // The sheet stays until it is there.
        if (phone.app !== app || this.#missing > 0) return
        await phone.until(review.settle())
        continue
      }
      if (!review.attempt) review.choose(review.categories.heads.find(({ key }) => key === 'tea_snacks')!)
      review.confirmCash(true)
      const path = 'POST /api/sales/smart-sale/correction-day-source-replies/'
      await phone.during(trouble, path, () => review.record())
      if (phone.app !== app || review.attempt?.end === 'unknown') this.#mayCome = true
    }
    expect(day).toBe(this.day)
  }

  /** Nothing has come of the page: he enters what the night has cost as he enters any expense. */
  async writeByHand(trouble: Trouble) {
    await this.#wait()
    await this.#clearUp()
    if (this.#missing > 0) await this.#writeRest(this.#missing, trouble)
  }

  /** The desk takes his amounts over: nobody asks him about them in the chat. */
  leaveToDesk() {
    this.#hasDesk = true
  }
  #hasDesk = false

  /** What he is asked right before the day is closed for good. */
  async #lookBeforeClosing() {
    await this.#wait()
    const { phone } = this
    const { app } = phone
    const evidence = new EvidenceState({
      scope: this.#scope,
      stillCurrent: isTrue,
      messages: () => [],
      older: () => undefined,
    })
    await phone.until(evidence.look(app))
    const { receipt } = evidence
    if (!receipt) expect.fail('The night’s form isn’t found')
    answerWritten(app, this.#isOfNight)
    const work = writeExpensesFirst(app, { ...this.#scope, receipt, stillCurrent: isTrue })
    const isOver = work.then((isSettled) => ({ isSettled }))
    for (;;) {
      const end = await phone.until(Promise.race([isOver, when(() => pageStack.open.length > 0)]))
      if (end) return expect(end.isSettled, 'the day can be closed').toBe(true)
      const top = pageStack.open[0]!
      if (top.layer.door) await this.#writeRest(this.#missing, 'none')
      pageStack.close(top, top.layer.door ? (top.layer.input as ExpenseInput).rest?.amount : true)
    }
  }

  sleep = (time: string) => this.phone.sleepUntil(time)
  restart = (isWarned: boolean) => this.phone.restart(isWarned)
  pass = () => this.phone.pass()

  /** Whatever was written before, in part or afterwards: all that he has paid has left his cash, and once. */
  async close() {
    await this.phone.pass()
    await this.#clearUp()
    const none: Trouble[] = ['none', 'none', 'none', 'none']
    await this.count(none)
    expect(this.#told, 'what the night has cost').toBe(this.spent)
    const settle = this.#hasDesk ? () => this.#lookBeforeClosing() : () => this.record(none)
    await settle()
    expect(this.#start - this.#balance, 'has left the cash').toBe(this.spent)
    await settle()
    expect(this.#start - this.#balance, 'has left the cash after another look').toBe(this.spent)
  }

  /**
   * He knows which of them belong to the night. What was sent a moment ago may still arrive, and no phone can call it back:
   * he looks again before he relies on what is written.
   */
  #isOfNight = ({ details }: WrittenEntry): boolean | undefined => {
    if (details.includes('Rent')) return false
    this.#isWaiting = this.#mayCome
    return this.#isWaiting ? undefined : true
  }
  #isWaiting = false

  async #wait() {
    await this.phone.pass()
    this.#isWaiting = false
    this.#mayCome = false
  }

  async #writeRest(amount: number, ...tries: readonly Trouble[]) {
    const form = await this.#sheet({ amount, day: this.day })
    if (!form.saving.locked) {
      expect([form.amount, form.entry.day.day]).toEqual([`${amount}`, this.day])
      this.#notes += 1
      const rest = this.#missing
      if (rest <= 0) return
      form.change({ amount: `${rest}`, note: `Rest ${this.#notes}`, headKey: 'tea_snacks' })
    }
    await this.#save(form, tries)
  }

  async #sheet(rest?: { amount: number; day: IsoDay }) {
    const form = new KharchState(this.phone.app, this.#scope.shopId, rest)
    await this.phone.until(Promise.all([form.categories.load(), form.entry.ready]))
    return form
  }

  async #save(form: KharchState, tries: readonly Trouble[]) {
    const { app } = this.phone
    for (const trouble of tries) {
      await this.phone.during(trouble, 'POST /api/finance/expenses', () => form.save())
      if (this.phone.app !== app || form.saving.state === 'saved') return
    }
  }

  /** Of an expense in doubt the sheet speaks before all else, and nobody goes on without it. */
  async #clearUp() {
    for (const _ of this.#phones) {
      for (let tries = 0; ; tries++) {
        const form = await this.#sheet()
        if (!form.saving.locked) break
        if (tries === 4) expect.fail('An expense stays in doubt')
        await this.#save(form, ['none'])
      }
      this.takeOther()
    }
  }

  /** By a photo of his own, and the desk's question about it. */
  async #prove(told: number) {
    const { phone } = this
    const { world, app } = phone
    const [chats, group, me] = [world.get(Chats), this.#group, this.#me]
    const read = (message: Message) => readChatMessage(new JsonFields(message as never))
    const attachments = [world.get(ChatMedia).drawn(group.id, crypto.randomUUID(), 'night.jpg', 200)]
    const photo = chats.post(group, { kind: 'image', sender_id: me.id, attachments })
    const { groupId, shopId, userId } = this.#scope
    const evidence = new EvidenceState({
      scope: this.#scope,
      stillCurrent: isTrue,
      messages: () => group.messages.map(read),
      older: () => undefined,
    })
    await phone.until(evidence.look(app))
    evidence.choose(photo.id)
    // Until it is known what has become of a corrected form, nothing can be proven.
    const proof = evidence.prove(['expense_total'])
    if (!proof) return undefined
    const { targets, message } = proof
    const opening = { userId, groupId, shopId, stillCurrent: isTrue, isEnabled: isTrue }
    const source = await CorrectionDaySourceClient.open(app, opening)
    await phone.until(source.loadForMessage(targets[0]!, message).then(source.publishQuestion.bind(source)))
    const question = group.messages.at(-1)!
    const sender = { sender_id: me.id, sender_name: me.phone }
    const reply = chats.post(group, { kind: 'text', body: `${told}`, ...sender, reply_to_id: question.id })
    const binding = dayReplyBindingFor(read(reply), read(question), userId)!
    const asked = await phone.until(source.loadForReply(binding))
    const view = (await phone.until(source.confirmReply(binding, asked!)))!
    return { groupId, shopId, binding, view }
  }

  async #rest(isBusy: () => boolean) {
    for (let seconds = 0; isBusy() && seconds < 120; seconds++) await this.phone.pass(1000)
    expect(isBusy()).toBe(false)
  }

  get #group() {
    return this.phone.world.get(Chats).groups.find(({ form }) => form.profile === 'sales')!
  }
  get #me() {
    return this.phone.world.get(People).known(MANAGER)
  }
  get #scope() {
    const { id: groupId, form } = this.#group
    return { groupId, shopId: form.shopId!, userId: this.#me.id, businessDay: this.day }
  }
  get #balance(): number {
    return this.phone.world.get(CashBook).balance(this.#me)
  }
  /** What the night's form says that the day has cost. */
  get #told(): number {
    return this.phone.world.get(NightForms).latest(this.#scope.shopId, this.day)?.figures.expense_total ?? 0
  }
  /** Of that, what is still in his cash by the books. */
  get #missing(): number {
    return this.#told - (this.#start - this.#balance)
  }
  get #evening(): IsoDay {
    return new Date(this.phone.clock.now().getTime() + 90 * MINUTE_MS).toISOString().slice(0, 10) as IsoDay
  }
}

const rupees = fc.constantFrom(120, 180, 300)

walk('what a night has cost', {
  shop: fc.constant(0),
  begin: async () => {
    const first = await Handset.of(MANAGER)
    return new Closer([first, await Handset.of(MANAGER, first)])
  },
  steps: {
    pay: [rupees],
    payRent: [],
    payAndWrite: [rupees, tries],
    count: [tries],
    record: [tries],
    writeByHand: [troubles],
    sleep: [fc.constantFrom('23:30', '00:30', '02:00')],
    takeOther: [],
    leaveToDesk: [],
    restart: [fc.boolean()],
    pass: [],
  },
  often: { pay: 2, count: 2, record: 4, writeByHand: 2 },
  mostSteps: 15,
})
