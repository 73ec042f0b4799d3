import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { RememberedJob } from '#core/jobs/RememberedJob.ts'
import { type JsonFields, objectOf } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { ComparedSave } from '#core/pending/ComparedSave.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { failureOf } from '#core/server/failureOf.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { DAY_MS } from '#core/time/businessDay.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import type { Product } from '../products/Product.ts'
import { ProductService } from '../products/ProductService.ts'

const PATH = '/api/super-admin/brands'
const TEMPLATE = 'brand_template.xlsx'
/** A long file is read row by row before the answer begins. */
const SECONDS = 120
export type BrandImportResult = Readonly<ReturnType<typeof readImport>>
export type ImportedBrand = Readonly<ReturnType<typeof readImportedBrand>>

const readImport = (json: JsonFields) => ({
  totalRows: json.integer('total_rows') ?? 0,
  successCount: json.integer('success_count') ?? 0,
  errorCount: json.integer('error_count') ?? 0,
  errors: json.list('errors', (error) => ({
    row: error.integer('row') ?? 0,
    message: error.text('message') ?? '',
  })),
  importedBrands: json.list('imported_brands', readImportedBrand),
})

/** Cells of a spreadsheet come as texts or as numbers: one price must not make a whole import unreadable. */
const readImportedBrand = (json: JsonFields) => ({
  brandName: json.anyText('brand_name') ?? '',
  category: json.anyText('category') ?? '',
  size: json.anyText('size') ?? '',
  mrp: json.anyText('mrp') ?? '',
})

type KnownProduct = Pick<Product, 'id' | 'currentStock'> & Partial<Pick<Product, 'name' | 'size'>>

/** The file that was on its way, and what the shop had before. */
interface SentImport extends Pick<File, 'name' | 'size'> {
  /** The version before kept none. */
  readonly id?: EntryId
  readonly at: number
  readonly before: readonly KnownProduct[]
}

/** A product that is new, or has more bottles than before. */
interface GrownProduct {
  readonly id: string
  readonly name: string
  /** 0 where the server doesn't tell its bottles. */
  readonly more: number
}

/** One spreadsheet of brands with their stock, booked once. Another file or shop is another import. */
export class BrandImport extends InApp {
  /** What the server has counted; undefined when its answer was lost. */
  result: BrandImportResult | undefined = undefined
  /** Perhaps from this file, perhaps a delivery that a colleague has booked: somebody has to say. */
  grown: readonly GrownProduct[] = []
  readonly #compared: ComparedSave<readonly KnownProduct[]>
  /** A long file takes minutes: whoever closes the app meanwhile and uploads it again would have its bottles twice. */
  #sent: RememberedJob | undefined
  #isMissing = false

  constructor(app: App) {
    super(app)
    this.#compared = new ComparedSave(app)
    makeState(this, { result: observableRef, grown: observableRef })
  }

  get saving(): SureSave {
    return this.#compared.saving
  }

  async upload(file: File, shop: { readonly id: string; readonly name: string }) {
    const sent = new RememberedJob(this.app, `brand-import|${shop.id}`)
    this.#sent = sent
    if (!this.saving.locked) await this.lookBack(sent, file)
    const end = await this.#compared.save({
      see: () => this.app.get(ProductService).getAll(shop.id),
      send: (id) => this.send(file, shop, id),
      isDone: (now, before) => {
        const bottles = new Map(before.map(({ id, currentStock = 0 }) => [id, currentStock]))
        // New products prove nothing either: a colleague may have added them.
        const grown = now.flatMap(({ id, name, size, currentStock = 0 }) => {
          const more = Math.max(0, currentStock - (bottles.get(id) ?? 0))
          return more > 0 || !bottles.has(id) ? { id, name: `${name} ${size}`, more } : []
        })
        if (this.#isMissing) this.#compared.before = now
        runInAction(() => {
          this.grown = this.#isMissing ? [] : grown
        })
        const isInDoubt = grown.length > 0 && !this.#isMissing
        this.#isMissing = false
        return isInDoubt ? undefined : false
      },
    })
    if (end === 'saved') this.app.get(StockTaazgi).raise()
    if (end === 'saved' || end === 'refused') await sent.forget()
    return end
  }

  /** Somebody has said that `grown` isn't from this file. The first try may still come: both are one import. */
  async uploadAgain(file: File, shop: { readonly id: string; readonly name: string }) {
    this.#isMissing = true
    const end = await this.upload(file, shop)
    this.#isMissing = false
    return end
  }

  /** Somebody has said what became of it. */
  async forget(): Promise<void> {
    this.app.get(StockTaazgi).raise()
    await this.#sent?.forget()
  }

  private async lookBack(sent: RememberedJob, { name, size }: File): Promise<void> {
    const now = this.app.platform.clock.now().getTime()
    const kept = await sent.read()
    const last = kept && (JSON.parse(kept) as SentImport)
    const isSame = last && last.name === name && last.size === size && now - last.at < DAY_MS
    if (isSame) this.#compared.resume(last.id ?? this.saving.id, last.before)
    this.#compared.keep = () => {
      const before = (this.#compared.before ?? []).map(({ id, currentStock }) => ({ id, currentStock }))
      return sent.keep(JSON.stringify({ id: this.saving.id, name, size, at: now, before } satisfies SentImport))
    }
  }

  private async send(file: File, shop: { readonly id: string; readonly name: string }, id: EntryId) {
    const answer = await this.app.get(ApiClient).uploadFile(`${PATH}/bulk-import`, file, {
      additionalData: withRequestId({ shop_id: shop.id, shop_name: shop.name }, id),
      headSeconds: SECONDS,
      read: objectOf(readImport),
    })
    runInAction(() => {
      this.result = answer.data
    })
    // Who says yes without a word of what came in may be no server at all.
    return answer.success && !answer.data ? new ApiResponse<BrandImportResult>({ success: false }) : answer
  }
}

/** The spreadsheet that the server can read, with three rows to see how it is meant. */
export async function downloadBrandTemplate(app: App): Promise<ApiResponse<File>> {
  const reply = await app.get(ServerTransport).send({ method: 'GET', path: `${PATH}/template/download` })
  if (!reply.answered || reply.status !== 200 || reply.bytes.length === 0) return failureOf(reply, { isRead: true })
  const { status: statusCode, bytes, headers } = reply
  const data = new File([bytes], TEMPLATE, { type: headers.get('Content-Type') ?? '' })
  return new ApiResponse({ success: true, statusCode, data })
}
