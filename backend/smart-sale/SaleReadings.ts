/*
 * Answers photographed register pages with rows made from the shop's own shelves; of the
 * photographs, `read` uses just how many there are. It keeps the drawn pages and their addresses
 * by person, where a new reading replaces the last, and the rows by a new id, where SaleBookings
 * looks up warnings. readNow does the same and also files the result as a finished job. The form
 * is understood in one place, `order`, for all of them.
 */
import { sha256 } from '#core/ids/sha256.ts'
import { addDays, businessToday, type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import { refuse } from '../answers.ts'
import { Jobs } from '../jobs/Jobs.ts'
import type { RegisterPage } from '../media/drawRegisterPage.ts'
import { Pictures } from '../media/Pictures.ts'
import type { Person } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import { Shelves } from '../stock/Shelves.ts'
import type { World } from '../World.ts'
import { inDoubt } from './oddRows.ts'
import { readPages } from './readPages.ts'

export const JOBS = '/api/sales/smart-sale/jobs'
const MOST_PAGES = 5

type Reading = ReturnType<typeof readPages>['result']

/**
 * What a booking needs to find a row again and see its warnings. The rows are kept whole; this
 * type names just these fields.
 */
interface ReadRow {
  readonly page_number: number
  readonly row_number: number
  readonly warnings?: readonly string[]
}

/** What the server has read from sale registers. */
export class SaleReadings {
  /** The pages that somebody has sent last: his next question about a grid is about them. */
  private readonly lastPages = new Map<string, readonly RegisterPage[]>()
  /** Where these pages lie, by person. */
  readonly lastUrls = new Map<string, readonly string[]>()
  /** What was read, by the id that each reading bears: a booking is held against it. */
  readonly rows = new Map<string, readonly ReadRow[]>()
  private readonly world: World

  constructor(world: World) {
    this.world = world
  }

  read = (form: FormData, from: Person): object => {
    const { shop, date, category, size } = this.order(form, from)
    const pages = form.getAll('images').length
    if (pages === 0) refuse(400, 'No images')
    if (pages > MOST_PAGES) refuse(400, `At most ${MOST_PAGES} pages`)
    // Just this order gets rows in doubt: the first shop, not beer, exactly "750ML", two pages. At
    // least one bottle is then sold on each row, so that the doubts have a figure to be about.
    const isOdd = shop === this.world.get(Shops).all[0] && category === 'non_beer' && size === '750ML' && pages === 2
    const register = { shop, date, category, size, pages, leastSold: isOdd ? 1 : 0 }
    const { result: plain, drawn } = readPages(this.world.get(Shelves), register)
    const result = isOdd ? this.inDoubt(plain, date) : plain
    this.lastPages.set(from.id, drawn)
    const pictures = this.world.get(Pictures)
    const urls = drawn.map((page) => `/api/sales/register-photos/${pictures.add(from.tenantId, page)}`)
    this.lastUrls.set(from.id, urls)
    const id = crypto.randomUUID()
    // These are the rows after doubts were added. With the plain ones kept, a booking would find
    // no warnings to ask about.
    this.rows.set(id, result.extracted_items)
    return { ...result, sale_record_id: id, image_urls: urls }
  }

  /** One reading shows all that can be wrong with one. */
  private inDoubt(result: Reading, date: IsoDay): Reading {
    const dayBefore = addDays(date, -1)
    const [first, second] = result.coverage_summary
    // Two more than the rows add up to: if they make 40, the sheet says 42.
    const written = result.validation.total_sale_computed + 2
    const validation = {
      ...result.validation,
      date_match: false,
      detected_date: dayBefore,
      total_sale_written: written,
      issues: [
        { severity: 'warn', message: `The sheet says ${written} bottles, its rows have 2 less` },
        { severity: 'warn', serial: 2, message: 'A rate was completed', auto_fixed: true },
      ],
    }
    // The inDoubt called below is the function from oddRows.ts, not this method. The second page
    // must exist, which holds because this runs for two pages alone. If it had 12 rows, 14 are now
    // expected and 2 are still missing.
    return {
      ...result,
      extracted_items: inDoubt(result.extracted_items, `${dayBefore}T12:00:00.000Z`),
      validation,
      coverage_summary: [first!, { ...second!, expected: second!.expected + 2, still_missing: 2 }],
    }
  }

  /** While their caller waits. What he doesn't get is found among his jobs. */
  readNow(form: FormData, from: Person): object {
    // Runs first, so a refused form leaves no job behind.
    const result = this.read(form, from)
    const { tenantId, id: userId } = from
    const { shop } = this.order(form, from)
    const upload = { tenantId, userId, path: JOBS, uploadId: '', shopId: shop.id, about: this.about(form, from) }
    this.world.get(Jobs).done(upload, result)
    return result
  }

  about = (form: FormData, from: Person) => {
    const { shop, date, size } = this.order(form, from)
    return { shop_name: shop.name, sale_date: date, size }
  }

  /**
   * The same choices and the same pictures in the same order give the same id. Swapping two pages
   * gives another.
   */
  uploadId = async (form: FormData): Promise<string> => {
    const pages = await Promise.all(form.getAll('images').map((image) => sha256(image)))
    const chosen = ['shop_id', 'date', 'category', 'size'].map((name) => String(form.get(name) ?? ''))
    return sha256([...chosen, ...pages].join('|'))
  }

  /**
   * `at` counts from 0. Undefined before his first reading, or past its last page.
   */
  pageOf = (person: Person, at: number): RegisterPage | undefined => this.lastPages.get(person.id)?.[at]

  /**
   * Refuses a shop that isn't his. A date that can't be read becomes today, and any category but
   * "beer" becomes "non_beer"; the size goes on as it was sent.
   */
  private order(form: FormData, from: Person) {
    const text = (name: string) => String(form.get(name) ?? '')
    return {
      shop: this.world.get(Shops).of(from, text('shop_id')),
      date: readIsoDay(text('date')) ?? businessToday(this.world.clock.now()),
      category: text('category') === 'beer' ? 'beer' : 'non_beer',
      size: text('size'),
    }
  }
}
