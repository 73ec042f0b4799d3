/*
 * Plays a man who fills his shop from the catalogue and from a spreadsheet, in random steps and
 * with trouble on the line, and checks that no bottle is lost or comes twice. `choose` types
 * numbers into a selection page and compares what leaves the page with what the shelves booked.
 * `import` sends one file, again if need be, and only counts how its tries ended; `close` holds
 * those counts against the shelves. `typed` and the two counters live on between the steps.
 */
import fc from 'fast-check'
import { expect } from 'vitest'
import { ShopBrands } from '#backend/brands/ShopBrands.ts'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Load } from '#core/async/Load.ts'
import { Handset, type Trouble, tries, troubles } from '#core/randomDays/Handset.ts'
import { onShelf, randomGoods } from '#core/randomDays/randomGoods.ts'
import { ShelfWatch } from '#core/randomDays/ShelfWatch.ts'
import { walk } from '#core/randomDays/walk.ts'
import { BrandImport, downloadBrandTemplate } from '#data/stock/brands/BrandImport.ts'
import { BrandOnboardingService } from '#data/stock/brands/BrandOnboardingService.ts'
import { SelectionState } from './onboarding/SelectionState.ts'
// Loaded before the first day: the shop's clock runs on while the stand-in waits for them.
import 'read-excel-file/universal'
import 'write-excel-file/universal'

/**
 * His own phone is made for this number, and what the colleague takes in `#others` is done under
 * it, too.
 */
const MANAGER = '9000000003'
/** In the first row of the spreadsheet. */
const IN_FILE = { name: 'Lotus Lake Whisky', bottles: 24 }
/** Made once: each would be the same. */
let template: File | undefined

/** Brings brands into his shop: from the catalogue, and from a spreadsheet. */
class BrandKeeper {
  readonly phone: Handset
  readonly shelves: ShelfWatch
  readonly shopId: string
  /** Of the catalogue's sizes, what he has typed and not added. */
  readonly typed = new Map<string, number>()
  /**
   * Imports that ended as 'saved'. Those that ended without a clear answer count below; a refused
   * one counts in neither.
   */
  imports = 0
  doubtfulImports = 0

  constructor(goods: ReturnType<typeof onShelf>, phone: Handset) {
    this.phone = phone
    this.shopId = phone.world.get(Shops).all[0]!.id
    this.shelves = new ShelfWatch(phone.world)
    this.shelves.others((shelves) => shelves.fill(this.shopId, goods))
  }

  /** `beside`: which of them a colleague adds meanwhile, without bottles. */
  async choose(
    sizes: readonly (readonly [at: number, bottles: number])[],
    beside: number | undefined,
    trouble: Trouble,
  ) {
    const { phone, shopId, typed } = this
    const { app } = phone
    const brands = new Load(app, () => app.get(BrandOnboardingService).getAvailableBrands(shopId))
    await phone.until(brands.load())
    const page = new SelectionState(app, { shopId, brands, category: 'Whisky', range: '750ml (Full)' })
    const leave = page.entry.keepOnLeaving()
    await phone.until(page.entry.ready)
    const { available } = page
    // While the entry is locked he types nothing. The remainder keeps the place within the list:
    // with 3 sizes, 3 means the first again. With an empty list it is NaN, finds no size, and the
    // line after skips it.
    for (const [at, bottles] of page.entry.saving.locked ? [] : sizes) {
      const id = available[at % available.length]?.variant.id
      if (!id) continue
      page.type(id, String(bottles))
      // A number that doesn't make the size chosen isn't remembered, so nobody waits for its
      // bottles later.
      if (page.isChosen(id)) typed.set(id, bottles)
    }
    const taken = beside === undefined ? undefined : available[beside % available.length]?.variant.id
    if (taken) this.#others(taken)
    // Taken after the colleague's step and before the sending: the sums below count only what is
    // booked from here on.
    const before = this.shelves.booked.length
    if (page.chosenCount > 0) await phone.during(trouble, 'POST /api/inventory/saas-brands/onboard', () => page.add())
    // If another app runs by now, this page is gone and can't be asked, so `typed` is only
    // emptied. Otherwise each typed size must be still chosen or accounted for, and without
    // trouble none may be left.
    if (phone.app === app) {
      const left = [...typed.keys()].filter((id) => page.isChosen(id))
      if (trouble === 'none' && left.length > 0) expect.fail(`${left.length} sizes never came into the shop`)
      for (const [id, bottles] of typed) {
        // Still on the page: it stays in `typed`, and the next `choose` looks at it again.
        if (page.isChosen(id)) continue
        const booked = this.shelves.booked.slice(before).filter(({ productId }) => productId === this.#productOf(id))
        const sum = booked.reduce((all, { change }) => all + change, 0)
        const size = page.inShop.find(({ variant }) => variant.id === id)?.variant
        // The colleague may have added the size first. Then 12 typed bottles may book 0, as long
        // as the page now shows "12" as the stock of that size in the shop.
        const isAsked = size && page.stockOf(size) === String(bottles)
        if (sum !== bottles && !isAsked) expect.fail(`He has typed ${bottles}, ${sum} came, and the page is empty`)
        typed.delete(id)
      }
    } else typed.clear()
    leave()
  }

  /** `meanwhile`: so many bottles a colleague brings between his tries. */
  async import(tries: readonly Trouble[], meanwhile: number | undefined) {
    const { phone, shopId } = this
    const { app } = phone
    template ??= (await phone.until(downloadBrandTemplate(app)))!.data!
    const file = template
    const upload = new BrandImport(app)
    for (const trouble of tries) {
      if (typeof upload.entry.known === 'object') {
        // He looks at the shelf, and asks his colleagues.
        await phone.pass()
        // More arrivals than counted imports are his reason to say that the file came.
        await phone.until(upload.entry.say(this.#arrived > this.imports))
      }
      const send = () => upload.upload(file, { id: shopId, name: 'Main Road' })
      // 'refused' and 'saved' settle the import. No end at all stops the tries, and with any other
      // end he goes on to the next one.
      const end = await phone.during(trouble, 'POST /api/super-admin/brands/bulk-import', send)
      if (end === 'refused') return
      if (end === 'saved') {
        this.imports += 1
        return
      }
      // The app has died.
      if (!end) break
      if (meanwhile) this.deliver(meanwhile)
    }
    // Reached when the app died or the tries ran out: the file may have come or not.
    this.doubtfulImports += 1
  }

  /** A colleague adds another brand, or more bottles of one that the file has. */
  deliver(bottles: number) {
    const { world } = this.phone
    const line = this.shelves.others((shelves) =>
      shelves.of(this.shopId).find(({ product }) => product.name === IN_FILE.name),
    )
    // Only a brand that is already there gets the bottles. Otherwise the first size of a rum comes
    // in with none, and the number isn't used.
    if (line) this.shelves.others((shelves) => shelves.move(this.shopId, line.product.id, bottles))
    else this.#others(world.get(ShopBrands).brands.find(({ category }) => category === 'Rum')!.sizes[0]!.id)
  }

  restart = (isWarned: boolean) => this.phone.restart(isWarned)
  pass = () => this.phone.pass()

  async close() {
    await this.phone.pass()
    const { imports, doubtfulImports } = this
    // With 2 told and 1 in doubt, 2 or 3 arrivals are right. One would be a loss, and four a file
    // that came twice.
    const isRight = this.#arrived >= imports && this.#arrived <= imports + doubtfulImports
    if (!isRight) expect.fail(`The file came ${this.#arrived} times; told were ${imports}, in doubt ${doubtfulImports}`)
  }

  get #arrived() {
    // An arrival is a booking of exactly 24 bottles for a product with the name in the file.
    return this.shelves.booked.filter(
      ({ productId, change }) =>
        change === IN_FILE.bottles && this.shelves.product(this.shopId, productId)?.name === IN_FILE.name,
    ).length
  }

  /**
   * Undefined as long as the shop has no line for this size.
   */
  #productOf = (variantId: string) =>
    this.phone.world.get(ShopBrands).linesOf([this.shopId]).get(variantId)?.[0]?.product.id

  #others(variantId: string) {
    const { world } = this.phone
    this.shelves.others(() => world.get(ShopBrands).take(world.get(People).known(MANAGER), [this.shopId], variantId, 0))
  }
}

// The names of the steps are methods of `BrandKeeper`, and each list makes their arguments in
// order. Places run from 0 to 3 and typed bottles from 0 to 24, so zero is tried, too.
walk('brands that come into a shop', {
  shop: randomGoods,
  begin: async (goods) => new BrandKeeper(onShelf(goods), await Handset.of(MANAGER)),
  steps: {
    choose: [
      fc.array(fc.tuple(fc.nat(3), fc.nat(24)), { minLength: 1, maxLength: 3 }),
      fc.option(fc.nat(3), { nil: undefined }),
      troubles,
    ],
    import: [tries, fc.option(fc.integer({ min: 1, max: 24 }), { nil: undefined })],
    deliver: [fc.integer({ min: -24, max: 24 })],
    restart: [fc.boolean()],
    pass: [],
  },
  often: { import: 2 },
  mostSteps: 8,
})
