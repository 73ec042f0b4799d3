import { InApp } from '#core/InApp.ts'
import type { Booking } from '#core/pending/Booking.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { BrandOnboardingService, type ChosenBrands } from './BrandOnboardingService.ts'
import type { OnboardingResult, SaasBrand, SaasBrandVariant } from './SaasBrand.ts'

const NOTHING: OnboardingResult = { onboardedBrands: 0, onboardedProducts: 0, errors: [] }

/** Of a brand the sizes that somebody has chosen. */
type ChosenBrand = Pick<SaasBrand, 'variants'>

/** How sizes of the catalogue get into a shop or the whole firm, once. */
export class BrandOnboarding extends InApp {
  /** What came of the last one, once it is saved. */
  result: OnboardingResult = NOTHING
  /** What of the choice was there before. */
  before: readonly ChosenBrand[] = []
  readonly #service = this.app.get(BrandOnboardingService)
  /** A colleague may have added one of them: sent once more, the server says it, and leaves alone what is there. */
  #mayBeOthers = false
  #hasAskedAgain = false

  readonly booking: Booking<ChosenBrands, readonly ChosenBrand[]> = {
    before: async (chosen) => {
      this.#mayBeOthers = false
      this.#hasAskedAgain = false
      return this.#see(chosen)
    },
    look: async (chosen, { before = [] }) => {
      const now = await this.#see(chosen)
      if (!now) return undefined
      const sizes = now.flatMap(({ variants }) => variants.filter(({ isOnboarded }) => isOnboarded))
      const inShop = new Set(sizes.map(({ id }) => id))
      if (!chosen.variantIds.every((id) => inShop.has(id))) return false
      // Only the catalogue tells what came of a lost answer.
      this.#take(whatCame(before, now, chosen), before)
      this.#mayBeOthers = this.result.onboardedProducts < chosen.variantIds.length
      return !this.#mayBeOthers || this.#hasAskedAgain
    },
    send: async (chosen, id, { before = [] }) => {
      this.#hasAskedAgain = this.#mayBeOthers
      const answer = await this.#service.onboardBrands(chosen, id)
      if (!answer.success) return answer
      const { data = NOTHING } = answer
      // "Nothing was added" may be the answer to the second of two tries that a browser made by itself. Only what was there
      // before the first one was added by somebody else.
      const saysNone = data.onboardedProducts === 0 && data.errors.length === 0
      const now = saysNone ? await this.#see(chosen) : undefined
      this.#take(now ? whatCame(before, now, chosen) : data, before)
      return answer
    },
    onSaved: () => this.app.get(StockTaazgi).raise(),
  }

  async #see({ shopId, variantIds }: ChosenBrands): Promise<readonly ChosenBrand[] | undefined> {
    const { data } = await this.#service.getAvailableBrands(shopId)
    const sizesOf = ({ variants }: SaasBrand) => variants.filter(({ id }) => variantIds.includes(id))
    return data?.map((brand) => ({ variants: sizesOf(brand) })).filter(({ variants }) => variants.length > 0)
  }

  #take(result: OnboardingResult, before: readonly ChosenBrand[]) {
    this.result = result
    this.before = before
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
    isOnboarded && !old.has(id) && [0, currentStock].includes(initialStocks?.[id] ?? 0)
  const came = now.map(({ variants }) => variants.filter(isNew)).filter((own) => own.length > 0)
  return { onboardedBrands: came.length, onboardedProducts: came.flat().length, errors: [] }
}

/** Why a refused one was refused, as the server says it anywhere in its answer. */
export function onboardingRefusal({ said, errors = {}, ...refusal }: ApiResponse): ApiResponse {
  const texts = ['shop_message', 'message', 'error', 'detail', 'reason'].map((key) => errors[key])
  const inErrors = texts.find((text): text is string => typeof text === 'string' && text !== '')
  return new ApiResponse({ ...refusal, said: said ?? inErrors })
}
