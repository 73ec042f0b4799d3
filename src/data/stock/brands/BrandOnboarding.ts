import { InApp } from '#core/InApp.ts'
import { ComparedSave } from '#core/pending/ComparedSave.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { BrandOnboardingService, type ChosenBrands } from './BrandOnboardingService.ts'
import type { OnboardingResult, SaasBrand, SaasBrandVariant } from './SaasBrand.ts'

const NOTHING: OnboardingResult = { onboardedBrands: 0, onboardedProducts: 0, errors: [] }

/** Of a brand the sizes that somebody has chosen. */
type ChosenBrand = Pick<SaasBrand, 'variants'>

/** Brings sizes of the catalogue into a shop or the whole firm, once. Each try that has ended needs a new one. */
export class BrandOnboarding extends InApp {
  /** What came of it, once it is saved. */
  result: OnboardingResult = NOTHING
  readonly compared: ComparedSave<readonly ChosenBrand[]> = new ComparedSave(this.app)
  readonly #service = this.app.get(BrandOnboardingService)
  readonly #news = this.app.get(StockTaazgi)
  /** A colleague may have added one of them: sent once more, the server says it, and leaves alone what is there. */
  #mayBeOthers = false
  #hasAskedAgain = false

  get saving(): SureSave {
    return this.compared.saving
  }

  save(chosen: ChosenBrands) {
    const chosenIds = new Set(chosen.variantIds)
    const see = async () => {
      const { data } = await this.#service.getAvailableBrands(chosen.shopId)
      const sizesOf = ({ variants }: SaasBrand) => variants.filter(({ id }) => chosenIds.has(id))
      return data?.map((brand) => ({ variants: sizesOf(brand) })).filter(({ variants }) => variants.length > 0)
    }
    const areIn = (brands: readonly ChosenBrand[]) => {
      const sizes = brands.flatMap(({ variants }) => variants.filter(({ isOnboarded }) => isOnboarded))
      const inShop = new Set(sizes.map(({ id }) => id))
      return chosen.variantIds.every((id) => inShop.has(id))
    }
    const write = this.compared.save({
      see,
      send: async (id) => {
        this.#hasAskedAgain = this.#mayBeOthers
        const answer = await this.#service.onboardBrands(chosen, id)
        if (answer.success) await this.take(answer.data ?? NOTHING, chosen, see)
        return answer
      },
      isDone: (now, before) => {
        if (!areIn(now)) return false
        // Only the catalogue tells what came of a lost answer.
        this.result = whatCame(before, now, chosen)
        this.#mayBeOthers = this.result.onboardedProducts < chosen.variantIds.length
        return !this.#mayBeOthers || this.#hasAskedAgain
      },
    })
    return this.#news.after(write)
  }

  /**
   * "Nothing was added" may be the answer to the second of two tries that a browser made by itself. Only what was there
   * before the first one was added by somebody else.
   */
  private async take(
    result: OnboardingResult,
    chosen: ChosenBrands,
    see: () => Promise<readonly ChosenBrand[] | undefined>,
  ): Promise<void> {
    const saysNone = result.onboardedProducts === 0 && result.errors.length === 0
    const now = saysNone ? await see() : undefined
    this.result = now ? whatCame(this.compared.before ?? [], now, chosen) : result
  }
}

/** What of the choice wasn't in the shop before. With other bottles than were chosen, a colleague has added it meanwhile. */
function whatCame(
  before: readonly ChosenBrand[],
  now: readonly ChosenBrand[],
  { initialStocks }: ChosenBrands,
): OnboardingResult {
  const old = new Set(before.flatMap(({ variants }) => variants.flatMap((one) => (one.isOnboarded ? one.id : []))))
  const isNew = ({ id, isOnboarded, currentStock }: SaasBrandVariant) =>
    isOnboarded && !old.has(id) && [0, currentStock].includes(initialStocks?.get(id) ?? 0)
  const came = now.map(({ variants }) => variants.filter(isNew)).filter((own) => own.length > 0)
  return { onboardedBrands: came.length, onboardedProducts: came.flat().length, errors: [] }
}

/** Why a refused one was refused, as the server says it anywhere in its answer. */
export function onboardingRefusal({ said, errors = {}, ...refusal }: ApiResponse): ApiResponse {
  const texts = ['shop_message', 'message', 'error', 'detail', 'reason'].map((key) => errors[key])
  const inErrors = texts.find((text): text is string => typeof text === 'string' && text !== '')
  return new ApiResponse({ ...refusal, said: said ?? inErrors })
}
