/*
 * Holds the questions about register pages by shop and day, takes the answers, and closes or
 * reopens a day. The constructor fills four days with questions whose figures are read from
 * freshly drawn pages, so that text, box and picture agree. A caller first gets a day through
 * `of`, which checks whose shop it is, and then hands that day or its questions to `answer`,
 * `close` or `reopen`. These change the held objects in place, so the next reader sees the change
 * without another `put`.
 */
import { addDays, businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'
import { type Cell, drawRegisterPage, type PageForm, type RegisterPage } from '../media/drawRegisterPage.ts'
import { Pictures } from '../media/Pictures.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { type Shop, Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'

interface Answer {
  /**
   * The index of the chosen option, or -1 for a typed answer.
   */
  readonly choice: number
  readonly value: string
  readonly by_name: string
  readonly role: string
  readonly answered_at: string
}

export interface Question {
  readonly key: string
  /**
   * Which of the shop's two pages is meant: 1 or 2.
   */
  readonly photo: number
  /**
   * One more than the row of the drawn cells; 0 when the question is about the page as a whole.
   */
  readonly row: number
  readonly category: string
  readonly text: string
  readonly options: readonly string[]
  /** Where the desk's own free entry stands among them; -1 for none. */
  readonly custom_option: number
  readonly photo_url: string
  /**
   * Shares of the page's width and height rather than pixels, so it fits the picture at whatever
   * size it is shown. Undefined when no cell is meant.
   */
  readonly box?: { x: number; y: number; w: number; h: number } | undefined
  /**
   * Missing as long as the question is open; `close` counts by this.
   */
  answer?: Answer
}

interface Closing {
  readonly closed_at: string
  readonly closed_by_name: string
  readonly role: string
  readonly open_at_close: number
  readonly override_reason: string
}

export interface QueriedDay {
  readonly shop: Shop
  readonly date: IsoDay
  questions: Question[]
  close?: Closing | undefined
}

const SHORTEST_REASON = 3

/** What the desk asks about the register pages of each day. */
export class DayQueries {
  /**
   * `put` replaces the list instead of changing it, but the days in it are shared and do change.
   */
  private all: readonly QueriedDay[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const people = world.get(People)
    const [main, station] = world.get(Shops).all
    const today = businessToday(world.clock.now())
    // Gives the day back because the caller still has to answer and close that same object.
    const add = (shop: Shop, back: number, questions: Question[]) => {
      const day: QueriedDay = { shop, date: addDays(today, -back), questions }
      this.put(day)
      return day
    }
    const six = sixQuestions(world, main!)
    // Each day needs question objects of its own, or an answer for one day would show up on the
    // others. A shallow copy is enough, as `answer` sets a property and leaves the shared options
    // alone.
    const first = (count: number) => six.slice(0, count).map((question) => ({ ...question }))
    add(main!, 1, six)
    const ready = add(main!, 2, first(3))
    const closed = add(main!, 3, first(2))
    add(station!, 1, sixQuestions(world, station!).slice(0, 1))
    // Every question of these two days gets an answer; only one of the days is closed afterwards.
    // The choices alternate 0, 1, 0, and the second question is answered by another person than
    // the rest.
    for (const { questions } of [ready, closed]) {
      questions.forEach(({ key }, place) => {
        this.answer(
          place === 1 ? people.known('9000000006') : people.known('9000000003'),
          questions,
          key,
          place % 2,
          '',
        )
      })
    }
    // Must come after the answers: with nothing open, the empty reason passes.
    this.close(people.known('9000000001'), closed, '')
    // The list is read anew at each call, and the whole shop is replaced by its id.
    world.shows('day_queries', () => this.all.map(({ shop, ...day }) => ({ shop_id: shop.id, ...day })))
  }

  /** In place of what was asked about that day before. */
  put(day: QueriedDay): void {
    // Shops are compared as objects, not by id, so a day must carry the very shop object that the
    // world holds. With a copy of it the old day would stay beside the new one.
    this.all = [...this.all.filter(({ shop, date }) => shop !== day.shop || date !== day.date), day]
  }

  /** Newest first; of a shop that isn't his nobody hears anything. */
  seenBy = ({ shopIds }: Person): QueriedDay[] =>
    this.all.filter(({ shop }) => shopIds.includes(shop.id)).sort((a, b) => b.date.localeCompare(a.date))

  /**
   * Doesn't look at who asks; the caller has to have checked the shop. For a person's request
   * there is `of`.
   */
  about = (shopId: string, date: string): QueriedDay | undefined =>
    this.all.find((day) => day.shop.id === shopId && day.date === date)

  /**
   * A day of someone else's shop and a day without questions get the same 404.
   */
  of = (person: Person, shopId: string, date: string): QueriedDay =>
    this.seenBy(person).find((day) => day.shop.id === shopId && day.date === date) ??
    refuse(404, { error: 'No questions about this day', code: 'not_found' })

  /**
   * Takes the questions rather than the day, so that the constructor can use it too. A second
   * answer to the same question replaces the first.
   */
  answer(person: Person, questions: readonly Question[], key: string, choice: number, typed: string): void {
    const question = questions.find((one) => one.key === key) ?? refuse(404, { error: 'Not asked', code: 'not_found' })
    // With -1 the typed text counts, trimmed; otherwise the option's own text is kept and `typed`
    // is ignored. With two options, choice 2 finds nothing and ends in the 400 below, as does a
    // typed text of spaces. A question without options can only be answered by typing.
    const value = choice === -1 ? typed.trim() : question.options[choice]
    if (!value) refuse(400, { error: 'No answer', code: 'no_answer' })
    question.answer = { choice, value, by_name: fullName(person), role: person.role, answered_at: this.now() }
  }

  close(person: Person, day: QueriedDay, reason: string): void {
    if (day.close) refuse(409, { message: 'The day is closed', code: 'day_closed' })
    // Counted before the close is written, as it decides who may close and is kept with it.
    const open_at_close = day.questions.filter((question) => !question.answer).length
    if (open_at_close > 0) {
      // Only an owner may close over open questions, and he has to say why. Without open questions
      // no role is asked for here.
      if (person.role !== 'owner') refuse(409, { message: 'Questions are open', code: 'open_queries' })
      needReason(reason)
    }
    // A reason given although nothing was open is dropped.
    const override_reason = open_at_close > 0 ? reason : ''
    const closed_by_name = fullName(person)
    day.close = { closed_at: this.now(), closed_by_name, role: person.role, open_at_close, override_reason }
  }

  /**
   * The answers stay; only the close goes, and with it its reason. The reason for reopening is
   * checked but not kept.
   */
  reopen(day: QueriedDay, reason: string): void {
    needReason(reason)
    day.close = undefined
  }

  private now = () => this.world.clock.now().toISOString()
}

function needReason(reason: string): void {
  // Three characters are enough, two are not.
  if (reason.length < SHORTEST_REASON) refuse(422, { error: 'A reason is needed', code: 'override_reason_required' })
}

/** One of each kind, on two pages: without a box, at the right edge, as wide as the page, and with a free entry. */
function sixQuestions(world: World, shop: Shop): Question[] {
  const first = photographed(world, shop, 'first')
  const second = photographed(world, shop, 'second', { title: 'Day summary' })
  const cell = ({ cells }: Photographed, row: number, column: number) =>
    cells.find((one) => one.row === row && one.column === column)!
  const read = (at: Photographed, row: number, column: number) => Number(cell(at, row, column).text)
  // Fills in what the questions have in common. The key joins category and row, as `goods-3` for
  // the cells of row 2, so two questions of one category on the same row of both pages would
  // clash. `question` is spread last and wins over the defaults.
  const ask = (at: Photographed, row: number, columns: readonly number[], question: Partial<Question>): Question => ({
    key: `${question.category}-${row + 1}`,
    photo: at === first ? 1 : 2,
    row: row + 1,
    category: '',
    text: '',
    options: [],
    custom_option: -1,
    photo_url: at.url,
    box:
      columns.length > 0
        ? boxAround(
            at.page,
            columns.map((column) => cell(at, row, column)),
          )
        : undefined,
    ...question,
  })
  // Rows and columns count from 0. The figures come from the drawn page, so the cells read here
  // must hold plain numbers. The wrong or right alternatives are made from them: a written rate of
  // 180 is offered against 190, an amount of 900 against 1000.
  const sold = read(first, 2, 4)
  const rate = read(first, 5, 5)
  const amount = read(first, 7, 6)
  return [
    ask(first, 2, [4], {
      category: 'goods',
      text: `${cell(first, 2, 0).text}: is the sale ${sold}?`,
      options: [String(sold), String(sold + 6), 'Other'],
      custom_option: 2,
    }),
    ask(first, 5, [5], {
      category: 'figure',
      text: `${cell(first, 5, 0).text}: which rate is right? The list says ${rate + 10}.`,
      options: [`${rate}, as written`, `${rate + 10}, as in the list`],
    }),
    ask(first, 7, [6], {
      category: 'math',
      text: `${cell(first, 7, 0).text}: sale × rate is ${amount + 100}, but ${amount} is written. Which amount is right?`,
      options: [`${amount}, as written`, `${amount + 100}, as calculated`],
    }),
    ask(second, 3, [0, 1, 2, 3, 4, 5, 6], {
      category: 'chain',
      text: 'The opening stock of this row is not the closing stock of the day before. Is the row right?',
      options: ['The row is right', 'The day before was wrong'],
    }),
    ask(second, 15, [6], {
      category: 'total',
      text: 'No total is written under the last row. What do all amounts add up to?',
      options: [],
    }),
    ask(second, -1, [], {
      category: 'date',
      text: 'No date can be read on this page. Is it from this day?',
      options: ['Yes', 'No'],
    }),
  ]
}

interface Photographed {
  readonly url: string
  readonly page: RegisterPage
  readonly cells: readonly Cell[]
}

function photographed(world: World, shop: Shop, name: string, form: PageForm = {}): Photographed {
  const pictures = world.get(Pictures)
  const id = demoId(`page of ${shop.id} ${name}`)
  // Drawn at each call, as the cells are needed even when the picture is already there; the
  // picture itself is added just once for an id.
  const page = drawRegisterPage(`${shop.name} ${name}`, form)
  if (!pictures.has(id)) pictures.add(shop.tenantId, page, id)
  return { url: `/api/sales/register-photos/${id}`, page, cells: page.cells() }
}

/**
 * Expects cells of one row from left to right, and at least one. On a page 1000 wide, a first cell
 * at 100 and a last one at 300 with a width of 100 give x 0.1 and w 0.3. The height is that of the
 * first cell.
 */
function boxAround({ width, height }: RegisterPage, cells: readonly Cell[]) {
  const [first, last] = [cells[0]!, cells.at(-1)!]
  const wide = last.x + last.width - first.x
  return { x: first.x / width, y: first.y / height, w: wide / width, h: first.height / height }
}
