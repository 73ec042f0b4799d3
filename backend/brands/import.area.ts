/*
 * Offers a sample spreadsheet for download and takes a filled one back as stock for one shop. An
 * upload is parsed into rows, each row is checked on its own, and only then are the good ones put
 * on the shelves, one after another. A faulty row is reported and left out without stopping the
 * rest. The order of the columns ties both routes together, since cells are read by position.
 */
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import { done, refuse } from '../answers.ts'
import { area } from '../area.ts'
import { may } from '../people/rights.ts'
import { Shops } from '../shops/Shops.ts'
import type { Product } from '../stock/demoGoods.ts'
import { Shelves } from '../stock/Shelves.ts'

const PATH = '/api/super-admin/brands'
const XLSX = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

/**
 * The order is the contract: an uploaded cell gets its name from its place here, and the heading
 * in the file is never compared. Whoever moves a column must move it in the sample rows too.
 */
const COLUMNS = [
  'brand_name',
  'description',
  'category',
  'subcategory',
  'size',
  'alcohol_content',
  'mrp',
  'government_duty',
  'buying_price',
  'selling_price',
  'barcode',
  'origin_country',
  'notes',
  'stock_quantity',
] as const
type Row = Readonly<Record<(typeof COLUMNS)[number], string | number>>

const SAMPLE = [
  ['Lotus Lake Whisky', '', 'Whisky', 'Regular', 750, 42.8, 640, 0, 510, 640, '', 'India', '', 24],
  ['Lotus Lake Whisky', '', 'Whisky', 'Regular', 180, 42.8, 165, 0, 130, 165, '', 'India', '', 48],
  ['Harbour Light Beer', '', 'Beer', 'Mild', 650, 5, 175, 0, 140, 175, '', 'India', 'Cold store', 12],
]

/** Brands from a spreadsheet. Sent twice, its bottles come twice. */
export default area((api, world) => {
  api.get(`${PATH}/template/download`, async (c) => {
    world.who(c)
    // Loaded on request, so that the server starts without the spreadsheet writer.
    const { default: write } = await import('write-excel-file/universal')
    const file = await write([
      COLUMNS.map((value) => ({ value })),
      ...SAMPLE.map((row) => row.map((value) => ({ value }))),
    ]).toBlob()
    return new Response(file, { headers: { 'Content-Type': XLSX } })
  })

  api.post(`${PATH}/bulk-import`, async (c) => {
    const me = world.who(c)
    if (!may(me, 'manageProducts')) refuse(403, 'Only a manager can import brands')
    const form = await c.req.raw.formData().catch(() => refuse(400, 'The body is no form'))
    const shopId = world.get(Shops).of(me, form.get('shop_id')).id
    const file = form.get('file')
    if (!(file instanceof File)) refuse(400, 'file is missing')
    const rows = await readRows(file)
    const errors: { row: number; message: string }[] = []
    // The index counts data rows from 0, so the first one is reported as row 2, the number it has
    // in the sheet.
    const imported = rows.filter((row, at) => {
      const message = faultOf(row)
      // The first row has the names of the columns.
      if (message) errors.push({ row: at + 2, message })
      return !message
    })
    for (const row of imported) stock(me.shopIds, shopId, row)
    return done({
      total_rows: rows.length,
      success_count: imported.length,
      error_count: errors.length,
      errors,
      imported_brands: imported,
      message: `${imported.length} brands imported`,
    })
  })

  // Reuses a product that any of these shops already has under the same name, whatever its case,
  // and the same millilitres. Such a product keeps its own MRP and category, and the row adds only
  // its bottles.
  function stock(shopIds: readonly string[], shopId: string, row: Row): void {
    const shelves = world.get(Shelves)
    const [name, ml] = [String(row.brand_name).trim(), sizeMl(String(row.size))]
    const isIt = (product: Product) => product.name.toLowerCase() === name.toLowerCase() && sizeMl(product.size) === ml
    const known = shopIds.flatMap(shelves.of).find(({ product }) => isIt(product))?.product
    const mrp = Number(row.mrp)
    const product = known ?? {
      id: crypto.randomUUID(),
      name,
      brand: name,
      size: `${ml}ml`,
      category: String(row.category),
      mrp,
    }
    // A product found in another shop may not stand in this one yet, so it gets its place before
    // its bottles are added.
    if (!shelves.of(shopId).some((line) => line.product.id === product.id)) shelves.stand(shopId, product)
    shelves.move(shopId, product.id, Number(row.stock_quantity))
  }
})

async function readRows(file: File): Promise<Row[]> {
  const { readSheet } = await import('read-excel-file/universal')
  // The first row is dropped unread. Cells that are empty or lacking become empty text, so no
  // field of a row is ever null.
  const [, ...rows] = await readSheet(await file.arrayBuffer()).catch(() => refuse(400, 'This is no Excel file'))
  return rows.map((cells) => Object.fromEntries(COLUMNS.map((name, at) => [name, cells[at] ?? ''])) as Row)
}

function faultOf({ brand_name, size, mrp, stock_quantity }: Row): string | undefined {
  if (!String(brand_name).trim()) return 'Brand name is missing'
  if (!sizeMl(String(size))) return 'Size is missing'
  // Written as a negation so that NaN fails too: "abc" is refused just like 0 or an empty cell. An
  // empty stock cell, however, counts as 0 and passes.
  if (!(Number(mrp) > 0)) return 'MRP must be more than 0'
  if (!Number.isInteger(Number(stock_quantity)) || Number(stock_quantity) < 0) return 'Stock must be a whole number'
  return undefined
}
