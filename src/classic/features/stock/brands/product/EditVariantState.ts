import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { typedPrice } from '#core/money/typedPrice.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { uponNow } from '#core/pending/uponNow.ts'
import { base64Of } from '#core/photos/base64Of.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { BrandEditService } from '#data/stock/brands/BrandEditService.ts'
import {
  type BrandVariantEditModel,
  editModelOf,
  isUpdated,
  updateOf,
  whyUnsaved,
} from '#data/stock/brands/BrandVariantEditModel.ts'
import { olderBrandTexts } from '#data/stock/brands/texts/index.ts'
import { LabelPhotos } from '#data/stock/products/LabelPhotos.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { packedSize } from '#data/stock/stock/bottleSize.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import type { PickedPhoto } from '#kit/photos/pickImage.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { brandTexts } from '../texts/index.ts'

/** More than any name has. */
const ALL = 500

type Figure = 'sellingPrice' | 'buyingPrice' | 'governmentDuty' | 'alcoholContent'
export type EditField = Figure | 'brandName' | 'description' | 'barcode'
type Typed = Readonly<Record<EditField, string>>

/** As it is typed. One that nobody knows is an empty field. */
const shown = (figure = 0) => (figure > 0 ? String(Math.round(figure * 100) / 100) : '')

/** One product of the firm, as it is being changed. */
export class EditVariantState extends InApp {
  typed: Typed
  categoryId: string
  subcategoryId: string | undefined
  size: string
  isActive: boolean
  imageUrl: string | undefined
  /** In place of the picture that the product has. */
  image: PickedPhoto | undefined = undefined
  hasTried = false
  readonly saving: SureSave
  readonly labels: LabelPhotos
  readonly work: Work
  readonly choices
  /** Of the chosen category. Another one has another list: what comes late shows nowhere. */
  sizes: Load<readonly string[]>
  readonly #model: BrandVariantEditModel
  readonly #product: Product

  constructor(app: App, model: BrandVariantEditModel, product: Product) {
    super(app)
    this.#model = model
    this.#product = product
    this.saving = new SureSave(app)
    this.labels = new LabelPhotos(app, { ...product, name: model.brandName })
    this.typed = {
      brandName: model.brandName,
      description: model.description,
      sellingPrice: shown(model.sellingPrice),
      buyingPrice: shown(model.buyingPrice),
      governmentDuty: shown(model.governmentDuty),
      alcoholContent: shown(model.alcoholContent),
      barcode: model.barcode,
    }
    this.categoryId = model.categoryId
    this.subcategoryId = model.subcategoryId
    this.size = model.size
    this.isActive = model.isActive
    this.imageUrl = model.imageUrl
    const service = app.get(BrandEditService)
    this.choices = new Load(app, async () => {
      const [categories, subcategories] = await Promise.all([service.getCategories(), service.getSubcategories()])
      if (!categories.data) return categories as ApiResponse<never>
      if (!subcategories.data) return subcategories as ApiResponse<never>
      return { categories: categories.data, subcategories: subcategories.data }
    })
    this.sizes = this.sizesOf(model.categoryId)
    this.work = new Work(() => {
      const { typed, categoryId, subcategoryId, size, isActive, image } = this
      return { ...typed, categoryId, subcategoryId, size, isActive, image: image?.path }
    })
    makeState(this, {
      saving: false,
      labels: false,
      choices: false,
      typed: observableRef,
      image: observableRef,
      sizes: observableRef,
    })
  }

  /** It stands in a category that the catalogue doesn't know, and keeps that with its size. */
  get isLegacy(): boolean {
    const { value } = this.choices
    const { categoryId } = this.#model
    return value !== undefined && categoryId !== '' && !value.categories.some(({ id }) => id === categoryId)
  }

  /** With the product's own one, which a category's list may lack: whoever changes a price keeps the size. */
  get offeredSizes(): readonly string[] {
    const { size } = this.#model
    const listed = this.sizes.value ?? []
    return size && !listed.some((one) => packedSize(one) === packedSize(size)) ? [...listed, size] : listed
  }

  /** Of those that are offered: the same size may be written in another way. */
  get offeredSize(): string | undefined {
    return this.size ? this.offeredSizes.find((one) => packedSize(one) === packedSize(this.size)) : undefined
  }

  get errors(): Readonly<Partial<Record<EditField | 'size', string>>> {
    if (!this.hasTried) return {}
    const t = this.app.get(Bhasha).of(brandTexts)
    const { required } = this.app.get(Bhasha).of(olderTexts)
    const figure = (field: Figure) =>
      this.typed[field].trim() && this.figureOf(field) === undefined ? t.invalid : undefined
    const price = (field: Figure) => {
      if (this.figureOf(field)) return undefined
      if (this.typed[field].trim()) return t.invalid
      // Nobody has to make one up that was never known.
      return this.#model[field] ? required : undefined
    }
    const noSize = this.offeredSizes.length > 0 ? t.sizeNeeded : t.categoryFirst
    return {
      brandName: this.typed.brandName.trim() ? undefined : t.nameRequired,
      sellingPrice: price('sellingPrice'),
      buyingPrice: price('buyingPrice'),
      governmentDuty: figure('governmentDuty'),
      alcoholContent: figure('alcoholContent'),
      size: this.isLegacy || this.offeredSize ? undefined : noSize,
    }
  }

  /** Why nothing can be sent; "" when it can. */
  get wrong(): string {
    if (!this.hasTried) return ''
    if (Object.values(this.errors).some(Boolean)) return this.app.get(Bhasha).of(brandTexts).checkMarked
    return whyUnsaved(this.app.get(Bhasha).of(olderBrandTexts), this.model).join('\n')
  }

  change(fields: Partial<Typed>) {
    this.typed = { ...this.typed, ...fields }
  }

  pickCategory(id: string) {
    if (id === this.categoryId) return
    this.categoryId = id
    this.subcategoryId = ''
    this.size = ''
    this.sizes = this.sizesOf(id)
    void this.sizes.load()
  }
  pickSubcategory(id: string) {
    this.subcategoryId = id
  }
  pickSize(size: string) {
    this.size = size
  }
  setActive(isActive: boolean) {
    this.isActive = isActive
  }
  setImage(image: PickedPhoto | undefined) {
    this.image = image
    this.imageUrl = undefined
  }

  /** Its brand and size, once it is saved. */
  async save(): Promise<string | undefined> {
    this.hasTried = true
    if (this.wrong) return undefined
    const { model, image } = this
    // A colleague may have given it a picture since.
    const picture = image && { image_base64: await base64Of(image.photo), image_url: undefined }
    let wanted = model
    let update = updateOf(model, this.#product)
    const products = this.app.get(ProductService)
    const find = async (name: string) => {
      const isIt = ({ id }: Product) => id === model.productId
      const { data } = await products.getProducts({ search: name, limit: ALL })
      if (!data) return undefined
      // A colleague may have given it another name.
      return { now: data.products.find(isIt) ?? (await products.getAll(undefined))?.find(isIt) }
    }
    const end = await this.saving.save(
      async (id) => {
        // Else whoever mends a barcode brings back the price from before a colleague's.
        const found = await find(this.#model.brandName)
        if (!found) return ApiResponse.notSent()
        const { now = this.#product } = found
        wanted = uponNow(model, this.#model, editModelOf(now))
        update = updateOf(wanted, now)
        return this.app.get(BrandEditService).updateProduct(model.productId, { ...update, ...picture }, id)
      },
      async () => {
        const found = await find(model.brandName)
        if (!found) return undefined
        const { now } = found
        // The same change again does no harm: where nothing is to be seen, it goes again.
        return { isDone: Boolean(now && isUpdated(now, update) && (!image || now.imageUrl !== this.#product.imageUrl)) }
      },
    )
    if (end !== 'saved') return undefined
    this.app.get(StockTaazgi).raise()
    return `${wanted.brandName} - ${wanted.size}`
  }

  private get model(): BrandVariantEditModel {
    const { brandName, description, barcode } = this.typed
    const sellingPrice = this.figureOf('sellingPrice') ?? 0
    // What is printed on the bottle, where anybody knows it.
    const mrp = sellingPrice === this.#model.sellingPrice ? 0 : Math.max(this.#product.mrp, this.labels.mrp)
    return {
      ...this.#model,
      brandName: brandName.trim(),
      description: description.trim(),
      categoryId: this.categoryId,
      subcategoryId: this.subcategoryId,
      size: this.size,
      sellingPrice,
      buyingPrice: this.figureOf('buyingPrice'),
      governmentDuty: this.figureOf('governmentDuty'),
      alcoholContent: this.figureOf('alcoholContent'),
      mrp: mrp || sellingPrice,
      barcode: barcode.trim(),
      imageUrl: this.image ? undefined : this.imageUrl,
      isActive: this.isActive,
    }
  }

  /** undefined for what can't be one. What nobody has touched is as exact as it was. */
  private figureOf(field: Figure): number | undefined {
    const [typed, before] = [this.typed[field], this.#model[field]]
    return typed === shown(before) ? before : typedPrice(typed)
  }

  private sizesOf(categoryId: string): Load<readonly string[]> {
    return new Load<readonly string[]>(this.app, async () =>
      categoryId ? this.app.get(BrandEditService).getSizesOf(categoryId) : [],
    )
  }
}
