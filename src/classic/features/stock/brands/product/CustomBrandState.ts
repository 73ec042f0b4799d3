/*
 * Keeps a brand that the catalogue lacks while somebody types it: its texts, a photo and a row of
 * strings for each size. The entry reads these as plain fields, can bring them back later, and
 * asks for the finished request when it sends, which is where strings turn into numbers and the
 * photo into base64. The sizes hang on the category, so another category empties them. save() goes
 * through to the entry only when the form is whole or a save is already locked.
 */
import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { typedPrice } from '#core/money/typedPrice.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { KeptPhoto } from '#core/pending/KeptPhoto.ts'
import { base64Of } from '#core/photos/base64Of.ts'
import { subcategoriesFor } from '#data/stock/brands/BrandMetadata.ts'
import { BrandOnboardingService } from '#data/stock/brands/BrandOnboardingService.ts'
import { type CustomBrand, customBrandBooking, customSizes } from '#data/stock/brands/CustomBrand.ts'
import type { PickedPhoto } from '#kit/photos/pickImage.tsx'

/** One size, as it is typed. */
export class VariantForm {
  size = ''
  duty = ''
  cost = ''
  price = ''

  constructor() {
    makeState(this)
  }

  change(fields: Partial<Omit<VariantForm, 'change' | 'problemOf'>>) {
    Object.assign(this, fields)
  }

  /**
   * Duty may stay empty, cost and price may not: an empty cost gives 'required', an empty duty
   * undefined. Whatever is typed must be readable to typedPrice, duty included.
   */
  problemOf(field: 'duty' | 'cost' | 'price'): 'required' | 'invalid' | undefined {
    if (!this[field]) return field === 'duty' ? undefined : 'required'
    return typedPrice(this[field]) === undefined ? 'invalid' : undefined
  }
}

/** A brand that the catalogue lacks, as it is typed. */
export class CustomBrandState extends InApp {
  name = ''
  description = ''
  categoryId = ''
  subcategoryId = ''
  image: PickedPhoto | undefined = undefined
  variants: readonly VariantForm[] = [new VariantForm()]
  /** What is wrong shows only then. */
  hasTried = false
  readonly metadata
  readonly entry: Entry<CustomBrand>

  constructor(app: App) {
    super(app)
    this.metadata = new Load(app, () => app.get(BrandOnboardingService).getBrandMetadata())
    this.entry = new Entry(app, {
      form: 'custom-brand',
      typed: {
        read: () => this.#typed,
        bringBack: this.#bringBack,
        photosIn: (typed) => [typed.text('image') || []].flat(),
        isWhole: () => this.image?.path !== '',
      },
      waits: true,
      day: 'none',
      request: this.#request,
      ...customBrandBooking(app),
    })
    // image and variants are watched by reference, so only a new value is noticed: hence
    // addVariant and removeVariant build a new array instead of changing the old one.
    makeState(this, { metadata: false, entry: false, image: observableRef, variants: observableRef })
  }

  get saving() {
    return this.entry.saving
  }

  get #typed() {
    const { name, description, categoryId, subcategoryId, image, variants } = this
    const sizes = variants.map(({ size, duty, cost, price }) => ({ size, duty, cost, price }))
    return { name, description, categoryId, subcategoryId, image: image?.path, variants: sizes }
  }

  /**
   * A field and not a method: fields are set right after super(), so the constructor can already
   * hand it to the entry, bound to this object. A text that is missing comes back as ''.
   */
  #bringBack = (typed: JsonFields, [image]: readonly KeptPhoto[]) => {
    const textsIn = <Key extends string>(json: JsonFields, ...keys: Key[]) =>
      Object.fromEntries(keys.map((key) => [key, json.text(key) ?? ''])) as Record<Key, string>
    Object.assign(this, textsIn(typed, 'name', 'description', 'categoryId', 'subcategoryId'), {
      image,
      hasTried: false,
    })
    // isWhole calls problemOf on the rows, so plain objects wouldn't do here.
    this.variants = typed.list('variants', (one) =>
      Object.assign(new VariantForm(), textsIn(one, 'size', 'duty', 'cost', 'price')),
    )
  }

  get categories() {
    return this.metadata.value?.categories.filter(({ isActive }) => isActive) ?? []
  }
  get subcategories() {
    return this.categoryId ? subcategoriesFor(this.metadata.value?.subcategories ?? [], this.categoryId) : []
  }

  /** The sizes that no other variant of the brand has. */
  sizesFor(variant: VariantForm): readonly string[] {
    if (!this.categoryId) return []
    // Its own size doesn't count as taken, else the row's choice would vanish from its own list.
    const taken = this.variants.flatMap((one) => (one === variant ? [] : one.size))
    const category = this.categories.find(({ id }) => id === this.categoryId)?.name ?? ''
    return customSizes(category).filter((size) => !taken.includes(size))
  }

  change(fields: Partial<Pick<CustomBrandState, 'name' | 'description' | 'subcategoryId' | 'image'>>) {
    Object.assign(this, fields)
  }

  /** Its sizes are others. */
  pickCategory(id: string) {
    if (id === this.categoryId) return
    this.categoryId = id
    this.subcategoryId = ''
    // Duty, cost and price stay as typed; isWhole is false until the rows have sizes again.
    for (const variant of this.variants) variant.size = ''
  }

  addVariant() {
    this.variants = [...this.variants, new VariantForm()]
  }
  removeVariant(variant: VariantForm) {
    this.variants = this.variants.filter((one) => one !== variant)
  }

  get isWhole(): boolean {
    const { name, categoryId, variants } = this
    const isPriced = (one: VariantForm) => !(one.problemOf('duty') || one.problemOf('cost') || one.problemOf('price'))
    return Boolean(name.trim() && categoryId && variants.every((one) => one.size && isPriced(one)))
  }

  /** "wrong": nothing was sent. */
  async save() {
    this.hasTried = true
    // A locked save goes to the entry even when the fields are not whole.
    return this.saving.locked || this.isWhole ? this.entry.save() : 'wrong'
  }

  /**
   * The fallback to 0 is there for a duty left empty, as isWhole lets no unreadable figure and no
   * empty cost or price through.
   */
  #request = async (): Promise<CustomBrand> => {
    const { name, description, categoryId, subcategoryId, image, variants } = this
    return {
      name: name.trim(),
      description: description.trim(),
      categoryId,
      subcategoryId: subcategoryId || undefined,
      image: image && (await base64Of(image.photo)),
      variants: variants.map(({ size, duty, cost, price }) => ({
        size,
        duty: typedPrice(duty) ?? 0,
        cost: typedPrice(cost) ?? 0,
        price: typedPrice(price) ?? 0,
      })),
    }
  }
}
