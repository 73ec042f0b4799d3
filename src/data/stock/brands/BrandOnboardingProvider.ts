import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { BrandOnboarding, onboardingRefusal } from './BrandOnboarding.ts'
import { BrandOnboardingService } from './BrandOnboardingService.ts'
import { freeVariants } from './catalogue.ts'
import type { OnboardingResult, SaasBrand } from './SaasBrand.ts'
import { olderBrandTexts } from './texts/index.ts'

/** The whole catalogue, and what is chosen from it for the firm. What the firm has already can't be chosen. */
export class BrandOnboardingProvider extends InApp {
  readonly list: Load<readonly SaasBrand[]>
  /** The sizes. */
  selected: ReadonlySet<string> = new Set()
  readonly #onboarding = new BrandOnboarding(this.app)
  readonly #sending = entryOf(this.app, this.#onboarding.booking)
  /** What came of the last one that was answered. */
  lastResult: OnboardingResult | undefined = undefined
  /** Why it wasn't whole. */
  error = ''

  constructor(app: App) {
    super(app)
    this.list = new Load(app, () => app.get(BrandOnboardingService).getAvailableBrands())
    makeState(this, { list: false, selected: observableRef, lastResult: observableRef })
  }

  get saving(): SureSave {
    return this.#sending.saving
  }

  get brands(): readonly SaasBrand[] {
    return this.list.value ?? []
  }

  /** Brands of which all that is missing is chosen. */
  get chosenBrands(): readonly SaasBrand[] {
    return this.brands.filter((brand) => {
      const free = freeVariants(brand)
      return free.length > 0 && free.every(({ id }) => this.selected.has(id))
    })
  }

  async loadBrands(): Promise<void> {
    await this.list.load()
    if (!this.list.hasFailed) this.select(() => [])
  }

  toggleBrand(brand: SaasBrand) {
    const free = freeVariants(brand).map(({ id }) => id)
    const isChosen = free.every((id) => this.selected.has(id))
    this.select((before) => (isChosen ? before.filter((id) => !free.includes(id)) : [...before, ...free]))
  }

  toggleVariant(brand: SaasBrand, variantId: string) {
    if (!freeVariants(brand).some(({ id }) => id === variantId)) return
    this.select((before) =>
      before.includes(variantId) ? before.filter((id) => id !== variantId) : [...before, variantId],
    )
  }

  /** "failed": `error` says why, and the choice is still there. "open": it wasn't sent, or nobody knows. */
  async onboardSelected(): Promise<'added' | 'failed' | 'open'> {
    const end = await this.#sending.save({
      brandIds: this.chosenBrands.map(({ id }) => id),
      variantIds: [...this.selected],
    })
    const { refusal } = this.saving
    if (end === 'refused' && refusal?.mayHaveArrived) {
      const bhasha = this.app.get(Bhasha)
      const failed = bhasha.configText('inventory.onboarding_failed')
      return this.fail(failureText(bhasha, onboardingRefusal(refusal), failed))
    }
    if (end !== 'saved') return 'open'
    const { result } = this.#onboarding
    runInAction(() => {
      this.lastResult = result
    })
    this.#sending.entry.beginAnew()
    const none = result.onboardedProducts === 0 ? [this.app.get(Bhasha).of(olderBrandTexts).noneCreated] : []
    const troubles = [...none, ...result.errors]
    if (troubles.length === 0) {
      this.select(() => [])
      return 'added'
    }
    // Some of it may be there now.
    await this.list.load()
    const free = new Set(this.brands.flatMap(freeVariants).map(({ id }) => id))
    this.select((before) => before.filter((id) => free.has(id)))
    return this.fail(troubles.join('\n\n'))
  }

  private fail(error: string): 'failed' {
    this.error = error
    return 'failed'
  }

  /** What may have arrived stays as it was sent. */
  private select(change: (before: readonly string[]) => readonly string[]) {
    if (!this.saving.locked) this.selected = new Set(change([...this.selected]))
  }
}
