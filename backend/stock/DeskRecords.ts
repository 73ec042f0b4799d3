/*
 * Files the rows of a read register as a record for the desk, and on approval adds their opening
 * figures to the shelves. submit ties the rows to the session of a job, holds back scans with
 * unsure rows, and stores the record together with its answer. approve takes the records of a shop
 * that aren't applied yet. Meanwhile the shop's state in StockSetups goes to submitted and then to
 * applied.
 */
import { refuse } from '../answers.ts'
import { Jobs } from '../jobs/Jobs.ts'
import type { World } from '../World.ts'
import { USUAL } from './demoGoods.ts'
import { ScannedRows } from './ScannedRows.ts'
import { Shelves } from './Shelves.ts'
import { StockSetups } from './StockSetups.ts'

interface Row {
  readonly product_id?: string
  readonly brand_name?: string
  readonly size?: string
  readonly opening_stock?: number
  readonly row_number?: number
  /** Which part of the app sends it. */
  readonly submitted_by?: string
}

interface DeskRecord {
  readonly id: string
  readonly shopId: string
  readonly sessionId: string
  readonly category: string
  readonly submittedBy: string
  readonly rows: readonly Row[]
  /** Sent although rows of it weren't checked. */
  readonly precheck_override: boolean
  /**
   * Kept so that a repeated submit gets the same answer, record_id included.
   */
  readonly answer: object
  isApplied: boolean
}

interface Submitted {
  readonly tenantId: string
  readonly userId: string
  readonly shopId: string
  readonly sessionId: string
  readonly category: string
  readonly items: readonly Row[]
  readonly isOverridden: boolean
}

/** The rows of stock registers that people at the desk check before they count. */
export class DeskRecords {
  readonly all: DeskRecord[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    world.shows('desk_records', () => this.all)
  }

  /** Each reading of pages is filed once, however often it comes. */
  submit({ tenantId, userId, shopId, sessionId, category, items, isOverridden }: Submitted): object {
    // This comes before all checks: a repeat gets the first answer even if its rows differ or the
    // shop has been applied since.
    const known = this.all.find((record) => record.sessionId === sessionId && record.shopId === shopId)
    if (known) return known.answer
    // The session must come from a job of the same firm and shop. An empty sessionId matches none.
    const isOfShop = this.world
      .get(Jobs)
      .all.some(
        (job) => job.tenantId === tenantId && job.shopId === shopId && sessionId && sessionOf(job.result) === sessionId,
      )
    if (!isOfShop) refuse(404, { message: 'No such session' })
    // One row from the scanner puts the whole session to the check. An override skips both
    // refusals in mustBeSure, and the record keeps a note of it.
    if (!isOverridden && items.some(({ submitted_by }) => submitted_by === 'app_scanner'))
      this.mustBeSure(shopId, sessionId)
    // A missing or blank name puts a row among the rejected, and it isn't filed: of three rows
    // with one blank, items_received is 2.
    const rows = items.filter(({ brand_name }) => brand_name?.trim())
    const rejected = items.filter((row) => !rows.includes(row))
    const id = crypto.randomUUID()
    const answer = {
      status: 'pending_approval',
      items_received: rows.length,
      rejected_unreadable: rejected.map(({ row_number = 0, brand_name = '', size = '' }) => {
        return { row_number, brand_name, size, reason: 'unreadable_name' }
      }),
      message: `${rows.length} rows are with the desk`,
      record_id: id,
    }
    this.all.push({
      id,
      shopId,
      sessionId,
      category,
      submittedBy: userId,
      rows,
      answer,
      precheck_override: isOverridden,
      isApplied: false,
    })
    const setups = this.world.get(StockSetups)
    // A shop that sells already goes on selling.
    if (setups.of(shopId) !== 'applied') setups.set(shopId, 'submitted')
    return answer
  }

  /** A scan comes without anybody having looked at its rows. */
  private mustBeSure(shopId: string, sessionId: string): void {
    if (this.world.get(StockSetups).of(shopId) === 'applied')
      refuse(422, { code: 'submit_refused', error: 'The stock of this shop is set up already' })
    // Rows that ScannedRows has down as checked are left out, so the same submit passes once each
    // unsure row was checked.
    const unsure = this.world.get(ScannedRows).unsure(sessionId)
    if (unsure.length === 0) return
    refuse(422, {
      error: 'Some rows must be checked first',
      unverified_count: unsure.length,
      rejected_rows: unsure.map(({ id, row }) => ({
        row_number: row.row_number,
        brand_name: row.brand_name,
        size: row.size,
        reason: row.review_reason,
        face: 'front',
        item_id: id,
      })),
    })
  }

  /** The desk has checked what waits: the opening figures stand on the shelves. */
  approve(shopId: string): void {
    const waiting = this.all.filter((record) => record.shopId === shopId && !record.isApplied)
    if (waiting.length === 0) refuse(404, 'Nothing of this shop waits at the desk')
    for (const record of waiting) {
      // The mark keeps a later approval from adding these figures again.
      record.isApplied = true
      for (const { product_id, brand_name, size, opening_stock = 0 } of record.rows) {
        // Without a product_id, name and size must both equal those of a usual product exactly. A
        // row that finds none is passed over.
        const id = product_id || USUAL.find((one) => one.name === brand_name && one.size === size)?.id
        // move adds and doesn't set: an opening stock of 12 on a shelf with 5 makes 17.
        if (id) this.world.get(Shelves).move(shopId, id, opening_stock)
      }
    }
    this.world.get(StockSetups).set(shopId, 'applied')
  }
}

/**
 * A job may have no result yet; that gives undefined instead of a throw.
 */
const sessionOf = (result: unknown) => (result as { readonly session_id?: unknown } | undefined)?.session_id
