import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { RememberedJob } from '#core/jobs/RememberedJob.ts'
import { type JsonFields, objectOf } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { failureOf } from '#core/server/failureOf.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { DAY_MS } from '#core/time/businessDay.ts'
import { withSize } from '#data/stock/stock/bottleSize.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { firstFew } from '../products/firstFew.ts'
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

type ShopName = { readonly id: string; readonly name: string }
/** A file is no JSON: it has to be chosen again once the app has ended. */
interface Sheet {
  readonly file: File
  readonly shop: ShopName
}

/** One spreadsheet of brands with their stock, booked once. Another file or shop is another import. */
export class BrandImport extends InApp {
  /** What the server has counted; undefined when its answer was lost. */
  result: BrandImportResult | undefined = undefined
  /** A long file takes minutes: whoever closes the app meanwhile and uploads it again would have its bottles twice. */
  #lying: RememberedJob | undefined
  #unkept: EntryId | undefined
  #sheet: Sheet | undefined

  readonly #sending = entryOf<Sheet, readonly KnownProduct[]>(
    this.app,
    {
      before: async ({ shop }) => (await this.#productsOf(shop))?.map(({ id, currentStock }) => ({ id, currentStock })),
      look: async ({ shop }, { before }) => {
        const now = await this.#productsOf(shop)
        return now && before && (grownSince(before, now) || false)
      },
      send: (sheet, id) => this.#send(sheet, id),
      onSaved: () => this.app.get(StockTaazgi).raise(),
    },
    {
      key: 'brand-import',
      write: async (kept) => {
        const before = kept?.tries.at(-1)?.before
        const { name = '', size = 0 } = this.#sheet?.file ?? {}
        if (!kept || !before) return this.#lying?.forget()
        const sent: SentImport = { id: kept.id, name, size, at: kept.savedAt.getTime(), before }
        await this.#lying?.keep(JSON.stringify(sent))
        // On a full phone it is only here.
        this.#unkept = (await this.#lying?.read()) === undefined ? kept.id : undefined
      },
      idThere: async () => this.#unkept ?? (await this.#readLying())?.id,
    },
  )

  constructor(app: App) {
    super(app)
    makeState(this, { result: observableRef })
  }

  get entry() {
    return this.#sending.entry
  }

  get saving(): SureSave {
    return this.#sending.saving
  }

  async upload(file: File, shop: ShopName) {
    if (!this.saving.locked) {
      this.#sheet = { file, shop }
      this.#lying = new RememberedJob(this.app, `brand-import|${shop.id}`)
      await this.#lookBack(this.#sheet)
    }
    return this.#sending.save(this.#sheet!)
  }

  #productsOf = ({ id }: ShopName) => this.app.get(ProductService).getAll(id)

  async #readLying(): Promise<SentImport | undefined> {
    const kept = await this.#lying?.read()
    return kept === undefined ? undefined : JSON.parse(kept)
  }

  /** Whether this very file was on its way when the app ended. */
  async #lookBack(request: Sheet): Promise<void> {
    const last = await this.#readLying()
    const { name, size } = request.file
    const now = this.app.platform.clock.now().getTime()
    if (!last || last.name !== name || last.size !== size || now - last.at >= DAY_MS) return
    const { id = this.entry.id, before } = last
    if (!last.id) await this.#lying?.keep(JSON.stringify({ ...last, id }))
    const first = { typed: {}, day: {}, request, before, since: new Date(last.at) }
    this.entry.goOn({ id, isInDoubt: true, tries: [first] })
  }

  async #send({ file, shop }: Sheet, id: EntryId) {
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

/**
 * What is new, or has more bottles than before: perhaps from this file, perhaps a delivery that a colleague has booked.
 * Somebody has to say. "": nothing has come.
 */
function grownSince(before: readonly KnownProduct[], now: readonly Product[]): string {
  const bottles = new Map(before.map(({ id, currentStock = 0 }) => [id, currentStock]))
  const grown = now.flatMap(({ id, name, size, currentStock = 0 }) => {
    const more = currentStock - (bottles.get(id) ?? 0)
    const called = withSize(name, size)
    return more > 0 ? `${called} +${more}` : bottles.has(id) ? [] : called
  })
  return firstFew(grown)
}

/** The spreadsheet that the server can read, with three rows to see how it is meant. */
export async function downloadBrandTemplate(app: App): Promise<ApiResponse<File>> {
  const reply = await app.get(ServerTransport).send({ method: 'GET', path: `${PATH}/template/download` })
  if (!reply.answered || reply.status !== 200 || reply.bytes.length === 0) return failureOf(reply, { isRead: true })
  const { status: statusCode, bytes, headers } = reply
  const data = new File([bytes], TEMPLATE, { type: headers.get('Content-Type') ?? '' })
  return new ApiResponse({ success: true, statusCode, data })
}
