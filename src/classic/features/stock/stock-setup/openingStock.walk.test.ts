import fc from 'fast-check'
import { expect } from 'vitest'
import { Jobs } from '#backend/jobs/Jobs.ts'
import { png } from '#backend/media/png.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import type { Stocked } from '#backend/stock/demoGoods.ts'
import { ProductChanges } from '#backend/stock/ProductChanges.ts'
import { SetupRecords } from '#backend/stock/SetupRecords.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { Handset, type Trouble, troubles } from '#core/randomDays/Handset.ts'
import { onShelf, randomGoods } from '#core/randomDays/randomGoods.ts'
import { ShelfWatch } from '#core/randomDays/ShelfWatch.ts'
import { walk } from '#core/randomDays/walk.ts'
import type { ManualEntry } from '#data/stock/stock-setup/ManualEntry.ts'
import type { ReviewProduct } from '#data/stock/stock-setup/ReviewProduct.ts'
import { StockSetupDraftService } from '#data/stock/stock-setup/StockSetupDraftService.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { testHand } from '#kit/stack/testHand.ts'
import { leaveSetup } from './leaveSetup.ts'
import { resumeSetup } from './resumeSetup.tsx'
import { endReview } from './review/endReview.ts'
import type { ReviewState } from './review/ReviewState.ts'
import { verifyRow } from './review/verifyRow.ts'
import { StockSetupState } from './StockSetupState.ts'

/** A line of the paper register. An empty cell says nothing. */
interface Written {
  /** Which of the shop's goods it is; beyond them it is one that the shop never had. */
  readonly good: number
  readonly opening?: number
  readonly receipt?: number
  readonly sale?: number
  readonly closing?: number
}

type Column = 'opening' | 'closing'

interface Photo {
  readonly lines: readonly Written[]
  /** No two photos are the same, also of one page. */
  readonly text: string
}

interface Bottle {
  readonly name: string
  readonly size: string
}

/** What he expects of one row. */
interface Wanted extends Bottle {
  /** Without one it is new to the shop. */
  productId: string | undefined
  /** undefined: nobody has counted it, and its shelf stays as it is. */
  bottles: number | undefined
  /** What he has typed for the bottle that it was then. */
  price?: { readonly mrp: number; readonly of: Bottle; isSaved?: boolean; isPast?: boolean }
  /** As the page has it. */
  readonly rate?: number
  isOut?: boolean
  readonly readName?: string
  /** Its card calls it a can, under whatever name. */
  readonly isShownAsCan?: boolean
  /** Nothing else tells its size: he writes it into each name. */
  isSizedByName?: boolean
  /** Of a product on several lines: one of them is saved, and the app names the others. */
  either?: readonly (number | undefined)[]
  /** It no longer depends on the column. */
  isTyped?: boolean
}

/** What he knows of a register that is being checked: by row, and what he has added. */
interface Work {
  readonly rows: Map<string, Wanted>
  column: Column
  readonly added: Wanted[]
  /** How much had been booked before. */
  readonly since: number
  /** How many waited for a manager. */
  readonly waiting: number
  /** It may be in the books: only a clear answer ends it. */
  isInDoubt: boolean
  /** As it was first sent, if he has corrected it since. */
  first?: Pick<Work, 'rows' | 'added'>
}

const [MANAGER, ASSISTANT] = ['9000000003', '9000000004']
const APPLY = 'POST /api/inventory/stocks/smart-setup/apply'
const MOST_PAGES = 5
const UNREAD = 'Unknown'
/** One has its size in its name alone, and one is a glass bottle of what the shop may have as a can. */
const NEW = ['Coral Bay', 'Temple Bell 180ml', 'Night Heron', UNREAD, 'Old Fort', 'Kingbird', UNREAD]
/** What a page says of any bottle: the shop may take more by now. */
const RATE = 280

class StockKeeper {
  readonly phone: Handset
  readonly shelves: ShelfWatch
  readonly shopId: string
  readonly shop: readonly Stocked[]
  /** What lies before him, photographed. */
  table: readonly Photo[] = []
  /** As the books must have them, by product. */
  readonly prices: Map<string, number>
  /** By the reading. */
  readonly works = new Map<string, Work>()
  #page: StockSetupState | undefined
  #leave = () => {}
  #review: ReviewState | undefined
  #leaveReview = () => {}
  #photos = 0

  constructor(shop: readonly Stocked[], phone: Handset) {
    this.phone = phone
    this.shop = shop
    this.prices = new Map(shop.flatMap(({ product: { id, mrp } }) => (mrp ? [[id, mrp]] : [])))
    this.shopId = phone.world.get(Shops).all[0]!.id
    this.shelves = new ShelfWatch(phone.world)
    this.shelves.others((shelves) => shelves.fill(this.shopId, shop))
    const jobs = phone.world.get(Jobs)
    const submit = jobs.submit.bind(jobs)
    jobs.submit = (from) => submit(from, this.#read())
    phone.onRestart = () => {
      this.#page = undefined
    }
  }

  /** Photographs these pages, and has them read with those that lie there already. */
  async register(pages: readonly (readonly Written[])[]) {
    const page = await this.#open()
    // Over what is in doubt nobody sets another stock.
    if (page.step !== 'photos' || [...this.works.values()].some(({ isInDoubt }) => isInDoubt)) return
    for (const lines of pages.slice(0, MOST_PAGES - this.table.length)) {
      const text = `photo ${this.#photos++}`
      this.table = [...this.table, { lines, text }]
      await this.phone.until(page.addPhotos([new File([text], 'image.jpg', { type: 'image/jpeg' })]))
    }
    if (this.table.length === 0) return
    await this.phone.until(page.read())
    await this.#open()
    expect(page.step).toBe('review')
    if (this.works.has(this.#reading)) return
    // A save of which he never heard may have brought new goods.
    for (const { id, mrp } of this.#goods) if (mrp && !this.prices.has(id)) this.prices.set(id, mrp)
    const earlier = this.#forget(this.#reading)
    this.works.set(this.#reading, earlier ? this.#goOnWith(earlier) : this.#onPaper())
    this.#seeCounts(page.review!)
  }

  /** A page had been forgotten. */
  async addPage(lines: readonly Written[]) {
    await this.#toPhotos()
    await this.register([lines])
  }

  /** One is blurred, or of another shop: the counts on the others stay. */
  async dropPage(which: number) {
    const page = await this.#toPhotos()
    if (page.step !== 'photos' || this.table.length < 2) return
    const at = which % this.table.length
    await this.phone.until(page.removePhoto(page.photos[at]!))
    this.table = this.table.toSpliced(at, 1)
    await this.register([])
  }

  async type(which: number, bottles: number) {
    const [row, wanted] = await this.#row(which)
    if (!row || !wanted) return
    if (row.isOut) row.say({ isIn: true })
    wanted.isOut = false
    row.type(String(bottles))
    Object.assign(wanted, { bottles, isTyped: true })
    await this.phone.pass(1000)
  }

  /** Puts the price of a row right, and nothing else. */
  async reprice(which: number, mrp: number) {
    const [row, wanted] = await this.#row(which)
    // What stands there already he doesn't type.
    if (!row || !wanted || row.isOut || row.mrp === mrp) return
    row.edit({ mrp })
    wanted.price = { mrp, of: { ...wanted } }
    await this.phone.pass(1000)
  }

  /** A colleague does. */
  otherPrice(good: number, mrp: number) {
    const { world } = this.phone
    const product = this.shop[good % this.shop.length]?.product
    if (!product || !this.prices.has(product.id)) return
    world.get(ProductChanges).put(world.get(People).known('9000000001'), product.id, { mrp })
    this.prices.set(product.id, mrp)
    // It comes after his, which has gone out.
    for (const { rows, added } of this.works.values())
      for (const one of [...rows.values(), ...added])
        if (one.productId === product.id && one.price?.isSaved) one.price.isPast = true
  }

  async remove(which: number) {
    const [row, wanted] = await this.#row(which)
    if (!row || !wanted) return
    row.say({ isIn: false })
    wanted.isOut = true
    Object.assign(wanted, { bottles: undefined, isTyped: true })
    await this.phone.pass(1000)
  }

  /** Another column of the register counts. */
  async readColumn(column: Column) {
    const { review } = await this.#open()
    if (!review || review.isLocked) return
    review.readColumn(column)
    this.#work.column = column
    this.#seeCounts(review)
    await this.phone.pass(1000)
  }

  /** Of what he hasn't typed. A product on several lines has one of them. */
  #seeCounts({ rows }: ReviewState) {
    const read = this.#onPaper(this.#work.column).rows
    for (const row of rows) {
      const [wanted, line] = [this.#work.rows.get(keyOf(row)), read.get(keyOf(row))]
      const shown = line?.either?.find((bottles) => bottles && `${bottles}` === row.quantityText)
      if (wanted && !wanted.isTyped) wanted.bottles = shown ?? line?.bottles
    }
  }

  /** Another name is another bottle; what is typed stays with the row. */
  async rename(which: number, to: string) {
    const [row, wanted] = await this.#row(which)
    if (!row || !wanted || row.isOut) return
    wanted.isSizedByName ||= !ml(wanted)
    const name = wanted.isSizedByName ? `${to} 750ml` : to
    const isPriced = row.edited({ name }).mrp > 0
    row.edit({ name, mrp: isPriced ? undefined : 500 })
    this.#isCalled(keyOf(row), wanted, name)
    if (!isPriced) wanted.price = { mrp: 500, of: { ...wanted } }
    await this.phone.pass(1000)
  }

  /** Photographs the front label, which often says more than the register. */
  async photographLabel(which: number, more: string, isSame: boolean) {
    const [row, wanted] = await this.#row(which)
    const { review } = await this.#open()
    if (!row || !wanted || !review || row.isOut || !ml(wanted)) return
    const name = `${row.name}${more}`
    const path = '/api/inventory/stocks/smart-setup/verify-row'
    const body = { canonical_name: name, confidence: 0.9, gemini_agreed: true, photo_url: '/front', face: 'front' }
    this.phone.world.switches.fail({ path, status: 200, body })
    let isAsked = false
    const answer = (asked: string) => {
      if (asked === 'PhotoCamera') return LABEL
      if (!asked.includes('same bottle')) return 'camera'
      isAsked = true
      return isSame
    }
    await this.phone.until(verifyRow(this.phone.app, review, row, 'front'), () => testHand.answer(answer))
    this.phone.world.switches.clear()
    expect(row.said.front).toBeDefined()
    if (!isAsked || !isSame) this.#isCalled(keyOf(row), wanted, name)
    await this.phone.pass(1000)
  }

  async addByHand(name: string, size: string, bottles: number, mrp: number | undefined) {
    const { review } = await this.#open()
    if (!review || review.isLocked) return
    review.showRegister(false)
    const entry = review.added.at(-1)!
    const write = (change: (entry: ManualEntry) => void) => review.changeEntry(() => change(entry))
    write((one) => one.typeName(name))
    write((one) => one.say({ size, quantity: String(bottles) }))
    if (mrp) write((one) => one.typePrice(String(mrp)))
    const productId = this.shop.find(({ product }) => isSame(product, { name, size }))?.product.id
    const price = mrp && bottles ? { mrp, of: { name, size } } : undefined
    this.#work.added.push({ name, size, productId, bottles: bottles || undefined, isTyped: true, price })
    await this.phone.pass(1000)
  }

  async save(trouble: Trouble): Promise<void> {
    const page = await this.#open()
    const { review } = page
    if (!review) return
    const work = this.#work
    const { rows } = work
    for (const row of review.isLocked ? [] : review.rows) {
      const wanted = rows.get(keyOf(row))
      if (!row.isOwn && wanted?.bottles && !wanted.isOut) row.say({ isIn: true })
    }
    await this.#compare(review, work)
    testHand.read()
    const heard: string[] = []
    let booked = ''
    const saving = () => endReview(this.phone.app, page, review, () => this.#close())
    if (trouble === 'refused') await this.phone.pass()
    // What the server has taken it doesn't refuse later.
    const isTaken = trouble === 'refused' && this.#bookings(work).length > 0
    await this.phone.during(isTaken ? 'none' : trouble, APPLY, saving, () =>
      testHand.answer((asked) => {
        heard.push(asked)
        // Whole, it stands only there.
        if (asked === 'AIFeedbackBottomSheet') booked = (pageStack.top!.input as { subtitle: string }).subtitle
        return !/NOT saved|set up/.test(asked)
      }),
    )
    const told = testHand.read() || booked
    if (told.includes('stands on two rows')) return this.#join(review)
    const isRefused = heard.some((asked) => asked.includes('NOT saved'))
    work.isInDoubt = this.#page?.review !== review || review.isLocked
    if (this.#page?.review === review && review.entry.known === 'cameAsFirst') {
      this.#takeBack(work)
      return this.save('none')
    }
    this.#seePrices(work)
    // What nobody can name the server doesn't take.
    const isPart =
      told.startsWith('Saved') && [...rows.values()].some((one) => one.name === UNREAD && this.#isCounted(one))
    if (isPart || /^(All|Stock set)/.test(told)) {
      this.#isBooked(work)
      await this.#stays(work)
    } else if (told.includes('approv')) await this.#waits(work)
    else expect(told).not.toMatch(/^Saved/)
    if (isRefused) expect(this.#bookings(work)).toEqual([])
  }

  /** He alone can tell, where shelves have moved since. */
  async #compare({ entry }: ReviewState, work: Work) {
    await this.phone.until(entry.look())
    if (typeof entry.known === 'object') await this.phone.until(entry.say(this.#bookings(work).length > 0))
    if (entry.known === 'cameAsFirst') this.#takeBack(work)
  }

  /** What isn't there he puts right, and sends it anew. */
  async correct(which: number, bottles: number, trouble: Trouble) {
    const { review } = await this.#open()
    if (!review?.isLocked) return
    const work = this.#work
    await this.phone.until(review.entry.look())
    if (review.entry.known !== 'missing' || work.first) return
    work.first = structuredClone({ rows: work.rows, added: work.added })
    await this.phone.until(review.entry.correct())
    await this.type(which, bottles)
    await this.save(trouble)
  }

  /** It had arrived before he corrected it: he reads that, and says "Done". */
  #takeBack(work: Work) {
    const { rows, added } = work.first!
    for (const [key, one] of rows) work.rows.set(key, one)
    work.added.splice(0, work.added.length, ...added)
  }

  async #toPhotos(): Promise<StockSetupState> {
    const page = await this.#open()
    // With other pages it is another entry, and what he has sent before he corrected it may still come.
    if ([...this.works.values()].some(({ first }) => first)) await this.phone.pass()
    if (page.step === 'review' && !page.review?.isLocked) await this.back()
    return page
  }

  /** From the rows back to the photos, and from there out of it. */
  async back() {
    const page = await this.#open()
    // Without photos he throws nothing away, and isn't asked.
    const isLeaving = page.step === 'photos' && page.hasPhotos
    await this.phone.until(
      leaveSetup(this.phone.app, page, () => this.#close()),
      () => testHand.answer(() => true),
    )
    if (!isLeaving) return
    this.#forget(this.#reading)
    this.table = []
  }

  /** All bottles of one kind onto one row; the other goes. */
  async #join({ rows, added, removeEntry, changeEntry }: ReviewState) {
    const work = this.#work
    const onRow = ([key, wanted]: [string, Wanted]) => {
      const row = rows.find((one) => keyOf(one) === key)!
      return { wanted, type: (text: string) => row.type(text), drop: () => row.say({ isIn: false }) }
    }
    const all = [
      ...[...work.rows].map(onRow),
      ...work.added.map((wanted, at) => {
        const entry = added[at]!
        const type = (text: string) => changeEntry(() => entry.say({ quantity: text }))
        return { wanted, type, drop: () => removeEntry(entry) }
      }),
    ].filter(({ wanted }) => wanted.bottles)
    for (const one of all.toReversed()) {
      const { wanted } = one
      const isAdded = work.added.includes(wanted)
      if (!isAdded && wanted.productId && wanted.name === wanted.readName) continue
      const isIt = (other: Wanted) =>
        (wanted.productId && wanted.productId === other.productId) || isSame(other, wanted)
      const other = all.find((other) => other !== one && other.wanted.bottles && isIt(other.wanted))
      if (!other) continue
      other.wanted.bottles! += wanted.bottles!
      Object.assign(other.wanted, { isTyped: true })
      other.type(String(other.wanted.bottles))
      one.drop()
      wanted.isOut = true
      Object.assign(wanted, { bottles: undefined, isTyped: true })
      if (isAdded) work.added.splice(work.added.indexOf(wanted), 1)
    }
    await this.phone.pass(1000)
  }

  /** Leaves the page, and opens it anew. `goesOn`: his answer when he is asked whether to continue what was saved. */
  async comeBack(goesOn: boolean) {
    await this.#open()
    this.#close()
    await this.phone.pass(2000)
    const offered = await this.phone.until(this.phone.app.get(StockSetupDraftService).latestDraftFor(this.shopId))
    await this.#comeIn(goesOn)
    if (goesOn || !offered) return
    // What was in doubt may still arrive.
    await this.phone.pass()
    const reading = this.phone.world.get(Jobs).all.find(({ id }) => id === offered.jobId)!.result
    this.works.delete((reading as { session_id: string }).session_id)
  }

  restart = (isWarned: boolean) => this.phone.restart(isWarned)

  pass = () => this.phone.pass()

  /** A colleague does; with a minus he brings some. */
  sell(good: number, bottles: number) {
    const product = this.shop[good % this.shop.length]?.product
    if (product) this.shelves.others((shelves) => shelves.move(this.shopId, product.id, -bottles))
  }

  /** What came late has come: it must have changed nothing. */
  async close() {
    await this.phone.pass()
    // Of an earlier reading others have saved the pages since.
    for (const work of this.works.values()) if (work.isInDoubt) this.#once(work)
    this.#close()
  }

  /** What is read now. */
  get #reading() {
    return this.table.map(({ text }) => text).join()
  }

  get #work() {
    return this.works.get(this.#page?.review?.of.result.sessionId ?? '')!
  }

  #close() {
    this.#leaveReview()
    this.#review = undefined
    this.#leaveReview = () => {}
    this.#leave()
    this.#page = undefined
  }

  async #open(): Promise<StockSetupState> {
    const page = this.#page ?? (await this.#comeIn())
    if (page.review !== this.#review) {
      this.#leaveReview()
      this.#review = page.review
      this.#leaveReview = page.review?.start() ?? (() => {})
    }
    return page
  }

  async #comeIn(goesOn = true): Promise<StockSetupState> {
    const { app } = this.phone
    const page = new StockSetupState(app, { id: this.shopId, name: 'Main Road' }, {})
    this.#page = page
    this.#leave = page.start()
    await this.phone.until(resumeSetup(app, page), () => testHand.answer(() => goesOn))
    if (page.review && !this.#work) expect.fail('Rows come back that he has saved or thrown away')
    return page
  }

  async #row(which: number): Promise<[ReviewProduct?, Wanted?]> {
    const { review } = await this.#open()
    if (!review || review.isLocked || review.rows.length === 0) return []
    const row = review.rows[which % review.rows.length]!
    return [row, this.#work.rows.get(keyOf(row))]
  }

  /** The shop may have it already. */
  #isCalled(key: string, wanted: Wanted, name: string) {
    const own = this.shop.find(({ product }) => product.id === key)?.product
    const bottle = { name, size: `${ml(wanted)}ml${wanted.isShownAsCan ? ' can' : ''}` }
    // Of two that are one bottle it stays the one that it is.
    const isOwn = own && (own.name === name || isSame(own, bottle))
    const product = isOwn ? own : this.shop.find(({ product }) => isSame(product, bottle))?.product
    Object.assign(wanted, { name, size: (product ?? bottle).size, productId: product?.id })
  }

  #bookings = ({ since }: Work) => this.shelves.booked.slice(since)

  /** Once each, whatever comes late. */
  #once(work: Work) {
    const changed = this.#bookings(work).filter(({ change }) => change !== 0)
    for (const [productId, times] of Map.groupBy(changed, (one) => one.productId)) {
      const steps = times.map(({ change }) => change).join(', ')
      if (times.length > 1) expect.fail(`${this.#product(productId)?.name} was set ${times.length} times: ${steps}`)
    }
  }

  #isBooked(work: Work) {
    this.#once(work)
    const bookings = this.#bookings(work)
    const { rows, added } = work
    const isEmptied = (one: Wanted) => one.productId && one.bottles === 0 && this.#isCounted(one)
    const all = [...rows.values(), ...added].filter((one) => one.name !== UNREAD && (one.bottles || isEmptied(one)))
    for (const one of all) {
      const same = all.filter((other) => (one.productId ? one.productId === other.productId : isSame(one, other)))
      const counted = same.reduce((sum, { bottles = 0 }) => sum + bottles, 0)
      const isIt = (id: string) => (one.productId ? id === one.productId : isSame(this.#product(id)!, one))
      // Of a save that never arrived others may have sold just as many: then it stands there all the same.
      const stands = one.productId && this.shelves.bottles(this.shopId, one.productId)
      const booked = bookings.findLast(({ productId }) => isIt(productId))?.bottles ?? stands
      if (booked !== counted) expect.fail(`${one.name}: ${booked} were booked, and ${counted} counted`)
    }
    const booked = new Set(bookings.map(({ productId }) => productId))
    for (const id of new Set([...this.shop.map(({ product }) => product.id), ...booked])) {
      const product = this.#product(id)!
      const meant = [...rows.values(), ...added].filter((one) =>
        one.productId ? one.productId === id : booked.has(id) && isSame(product, one),
      )
      const typed = meant.map((one) => this.#typedPrice(one, id)).findLast(Boolean)
      const price = typed ?? this.prices.get(id) ?? meant.find(({ bottles }) => bottles)?.rate
      if (price && product.mrp !== price) expect.fail(`${product.name} costs ${product.mrp}, not ${price}`)
      if (product.mrp) this.prices.set(id, product.mrp)
    }
    // What is new on paper may have come with an earlier register, and be sold out by now.
    const counted = [...rows.values(), ...added].filter(({ bottles }) => bottles !== undefined)
    for (const { productId, change } of bookings) {
      const isCounted = counted.some((one) => !one.productId || one.productId === productId)
      if (change !== 0 && !isCounted) expect.fail(`${this.#product(productId)?.name}: ${change} came by themselves`)
    }
    this.#end(work)
  }

  /** Work on any of these pages; what may be in the books stays. Answers the last one. */
  #forget(reading: string): Work | undefined {
    const pages = reading.split(',')
    const found = [...this.works].filter(([other, { isInDoubt }]) => {
      return !isInDoubt && other.split(',').some((page) => pages.includes(page))
    })
    for (const [other] of found) this.works.delete(other)
    return found.at(-1)?.[1]
  }

  /** Its pages are dealt with. */
  #end(work: Work) {
    const [reading = ''] = [...this.works].find(([, one]) => one === work) ?? []
    work.isInDoubt = false
    this.#forget(reading)
    this.table = this.table.filter(({ text }) => !reading.split(',').includes(text))
  }

  /** Whoever types 0 leaves a row out, unless he has put it right, too. */
  #isCounted = ({ bottles, isTyped, name, readName, price }: Wanted): boolean =>
    bottles !== undefined && (bottles > 0 || !isTyped || name !== readName || price !== undefined)

  /** Typed for another bottle, it counts only where this one has none. */
  #typedPrice = (one: Wanted, id: string): number | undefined =>
    !one.isOut &&
    (one.productId || one.bottles || this.shop.some(({ product }) => isSame(product, one))) &&
    one.price &&
    !one.price.isPast &&
    (isSame(one.price.of, one) || !this.prices.has(id))
      ? one.price.mrp
      : undefined

  /** They go before the bottles, which may be refused. */
  #seePrices({ rows, added }: Work) {
    for (const one of [...rows.values(), ...added]) {
      const isIt = (product: Stocked['product']) =>
        one.productId ? product.id === one.productId : isSame(product, one)
      const { id = '', mrp } = this.#goods.find(isIt) ?? {}
      if (!mrp || !one.price || mrp !== this.#typedPrice(one, id)) continue
      this.prices.set(id, mrp)
      one.price.isSaved = true
    }
  }

  /** His manager finds it once, with all that he has counted. */
  async #waits(work: Work) {
    const { rows, added, waiting } = work
    await this.phone.pass()
    const counted = [...rows.values(), ...added].flatMap(({ bottles }) => bottles || [])
    const found = this.phone.world.get(SetupRecords).all.slice(waiting)
    const bottles = counted.reduce((sum, one) => sum + one, 0)
    // A price waits by itself.
    if (found.length > 0 || bottles > 0) expect(found.map((one) => one.total_quantity)).toEqual([bottles])
    this.#end(work)
  }

  /** A first try that comes late doesn't bring back what was sold since. */
  async #stays(work: Work) {
    for (const id of new Set(this.#bookings(work).map(({ productId }) => productId)))
      this.shelves.others((shelves) => shelves.move(this.shopId, id, -1))
    const { length } = this.shelves.booked
    await this.phone.pass()
    const late = this.shelves.booked.slice(length).find(({ change }) => change !== 0)
    if (late) expect.fail(`${this.#product(late.productId)?.name}: ${late.change} came back`)
  }

  /** Also what came with earlier registers. */
  get #goods() {
    return this.phone.world
      .get(Shelves)
      .of(this.shopId)
      .map(({ product }) => product)
  }

  #product = (id: string) => this.shelves.product(this.shopId, id)

  /** What somebody reads who looks at the pages. Of a product on two lines the first one with a number counts. */
  #onPaper(column: Column = 'opening'): Work {
    const rows = new Map<string, Wanted>()
    for (const { lines, text } of this.table) {
      for (const [at, line] of lines.entries()) {
        const { good } = line
        const bottles = countIn(line, column)
        const product = this.shop[good]?.product
        const key = product?.id ?? `${text} ${at + 1}`
        const known = rows.get(key)
        if (!known)
          rows.set(key, {
            ...(product ?? newGoods(good)),
            readName: (product ?? newGoods(good)).name,
            productId: product?.id,
            isShownAsCan: isShownAsCan(product),
            bottles,
            either: [bottles],
            rate: RATE,
          })
        else {
          known.bottles = known.bottles || (bottles ?? known.bottles)
          known.either = [...(known.either ?? []), bottles]
        }
      }
    }
    for (const { product } of this.shop) {
      if (!rows.has(product.id)) {
        const read = { readName: product.name, productId: product.id, bottles: undefined }
        rows.set(product.id, { ...product, ...read, isShownAsCan: isShownAsCan(product) })
      }
    }
    const waiting = this.phone.world.get(SetupRecords).all.length
    return { rows, column, added: [], since: this.shelves.booked.length, waiting, isInDoubt: false }
  }

  /** What he has put right on pages that lie there still, or on none. */
  #goOnWith({ rows, added, column }: Work): Work {
    const work = this.#onPaper(column)
    for (const [key, read] of work.rows) {
      const before = rows.get(key)
      if (!before || (before.rate && !read.rate)) continue
      const { name, isSizedByName, bottles, isTyped, price, isOut } = before
      const wanted = { ...read, isSizedByName, ...(isTyped && { bottles, isTyped }), price, isOut }
      if (name !== read.name) this.#isCalled(key, wanted, name)
      work.rows.set(key, wanted)
    }
    work.added.push(...added)
    return work
  }

  /** What the server reads. */
  #read(): JsonObject {
    const read = this.table.flatMap(({ lines }, page) =>
      lines.map(({ good, closing, ...cells }, at) => {
        const product = this.shop[good]?.product
        const { name, size } = product ?? newGoods(good)
        return {
          row_number: at + 1,
          page_number: page + 1,
          ...cells,
          closing_stock: closing,
          stock_quantity: cells.opening,
          brand_name: name,
          // Nobody writes "can" into a column of sizes.
          size: name.includes('ml') ? undefined : size.replace(/ can/i, ''),
          rate: RATE,
          ...(product
            ? { status: 'matched', product_id: product.id, matched_display_name: name }
            : { status: 'auto_create' }),
        }
      }),
    )
    const isRead = (id: string) => read.some((row) => 'product_id' in row && row.product_id === id)
    const missing = this.shop.flatMap(({ product: { id, name, size } }) =>
      isRead(id) ? [] : { status: 'missing', product_id: id, matched_display_name: name, size },
    )
    const all = this.shop.map(({ product: { id, ...about }, bottles }) => ({
      ...about,
      product_id: id,
      current_stock: bottles,
    }))
    // Some answers lack it.
    const known = this.#photos % 2 === 0 ? { all_products: all } : {}
    return {
      ...known,
      status: 'success',
      session_id: this.#reading,
      stock_column: 'opening',
      items: [...read, ...missing],
    }
  }
}

const LABEL = new Blob([await png({ width: 1, height: 1, data: new Uint8ClampedArray(3) })], { type: 'image/png' })
/** An empty cell says nothing, unless the rest of the line comes to 0. */
function countIn({ opening = 0, receipt = 0, sale = 0, closing = 0 }: Written, column: Column): number | undefined {
  const [figure, isNone] =
    column === 'opening'
      ? [opening, closing > 0 && closing + sale === receipt]
      : [closing, opening + receipt > 0 && opening + receipt === sale]
  return figure || (isNone ? 0 : undefined)
}
const newGoods = (good: number) => ({ name: NEW[good]!, size: NEW[good]!.includes('180ml') ? '180ml' : '750ml' })
/** "" for "Pint", and where nobody has written any. */
const ml = ({ size, name }: Bottle) => size.match(/[1-9]\d+/)?.[0] ?? name.match(/\d+/)?.[0] ?? ''
const isCan = ({ size, name }: Bottle) => /can/i.test(`${name} ${size}`)
/** Beside its size. */
const isShownAsCan = (product: Bottle | undefined) => product !== undefined && /\d/.test(product.size) && isCan(product)
const isSame = (a: Bottle, b: Bottle) => {
  const [one, other] = [a, b].map(({ name }) => name.toLowerCase().replace(/ can| \d+ml/g, ''))
  return one === other && a.name !== UNREAD && ml(a) === ml(b) && isCan(a) === isCan(b)
}
/** By its photo and line, wherever that lies among the others. */
const keyOf = ({ item, read }: ReviewProduct) =>
  item.productId ?? `${read.sessionId?.split(',')[item.pageNumber - 1]} ${item.rowNumber}`

/** Of brands that the shop may have in glass, too. */
const cans = fc.array(
  fc.record({
    name: fc.constantFrom('Old Fort', 'Old Fort Can'),
    size: fc.constantFrom('750ml Can', '180ml can'),
    category: fc.constant('Beer'),
    mrp: fc.constantFrom(120, 92.5),
    bottles: fc.nat(40),
  }),
  { maxLength: 2 },
)
const goods = fc.tuple(randomGoods, cans).map(([some, cans]) => [...some.slice(0, 4), ...cans])
const cell = fc.nat(30)
const price = fc.constantFrom(560, 600, 640.5)
const cells = { opening: cell, receipt: cell, sale: cell, closing: cell }
const written = fc.oneof(
  fc.record({ good: fc.nat(6), ...cells }, { requiredKeys: ['good'] }),
  // Sold out, and come today.
  fc.tuple(fc.nat(6), cell).map(([good, all]): Written => ({ good, opening: all, sale: all })),
  fc.tuple(fc.nat(6), cell).map(([good, all]): Written => ({ good, receipt: all, closing: all })),
)
const page = fc.array(written, { minLength: 1, maxLength: 4 })
const pages = fc.array(page, { minLength: 1, maxLength: 2 })

walk('the opening stock', {
  shop: fc.record({ goods, pages, person: fc.constantFrom(MANAGER, MANAGER, ASSISTANT) }),
  begin: async ({ goods, pages, person }) => {
    const keeper = new StockKeeper(onShelf(goods), await Handset.of(person))
    await keeper.register(pages)
    return keeper
  },
  steps: {
    register: [pages],
    addPage: [page],
    dropPage: [fc.nat(5)],
    type: [fc.nat(9), fc.nat(60)],
    remove: [fc.nat(9)],
    readColumn: [fc.constantFrom('opening', 'closing')],
    rename: [fc.nat(9), fc.constantFrom('Old Fort', 'Old Fort Gold', 'Old Fort Can', 'Palm Grove')],
    photographLabel: [fc.nat(9), fc.constantFrom('', ' Reserve', ' Gold'), fc.boolean()],
    reprice: [fc.nat(9), price],
    otherPrice: [fc.nat(4), price],
    addByHand: [
      fc.constantFrom('Old Fort', 'Old Fort Can', 'Palm Grove', 'Coral Bay'),
      fc.constantFrom('750ml', '180ml'),
      fc.nat(30),
      fc.option(price, { nil: undefined }),
    ],
    save: [troubles],
    back: [],
    comeBack: [fc.boolean()],
    correct: [fc.nat(9), fc.nat(60), troubles],
    restart: [fc.boolean()],
    pass: [],
    sell: [fc.nat(4), fc.integer({ min: -9, max: 9 })],
  },
  often: { register: 2, save: 3, sell: 2, type: 2, addByHand: 2 },
})
