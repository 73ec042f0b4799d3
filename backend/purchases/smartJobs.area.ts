/*
 * Takes the pages of a bill and its gate passes as a job, and gives the rows of a finished one as
 * a spreadsheet. `jobCalls` gets the two functions that know about these papers: `uploadId` names
 * an upload by its content, and `read` collects the goods, has `readBill` compose the result and
 * stores the pages as pictures. The result stays with the job, where the export here and the
 * booking in smartApply.area.ts find it under the same path.
 */
import { sha256 } from '#core/ids/sha256.ts'
import { businessToday, readIsoDay } from '#core/time/businessDay.ts'
import { refuse } from '../answers.ts'
import { area } from '../area.ts'
import { MasterBrands } from '../brands/MasterBrands.ts'
import { Jobs } from '../jobs/Jobs.ts'
import { jobCalls } from '../jobs/jobCalls.ts'
import { Pictures } from '../media/Pictures.ts'
import type { Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import { Shelves } from '../stock/Shelves.ts'
import { Suppliers } from '../suppliers/Suppliers.ts'
import type { Row } from './oddBillRows.ts'
import { readBill } from './readBill.ts'
import { spreadsheet } from './spreadsheet.ts'

const PATH = '/api/inventory/purchases/smart-purchase/jobs'
/**
 * Holds for each paper by itself: 10 pages of bill and 10 of gate pass are accepted together.
 */
const MOST_PAGES = 10
const STAGES = ['queued', 'extracting_bill', 'extracting_gp', 'matching_brands']
/**
 * Both the heading and the order of the cells. Each name must be a key of the rows that `readBill`
 * gives.
 */
const COLUMNS = ['row_number', 'brand_name', 'size_ml', 'quantity_raw', 'quantity_bottles', 'duty_fee']

/**
 * A form field can also hold plain text, which is dropped here.
 */
const pagesOf = (form: FormData, name: string) => form.getAll(name).filter((page) => page instanceof File)

export default area((api, world) => {
  const read = async (form: FormData, from: Person) => {
    const shops = world.get(Shops)
    const shop = shops.of(from, form.get('shop_id'))
    const [bills, gatePasses] = [pagesOf(form, 'images'), pagesOf(form, 'gate_pass')]
    if (Math.max(bills.length, gatePasses.length) > MOST_PAGES) refuse(400, `At most ${MOST_PAGES} pages of each paper`)
    const shelves = world.get(Shelves)
    const goods = shelves.of(shop.id)
    // Keeps products that this shop has too out of `elsewhere`.
    const known = new Set(goods.map(({ product }) => product.id))
    const others = shops.all.filter(({ id, tenantId }) => tenantId === shop.tenantId && id !== shop.id)
    // Needs a catalogue of at least six brands, and at least one variant of the brand taken.
    const { id, name, variants } = world.get(MasterBrands).all.at(-6)!
    // The first page of the bill or, without one, of the gate pass. The invoice number is made
    // from its hash, so the same photo gets the same number and a second booking within the week
    // is noticed. A hash that starts with 000186a1 is 100,001 and gives INV/1.
    const first = await sha256([...bills, ...gatePasses][0]!)
    const result = readBill({
      day: readIsoDay(form.get('invoice_date')) ?? businessToday(world.clock.now()),
      bills: bills.length,
      gatePasses: gatePasses.length,
      number: `INV/${Number.parseInt(first.slice(0, 8), 16) % 100_000}`,
      goods,
      elsewhere: others
        .flatMap((other) => shelves.of(other.id).map(({ product }) => product))
        .filter((one) => !known.has(one.id)),
      catalogue: { id, name, size: variants[0]!.size, mrp: variants[0]!.mrp },
      supplier: world.get(Suppliers).all.find((one) => one.tenant_id === shop.tenantId) ?? { id: '', name: 'Depot' },
    })
    const pictures = world.get(Pictures)
    // The bytes are read only when the picture is asked for. Addresses run through the bill first
    // and then the gate passes.
    const urls = [...bills, ...gatePasses].map((page) => {
      const bytes = async () => new Uint8Array(await page.arrayBuffer())
      const picture = { mime: page.type || 'image/jpeg', width: 0, height: 0, bytes }
      return `/api/inventory/register-photos/${pictures.add(from.tenantId, picture)}`
    })
    return { ...result, image_urls: urls }
  }

  const uploadId = async (form: FormData) => {
    // The field names stand among the hashes, so a page moved from the bill to the gate pass gives
    // another id. The order of the pages counts as well.
    const pages = await Promise.all(
      ['images', 'gate_pass'].flatMap((name) => [name, ...pagesOf(form, name).map((page) => sha256(page))]),
    )
    return sha256([form.get('shop_id'), form.get('invoice_date'), ...pages].join('|'))
  }
  jobCalls(api, world, PATH, { read, uploadId, stages: STAGES })

  api.get(`${PATH}/:id/export-gp.xlsx`, (c) => {
    const jobs = world.get(Jobs)
    const job = jobs.find(world.who(c).tenantId, PATH, c.req.param('id')) ?? refuse(404, 'Job not found')
    // Checked before the result is opened, as a job still under way has no rows to export.
    if (jobs.statusOf(job) !== 'done') refuse(409, 'Job not complete')
    const { items, reconciliation } = job.result as { items?: readonly Row[]; reconciliation?: object }
    // A bill that was read without a gate pass has no `reconciliation`, and so no sheet.
    if (!reconciliation || !items) return refuse(404, 'No gate pass')
    const rows = items.map((row) => COLUMNS.map((column) => row[column] as string | number))
    return new Response(spreadsheet([COLUMNS, ...rows]), {
      headers: { 'Content-Type': 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet' },
    })
  })
})
