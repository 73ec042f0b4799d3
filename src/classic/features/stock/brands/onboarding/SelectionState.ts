import { observable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { keepTyped } from '#core/drafts/keepTyped.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { BrandOnboarding } from '#data/stock/brands/BrandOnboarding.ts'
import { type BrandRow, brandRows, freeVariants } from '#data/stock/brands/catalogue.ts'
import type { OnboardingResult, SaasBrandVariant } from '#data/stock/brands/SaasBrand.ts'
import { type AskedFigures, StockFigureRequests } from '#data/stock/stock/StockFigureRequests.ts'
import type { SelectionInput } from '../screens.ts'

const MOST_DIGITS = 6

/** As it stands in the field: "012" is 12. */
const cleaned = (typed: string): string => typed.replace(/^0+(?=\d)/, '').slice(0, MOST_DIGITS)

/** Sizes of one category: those that the shop takes, with their opening stock, and new figures for those it has. */
export class SelectionState extends InApp {
  search = ''
  /** Another one after each that has ended. */
  onboarding: BrandOnboarding
  readonly figures: StockFigureRequests
  readonly work: Work
  /** What is typed, by size. */
  private readonly chosen = observable.map<string, string>()
  private readonly edits = observable.map<string, string>()
  readonly #input: SelectionInput
  #stopKeeping = () => {}
  #isOpen = false

  constructor(app: App, input: SelectionInput) {
    super(app)
    this.#input = input
    this.onboarding = new BrandOnboarding(app)
    this.figures = new StockFigureRequests(app, input.shopId)
    const { chosen, edits } = this
    this.work = new Work(() => ({ chosen: Object.fromEntries(chosen), edits: Object.fromEntries(edits) }))
    makeState<this, 'chosen' | 'edits'>(this, {
      onboarding: observableRef,
      figures: false,
      chosen: false,
      edits: false,
    })
  }

  /** Begins with the opening stock that was typed when the app ended, or when he went back. The answer ends it. */
  start(): () => void {
    this.#isOpen = true
    void this.figures.waiting.load()
    this.#keepTyped()
    return () => {
      this.#isOpen = false
      this.#stopKeeping()
    }
  }

  #keepTyped() {
    const { shopId, category, range } = this.#input
    this.#stopKeeping()
    this.#stopKeeping = keepTyped(this.app, {
      form: `brands|${shopId}|${category}|${range}`,
      sure: this.onboarding.compared,
      work: this.work,
      isWhole: () => this.edits.size === 0,
      bringBack: (typed, isSent) => {
        const chosen = Object.entries(typed.object('chosen', ({ json }) => json) ?? {})
        const free = new Set(this.#input.brands.value?.flatMap(freeVariants).map(({ id }) => id))
        // A colleague may have added some of them: entered anew, their bottles might count twice.
        for (const [id, text] of chosen) if (isSent || free.has(id)) this.chosen.set(id, String(text))
      },
    })
  }

  /** Without one, the bottles would come into every shop of the firm. */
  get hasShop(): boolean {
    return this.#input.shopId !== undefined
  }

  get rows(): readonly BrandRow[] {
    const { brands, category, range } = this.#input
    return brandRows(brands.value ?? [], { category, range, search: this.search })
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
  async add(): Promise<OnboardingResult | undefined> {
    const { onboarding } = this
    const { shopId, brands } = this.#input
    const shown = this.rows.filter(({ variant }) => this.chosen.has(variant.id))
    const end = await onboarding.save({
      brandIds: [...new Set(shown.map(({ brand }) => brand.id))],
      variantIds: [...this.chosen.keys()],
      shopId,
      initialStocks: new Map([...this.chosen].map(([id, typed]) => [id, Number(typed)])),
    })
    if (end !== 'saved') return undefined
    const { result } = onboarding
    const isWhole = result.errors.length === 0 && (result.onboardedBrands > 0 || result.onboardedProducts > 0)
    const reloaded = brands.load()
    // After a yes the page closes; else he shall see what is there already.
    if (!isWhole) await reloaded
    // Typed once more, the bottles of what was added might count twice.
    const free = new Set(isWhole ? [] : brands.fresh?.flatMap(freeVariants).map(({ id }) => id))
    const left = [...this.chosen].filter(([id]) => free.has(id))
    runInAction(() => {
      this.chosen.clear()
      this.onboarding = new BrandOnboarding(this.app)
    })
    // It keeps what changes from now on: what wasn't added is typed anew for it.
    if (this.#isOpen) this.#keepTyped()
    runInAction(() => this.chosen.replace(left))
    return result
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
    return this.onboarding.saving.locked
  }
}
