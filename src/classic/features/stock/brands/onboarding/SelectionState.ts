import { observable, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { Entry } from '#core/pending/Entry.ts'
import { compareText } from '#core/text/compareText.ts'
import { typedCount } from '#core/text/typedCount.ts'
import { BrandOnboarding } from '#data/stock/brands/BrandOnboarding.ts'
import type { ChosenBrands } from '#data/stock/brands/BrandOnboardingService.ts'
import { type BrandRow, brandRows, shownBrand } from '#data/stock/brands/catalogue.ts'
import type { OnboardingResult, SaasBrand, SaasBrandVariant } from '#data/stock/brands/SaasBrand.ts'
import { type AskedFigures, StockFigureRequests } from '#data/stock/stock-changes/StockFigureRequests.ts'
import type { SelectionInput } from '../screens.ts'

const MOST_DIGITS = 6

/** As it stands in the field: "012" is 12. */
const cleaned = (typed: string): string => typed.replace(/^0+(?=\d)/, '').slice(0, MOST_DIGITS)

export interface AddedBrands extends OnboardingResult {
  /** Their names; the shop hasn't got them. */
  readonly missing: string
  /** A colleague has added them meanwhile, and the typed bottles aren't there: they can be asked for. */
  readonly others: string
}

/** Sizes of one category: those that the shop takes, with their opening stock, and new figures for those it has. */
export class SelectionState extends InApp {
  search = ''
  /** Opening stock of what the shop takes. It begins anew after each that has ended. */
  readonly entry: Entry<ChosenBrands, BrandOnboarding['before']>
  readonly figures: StockFigureRequests
  /** What is typed, by size. */
  private readonly chosen = observable.map<string, string>()
  private readonly edits = observable.map<string, string>()
  readonly #input: SelectionInput
  readonly #onboarding = new BrandOnboarding(this.app)

  constructor(app: App, input: SelectionInput) {
    super(app)
    this.#input = input
    this.figures = new StockFigureRequests(app, input.shopId)
    const { chosen, edits } = this
    const { shopId, category, range, forDelivery, kind } = input
    this.entry = new Entry(app, {
      // Bottles that were typed elsewhere would go along, unseen.
      form: `brands|${shopId}|${category}|${range}${forDelivery ? '|delivery' : ''}${kind ? `|${kind}` : ''}`,
      typed: {
        read: () => ({ chosen: Object.fromEntries(chosen), edits: Object.fromEntries(edits) }),
        bringBack: this.#bringBack,
        isWhole: () => edits.size === 0,
      },
      waits: true,
      day: 'none',
      request: this.#request,
      ...this.#onboarding.booking,
    })
    makeState<this, 'chosen' | 'edits'>(this, { entry: false, figures: false, chosen: false, edits: false })
  }

  #bringBack = (typed: JsonFields, _: unknown, isInDoubt: boolean) => {
    const chosen = Object.entries(typed.object('chosen', ({ json }) => json) ?? {})
    const sizes = new Map(this.#input.brands.value?.flatMap(({ variants }) => variants).map((one) => [one.id, one]))
    this.chosen.clear()
    for (const [id, text] of chosen) {
      const size = sizes.get(id)
      if (isInDoubt || (size && !size.isOnboarded)) this.chosen.set(id, String(text))
      // A colleague has added it. Entered anew, its bottles might count twice, but they can be asked for.
      else if (size?.currentStock === 0 && Number(text) > 0) this.edits.set(id, String(text))
    }
  }

  #request = (): ChosenBrands => {
    const { shopId, brands } = this.#input
    const isChosen = ({ variants }: SaasBrand) => variants.some(({ id }) => this.chosen.has(id))
    return {
      brandIds: (brands.value ?? []).filter(isChosen).map(({ id }) => id),
      variantIds: [...this.chosen.keys()],
      shopId,
      initialStocks: Object.fromEntries([...this.chosen].map(([id, typed]) => [id, typedCount(typed) ?? 0])),
    }
  }

  /** Without one, the bottles would come into every shop of the firm. */
  get hasShop(): boolean {
    return this.#input.shopId !== undefined
  }

  get rows(): readonly BrandRow[] {
    const { brands, category, range, forDelivery } = this.#input
    const rows = brandRows(brands.value ?? [], { category, range, search: this.search })
    // A bill has names, and hundreds of brands stand here.
    return forDelivery ? rows.toSorted((a, b) => compareText(shownBrand(a.brand), shownBrand(b.brand))) : rows
  }
  get available(): readonly BrandRow[] {
    return this.rows.filter(({ variant }) => !variant.isOnboarded)
  }
  get inShop(): readonly BrandRow[] {
    return this.rows.filter(({ variant }) => variant.isOnboarded)
  }

  /** Also those that the search hides. */
  get chosenCount(): number {
    return this.chosen.size
  }
  get editCount(): number {
    return [...this.edits.values()].filter(Boolean).length
  }
  get hasAll(): boolean {
    return this.available.length > 0 && this.available.every(({ variant }) => this.chosen.has(variant.id))
  }

  find(text: string) {
    this.search = text
  }

  isChosen(id: string): boolean {
    return this.chosen.has(id)
  }
  openingOf(id: string): string {
    return this.chosen.get(id) ?? '0'
  }

  choose(id: string) {
    if (!this.isLocked && !this.chosen.has(id)) this.chosen.set(id, '0')
  }

  toggle(id: string) {
    if (this.isLocked) return
    if (!this.chosen.delete(id)) this.chosen.set(id, '0')
  }

  toggleAll() {
    if (this.isLocked) return
    const ids = this.available.map(({ variant }) => variant.id)
    if (this.hasAll) for (const id of ids) this.chosen.delete(id)
    else for (const id of ids) this.choose(id)
  }

  /** 0 keeps it chosen. */
  type(id: string, typed: string) {
    if (!this.isLocked && (this.chosen.has(id) || Number(typed) > 0)) this.chosen.set(id, cleaned(typed))
  }

  /** Below 0 it isn't chosen any more. */
  step(id: string, bottles: number) {
    if (bottles < 0) this.toggle(id)
    else if (!this.isLocked) this.chosen.set(id, cleaned(String(bottles)))
  }

  /** An emptied field says nothing. As 0 it would ask to write off the whole shelf. */
  isEdited(id: string): boolean {
    return Boolean(this.edits.get(id))
  }
  stockOf({ id, currentStock }: SaasBrandVariant): string {
    return this.edits.get(id) ?? String(currentStock)
  }

  /** The current figure is no change. */
  typeStock({ id, currentStock }: SaasBrandVariant, typed: string) {
    if (this.figures.isOpen(id)) return
    if (typed !== '' && Number(typed) === currentStock) this.edits.delete(id)
    else this.edits.set(id, cleaned(typed))
  }

  /** Nobody has fewer than none, whatever the books say. */
  stepStock({ id }: SaasBrandVariant, bottles: number) {
    if (!this.figures.isOpen(id)) this.edits.set(id, cleaned(String(Math.max(0, bottles))))
  }

  /** What came of it; undefined when it wasn't taken, or nobody knows. */
  async add(): Promise<AddedBrands | undefined> {
    const { brands } = this.#input
    const sent = [...this.chosen]
    if ((await this.entry.save()) !== 'saved') return undefined
    const { result } = this.#onboarding
    const isWhole = result.errors.length === 0 && result.onboardedProducts >= sent.length
    const reloaded = brands.load()
    // After a yes the page closes; else he shall see what is there already.
    if (!isWhole) await reloaded
    const ends = isWhole ? { missing: [], others: [] } : this.#missedOf(sent, result)
    runInAction(() => this.chosen.clear())
    // What wasn't added is typed anew for the next one.
    this.entry.beginAnew()
    runInAction(() => {
      this.chosen.replace(ends.missing)
      for (const [id, typed] of ends.others) this.edits.set(id, typed)
    })
    const namesOf = (ids: readonly (readonly [string, string])[]) => ids.map(([id]) => this.#nameOf(id)).join(', ')
    return { ...result, missing: namesOf(ends.missing), others: namesOf(ends.others) }
  }

  /** Of what was sent. Typed once more, the bottles of what was added might count twice. */
  #missedOf(sent: readonly (readonly [id: string, typed: string])[], { onboardedProducts }: OnboardingResult) {
    const { fresh } = this.#input.brands
    const sizes = new Map(fresh?.flatMap(({ variants }) => variants).map((size) => [size.id, size]))
    const before = this.#onboarding.before.flatMap(({ variants }) => variants)
    const wasThere = new Set(before.flatMap(({ id, isOnboarded }) => (isOnboarded ? id : [])))
    const missing = sent.filter(([id]) => !sizes.get(id)?.isOnboarded)
    // The server leaves alone what a colleague has added meanwhile.
    const hasOthers = onboardedProducts + missing.length < sent.length
    const others = sent.filter(([id, typed]) => {
      const { isOnboarded = false, currentStock = 0 } = sizes.get(id) ?? {}
      const isOthers = hasOthers || wasThere.has(id) || currentStock === 0
      return isOnboarded && Number(typed) > 0 && currentStock !== Number(typed) && isOthers
    })
    return { missing, others }
  }

  #nameOf(id: string): string {
    const brand = this.#input.brands.value?.find(({ variants }) => variants.some((size) => size.id === id))
    return brand ? `${shownBrand(brand)} ${brand.variants.find((size) => size.id === id)!.size}` : ''
  }

  /** undefined without a shop. Those that the search hides stay. */
  async updateStock(): Promise<AskedFigures | undefined> {
    if (!this.hasShop) return undefined
    const figures = this.inShop.flatMap(({ brand, variant: { id, size } }) => {
      const typed = this.edits.get(id)
      return typed ? { variantId: id, brandName: brand.name, size, quantity: Number(typed) } : []
    })
    return this.figures.ask(figures, (id) => runInAction(() => this.edits.delete(id)))
  }

  /** It is on its way, or may have arrived. */
  private get isLocked(): boolean {
    return this.entry.saving.locked
  }
}
