import { makeAutoObservable, observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { normalizeBrandName } from '#data/stock/products/normalizeBrandName.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import type { NewProductOnboardForm, OnboardResult } from '#data/stock/smart-purchase/reviewCalls.ts'
import { readSize, sizeMl } from '#data/stock/stock/bottleSize.ts'

export interface Making {
  /** As the shop's list will name it, one way or another. */
  readonly names: readonly (string | undefined)[]
  readonly sizeMl: number
  /** See `readSize`. A can of it is another product. */
  readonly pack?: string
  /** Of the catalogue. */
  readonly brandId?: string
  readonly send: (id: EntryId) => Promise<ApiResponse<OnboardResult>>
  readonly onMade: (product: OnboardResult) => unknown
  readonly onRefused: (answer: ApiResponse | undefined) => unknown
}

interface Shop {
  readonly shopId: string
  /** What it had when the bill was opened. */
  readonly products: readonly Product[]
  /** What `keep` was given last, maybe by an earlier start of the app. */
  readonly tried: JsonObject
  readonly keep: (tried: JsonObject) => void
}

interface Tried {
  readonly id?: EntryId
  readonly others?: readonly string[]
}

interface Attempt {
  readonly sending: ReturnType<typeof entryOf<Making>>
  readonly making: Making
  /** Products that look like it and aren't it, by their ids. */
  readonly others: readonly string[]
  answer: ApiResponse<OnboardResult> | undefined
  found: OnboardResult | undefined
}

/**
 * Makes products that the shop lacks, one at a time for each row (or whatever else they are for). The server makes a
 * second one of a repeated call. So whatever was asked for before is looked up among the shop's products first: its
 * answer may be lost, the app may have ended, or another row of the bill is the same new bottle.
 */
export class NewProducts {
  private attempts: ReadonlyMap<object, Attempt> = new Map()
  /** What was typed for a product that isn't there yet. */
  readonly forms = new Map<object, NewProductOnboardForm>()
  readonly #app: App
  readonly #shop: Shop
  readonly #made: string[] = []
  /** The id and the `others` of each product that was asked for. Versions before kept the `others` alone. */
  #tried: JsonObject

  constructor(app: App, shop: Shop) {
    this.#app = app
    this.#shop = shop
    this.#tried = shop.tried
    makeAutoObservable<this, 'attempts'>(this, { attempts: observableRef, forms: false })
  }

  /** unknown: nobody knows whether the product was made. */
  stateOf(subject: object): 'idle' | 'saving' | 'unknown' {
    const state = this.attempts.get(subject)?.sending.saving.state
    return state === 'saving' || state === 'unknown' ? state : 'idle'
  }

  get isSaving(): boolean {
    return [...this.attempts.values()].some(({ sending }) => sending.saving.state === 'saving')
  }

  async make(subject: object, making: Making): Promise<void> {
    if (this.stateOf(subject) !== 'idle') return
    const lying = this.#tried[keyOf(making)]
    const tried = (Array.isArray(lying) ? { others: lying } : lying) as Tried | undefined
    const { others = this.#lookalikes(making) } = tried ?? {}
    const attempt = this.#attempt(making, others)
    const { entry } = attempt.sending
    const { id = entry.id } = tried ?? {}
    if (tried) {
      const first = { typed: {}, day: {}, request: making, before: others, since: this.#app.platform.clock.now() }
      entry.goOn({ id, isInDoubt: true, tries: [first] })
    }
    this.#keep({ ...this.#tried, [keyOf(making)]: { id, others } })
    this.begin(subject, attempt)
    await this.again(subject)
  }

  private begin(subject: object, attempt: Attempt) {
    this.attempts = new Map([...this.attempts, [subject, attempt]])
  }

  /** Looks whether it is there, and sends the same once more only when it isn't. */
  async again(subject: object): Promise<void> {
    const attempt = this.attempts.get(subject)
    if (!attempt) return
    const { sending, making } = attempt
    const { saving } = sending
    const end = await sending.save(making)
    if (end === undefined || end === 'unknown') return
    const answered = attempt.answer?.data?.productId ? attempt.answer.data : attempt.found
    const product = end === 'saved' ? (answered ?? (await this.#find(attempt))) : undefined
    if (!saving.isCurrent) return
    this.drop(subject)
    if (!product) {
      const { [keyOf(making)]: _, ...tried } = this.#tried
      this.#keep(tried)
      return void making.onRefused(saving.refusal ?? attempt.answer)
    }
    this.#made.push(product.productId)
    this.forms.delete(subject)
    await making.onMade(product)
  }

  private drop(subject: object) {
    this.attempts = new Map([...this.attempts].filter(([one]) => one !== subject))
  }

  #keep(tried: JsonObject) {
    this.#tried = tried
    this.#shop.keep(tried)
  }

  #lookalikes(making: Making): readonly string[] {
    return [...this.#shop.products.filter((product) => isMade(product, making)).map(({ id }) => id), ...this.#made]
  }

  #attempt(making: Making, others: readonly string[]): Attempt {
    const attempt: Attempt = {
      sending: entryOf<Making>(this.#app, {
        before: async () => others,
        look: () => this.#look(attempt),
        send: async (_, id) => {
          attempt.answer = await making.send(id)
          return attempt.answer
        },
      }),
      ...{ making, others },
      answer: undefined,
      found: undefined,
    }
    return attempt
  }

  async #look(attempt: Attempt): Promise<boolean | undefined> {
    const { making, others } = attempt
    const all = await this.#app.get(ProductService).getAll(this.#shop.shopId)
    const made = all?.find((one) => isMade(one, making) && !others.includes(one.id))
    attempt.found = made && { productId: made.id, brandName: made.displayName || made.name }
    return all && made !== undefined
  }

  /** The server has made it, and didn't say which one it is. */
  async #find(attempt: Attempt): Promise<OnboardResult | undefined> {
    await this.#look(attempt)
    return attempt.found
  }
}

const keyOf = ({ brandId, names, sizeMl, pack = '' }: Making): string =>
  `${brandId ?? normalizeBrandName(names[0] ?? '')} ${sizeMl}ml${pack}`

function isMade({ name, displayName, size, saasBrandId }: Product, making: Making): boolean {
  const names = making.names.flatMap((one) => (one ? normalizeBrandName(one) : []))
  const isNamed = [name, displayName].some((one) => one && names.includes(normalizeBrandName(one)))
  // Nobody may know the size of what another shop has.
  const isSized = making.sizeMl === 0 || sizeMl(size) === making.sizeMl
  // A can may be listed without that word, but no bottle with it.
  const packs = [size, displayName, name].map((text = '') => readSize(text).pack).filter(Boolean)
  const isPacked = packs.every((pack) => pack === making.pack)
  return isSized && isPacked && (isNamed || (making.brandId !== undefined && saasBrandId === making.brandId))
}
