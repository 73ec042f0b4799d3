/*
 * Lets random steps loose on the register's upload and checks after them that no page is lost,
 * doubled or sent unasked. Photographer carries out each step on real forms in two windows and
 * keeps its own account beside them: pages wanted, pages reported as sent, and pages last seen in
 * each form. look() holds the desk and the forms against that account and refreshes it, and
 * close() removes the troubles and sends until each wanted page has arrived.
 */
import fc from 'fast-check'
import { expect } from 'vitest'
import { Jobs } from '#backend/jobs/Jobs.ts'
import { Shops } from '#backend/shops/Shops.ts'
import type { App } from '#core/App.ts'
import { DeskWatch } from '#core/randomDays/DeskWatch.ts'
import { Handset, type Trouble, troubles } from '#core/randomDays/Handset.ts'
import { walk } from '#core/randomDays/walk.ts'
import { PAGE_SETS, type PageSet } from './planPhotoJobs.ts'
import { RegisterDaud } from './RegisterDaud.ts'
import { RegisterUpload } from './RegisterUpload.ts'

const MANAGER = '9000000003'
const JOBS = '/api/inventory/stocks/smart-setup/jobs'
/**
 * The clock time that a wait step, and each round of close(), lets pass.
 */
const READING_MS = 20_000

/** "beer 2": the third beer page in his gallery. */
const photoOf = (set: PageSet, at: number) => new File([`${set} ${at}`], 'image.jpg')

/**
 * A manager who sends pages of a shop's register from his gallery. In two windows, and he doesn't always remember which
 * ones he has chosen already.
 */
class Photographer {
  readonly phone: Handset
  readonly shopId: string
  /** Pages that were in a form when he tapped "send", or are in one now. */
  readonly wanted = new Set<string>()
  /** What he was told to be sent. */
  readonly sent = new Set<string>()
  readonly #desk: DeskWatch
  #forms: (RegisterUpload | undefined)[] = []
  /** What stands in each form, and in those that he has left: it comes back with the next one. */
  #shownIn: (readonly string[])[] = []
  /**
   * Emptied when the next form opens, after that form and the desk have been searched for these
   * pages.
   */
  #left: readonly string[] = []
  #second: App | undefined
  /**
   * Each unreadable job may cost close() one more round.
   */
  #blurred = 0

  constructor(phone: Handset) {
    this.phone = phone
    this.shopId = phone.world.get(Shops).all[6]!.id
    this.#desk = new DeskWatch(phone.world, this.shopId)
    // The order matters: the forms are left while they still belong to the old apps, and the
    // second window is forgotten before #app(1) is asked for, which then opens a new one. The
    // handler is also called once by hand for the first start.
    phone.onRestart = () => {
      for (const window of [0, 1]) this.leave(window)
      this.#second = undefined
      for (const window of [0, 1]) this.#app(window).get(RegisterDaud).start()
    }
    phone.onRestart()
  }

  async choose(window: number, set: PageSet, places: readonly number[]) {
    const form = await this.#form(window)
    if (!form) return
    await this.phone.until(form.choose(set))
    const photos = places.map((at) => photoOf(set, at))
    // The desk's watcher has to know each photo by its text before it can be sent.
    for (const photo of photos) await this.#desk.name(photo, await photo.text())
    // Adding may fail, for instance on a full phone. So what becomes wanted is read from the form
    // afterwards, not taken from the photos he tapped.
    await this.phone.until(form.add(photos).catch(() => 0))
    for (const page of await this.#shown(form)) this.wanted.add(page)
  }

  async remove(window: number, set: PageSet, at: number) {
    const form = await this.#form(window)
    const photo = form?.picked[set][at]
    if (!form || !photo) return
    await this.phone.until(form.remove(set, photo))
    const page = await photo.text()
    expect(await this.#shown(form)).not.toContain(page)
    // A page may also stand in the other window or come back from a form he left; then, or once it
    // is sent, removing it here doesn't make it unwanted.
    const isElsewhere = [...this.#left, ...(this.#shownIn[1 - window] ?? [])].includes(page)
    if (!isElsewhere && !this.sent.has(page)) this.wanted.delete(page)
  }

  async send(window: number, trouble: Trouble) {
    const form = await this.#form(window)
    if (!form?.canSend) return
    // Noted before sending, so the account covers just what stood in the form at the tap. If the
    // send fails, the form stays open and nothing counts as sent.
    const pages = await this.#shown(form)
    const isSent = await this.phone.during(trouble, `POST ${JOBS}`, () => form.send('not sent', 'sent elsewhere'))
    if (!isSent) return
    for (const page of pages) this.sent.add(page)
    this.leave(window)
  }

  leave(window: number) {
    this.#forms[window]?.leave()
    this.#forms[window] = undefined
    this.#left = [...this.#left, ...(this.#shownIn[window] ?? [])]
    this.#shownIn[window] = []
  }

  /** The server can't read the next ones. */
  blur() {
    this.#blurred += 1
    this.phone.world.get(Jobs).order({ path: JOBS, end: 'failed' })
  }

  fill = (isFull: boolean) => this.phone.fill(isFull)
  connect = (isOnline: boolean) => this.phone.connect(isOnline)
  restart = (isWarned: boolean) => this.phone.restart(isWarned)
  wait = () => this.phone.until(this.phone.clock.wait(READING_MS))

  async look() {
    // Every page at the desk is there once and was wanted at some time.
    const there = this.#desk.pages
    expect(there).toEqual([...new Set(there)])
    expect(there.filter((page) => !this.wanted.has(page))).toEqual([])
    for (const window of [0, 1]) {
      const form = this.#forms[window]
      const shown = form ? await this.#shown(form) : []
      expect(shown).toEqual([...new Set(shown)])
      this.#shownIn[window] = shown
    }
  }

  /** He makes room, goes where the network is, and sends what is left, and what couldn't be read. */
  async close() {
    this.phone.fill(false)
    this.phone.connect(true)
    await this.phone.restart()
    // Two blurred jobs allow eight rounds in all, and the ninth fails with the list of what is
    // missing. If nothing is wanted, no round is needed.
    for (let tries = 0; !this.#isOver; tries++) {
      expect(tries, `${[...this.wanted]} are wanted, there are ${this.#desk.pages}`).toBeLessThan(6 + this.#blurred)
      for (const set of PAGE_SETS) {
        const pages = [...this.wanted].filter((page) => page.startsWith(`${set} `))
        // A form lacking one set can't be sent, so a set without wanted pages gets its photo 0,
        // which choose() then makes wanted as well.
        await this.choose(0, set, pages.length > 0 ? pages.map((page) => Number(page.split(' ')[1])) : [0])
      }
      await this.send(0, 'none')
      await this.wait()
      await this.look()
    }
  }

  get #isOver(): boolean {
    const there = this.#desk.pages
    return [...this.wanted].every((page) => there.includes(page))
  }

  #shown = (form: RegisterUpload): Promise<readonly string[]> =>
    Promise.all(PAGE_SETS.flatMap((set) => form.chosen[set].map((photo) => photo.text())))

  /** As it is opened from the shop's stock, or for more pages. */
  async #form(window: number): Promise<RegisterUpload | undefined> {
    const known = this.#forms[window]
    if (known) return known
    const { shopId } = this
    const open = async (again: boolean) => {
      const form = new RegisterUpload(this.#app(window), { shopId, again })
      await this.phone.until(form.load())
      return form
    }
    // Opened the ordinary way first. If the register is already done, that form is left and one
    // for more pages takes its place.
    let form = await open(false)
    if (form.isDone) {
      form.leave()
      form = await open(true)
    }
    this.#forms[window] = form
    // Whatever stood in a form he left must be in the new one or have been uploaded: here a lost
    // page shows.
    const here = [...(await this.#shown(form)), ...this.#desk.uploaded]
    expect(here).toEqual(expect.arrayContaining([...this.#left]))
    this.#left = []
    return form
  }

  #app(window: number): App {
    if (window === 0) return this.phone.app
    this.#second ??= this.phone.openWindow()
    return this.#second
  }
}

/**
 * Four photos per set stay below the five beer pages that a form takes, and so few make repeated
 * choices common.
 */
const GALLERY = 4

const window = fc.nat(1)
const set = fc.constantFrom(...PAGE_SETS)
/**
 * The upper bound is included, so places run from 0 to 3.
 */
const place = fc.nat(GALLERY - 1)

walk('the stock register as pages', {
  shop: fc.constant({}),
  begin: async () => new Photographer(await Handset.of(MANAGER)),
  steps: {
    choose: [window, set, fc.uniqueArray(place, { minLength: 1, maxLength: 3 })],
    remove: [window, set, place],
    send: [window, troubles],
    leave: [window],
    blur: [],
    fill: [fc.boolean()],
    connect: [fc.boolean()],
    restart: [fc.boolean()],
    wait: [],
  },
  often: { choose: 4, send: 4, wait: 2 },
  mostSteps: 40,
})
