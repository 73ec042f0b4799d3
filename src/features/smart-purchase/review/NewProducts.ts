import { makeAutoObservable, observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { normalizeBrandName } from '#data/brands/normalizeBrandName.ts'
import type { Product } from '#data/products/Product.ts'
import { ProductService } from '#data/products/ProductService.ts'
import { sizeMl } from '#data/products/sizeMl.ts'
import type { NewProductOnboardForm, OnboardResult } from '#data/smart-purchase/reviewCalls.ts'

/** All of a shop. */
const ALL = 4000

export interface Making {
  /** As the shop's list will name it, one way or another. */
  readonly names: readonly (string | undefined)[]
  readonly sizeMl: number
  /** Of the catalogue. */
  readonly brandId?: string
  readonly send: () => Promise<ApiResponse<OnboardResult>>
  readonly onMade: (product: OnboardResult) => unknown
  readonly onRefused: (answer: ApiResponse | undefined) => unknown
}

interface Attempt {
  readonly saving: SureSave
  readonly making: Making
  answer: ApiResponse<OnboardResult> | undefined
  found: OnboardResult | undefined
}

/**
 * Makes products that the shop lacks, one at a time for each row (or whatever else they are for). The server makes a
 * second one of a repeated call, so a lost answer is looked up among the shop's products first.
 */
export class NewProducts {
  private attempts: ReadonlyMap<object, Attempt> = new Map()
  /** What was typed for a product that isn't there yet. */
  readonly forms = new Map<object, NewProductOnboardForm>()
  readonly #app: App
  readonly #shopId: string
  /** What the shop had before, and what was made here. */
  readonly #known: Set<string>

  constructor(app: App, shopId: string, products: readonly Product[]) {
    this.#app = app
    this.#shopId = shopId
    this.#known = new Set(products.map(({ id }) => id))
    makeAutoObservable<this, 'attempts'>(this, { attempts: observableRef, forms: false })
  }

  /** unknown: nobody knows whether the product was made. */
  stateOf(subject: object): 'idle' | 'saving' | 'unknown' {
    const state = this.attempts.get(subject)?.saving.state
    return state === 'saving' || state === 'unknown' ? state : 'idle'
  }

  async make(subject: object, making: Making): Promise<void> {
    if (this.stateOf(subject) !== 'idle') return
    const saving = new SureSave(this.#app, this.#known)
    this.begin(subject, { saving, making, answer: undefined, found: undefined })
    await this.again(subject)
  }

  private begin(subject: object, attempt: Attempt) {
    this.attempts = new Map([...this.attempts, [subject, attempt]])
  }

  /** Looks whether it is there, and sends the same once more only when it isn't. */
  async again(subject: object): Promise<void> {
    const attempt = this.attempts.get(subject)
    if (!attempt) return
    const { saving, making } = attempt
    const end = await saving.save(
      async () => {
        attempt.answer = await making.send()
        return attempt.answer
      },
      () => this.#look(attempt),
    )
    if (end === undefined || end === 'unknown') return
    const answered = attempt.answer?.data?.productId ? attempt.answer.data : attempt.found
    const product = end === 'saved' ? (answered ?? (await this.#find(attempt))) : undefined
    if (!saving.isCurrent) return
    this.drop(subject)
    if (!product) return void making.onRefused(saving.refusal ?? attempt.answer)
    this.#known.add(product.productId)
    this.forms.delete(subject)
    await making.onMade(product)
  }

  private drop(subject: object) {
    this.attempts = new Map([...this.attempts].filter(([one]) => one !== subject))
  }

  async #look(attempt: Attempt) {
    const { data } = await this.#app.get(ProductService).getProducts({ shopId: this.#shopId, limit: ALL })
    const same = data?.products.filter((product) => isMade(product, attempt.making))
    const made = same?.find(({ id }) => !this.#known.has(id))
    attempt.found = made && { productId: made.id, brandName: made.displayName || made.name }
    return same
  }

  /** The server has made it, and didn't say which one it is. */
  async #find(attempt: Attempt): Promise<OnboardResult | undefined> {
    await this.#look(attempt)
    return attempt.found
  }
}

function isMade({ name, displayName, size, saasBrandId }: Product, making: Making): boolean {
  const names = making.names.flatMap((one) => (one ? normalizeBrandName(one) : []))
  const isNamed = [name, displayName].some((one) => one && names.includes(normalizeBrandName(one)))
  return sizeMl(size) === making.sizeMl && (isNamed || (making.brandId !== undefined && saasBrandId === making.brandId))
}
